import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Card, Field, RoundButton, Sheet } from "../../../controls/index.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import type { EditorView } from "./editorView.ts";
import { componentsFrom, componentsText, requestFrom, type SentenceMatchRequest } from "./matches.ts";

/** Where administrators name the structures of a sentence and the parts that fill them. */
export const MatchesSheet = observer(function MatchesSheet(props: {
  editor: ArticleEditor;
  view: EditorView;
}) {
  const { editor, view } = props;
  const row = editor.rows.find(({ key }) => key === view.matched);
  const close = () => view.openMatches(undefined);
  return (
    <Sheet open={row !== undefined} onClose={close} title="Sentence matches">
      {row && (
        <Matches
          key={row.key}
          request={{ ...requestFrom(row.line), ...(row.matches && { matches: row.matches }) }}
          onSave={(matches) => {
            editor.setMatches(row.key, matches);
            close();
          }}
        />
      )}
    </Sheet>
  );
});

interface MatchesProps {
  request: SentenceMatchRequest;
  onSave: (matches: SentenceMatchRequest["matches"]) => void;
}

function Matches({ request, onSave }: MatchesProps) {
  const [rows, setRows] = useState(() =>
    request.matches.map((match) => ({ ...match, typed: componentsText(match) })),
  );
  const change = (place: number, changes: Partial<(typeof rows)[number]>) =>
    setRows(rows.with(place, { ...rows[place]!, ...changes }));
  const add = () => setRows([...rows, { id: String(Date.now()), structure: "", components: {}, typed: "" }]);
  const save = () =>
    onSave(
      rows
        .filter(({ structure }) => structure.trim() !== "")
        .map(({ id, structure, typed }) => ({
          id,
          structure: structure.trim(),
          components: componentsFrom(typed),
        })),
    );
  return (
    <div className="stack">
      <p lang="zh-Hans">{request.words.join(" ")}</p>
      <p className="small dim">{request.translation}</p>
      <p className="small">{request.status === "done" ? "Looked through" : "Still to be looked through"}</p>
      {request.possibleMatchIds.length > 0 && (
        <p className="small dim">May match: {request.possibleMatchIds.join(", ")}</p>
      )}
      {rows.map((row, place) => (
        <Card key={row.id}>
          <Field
            label="Structure"
            value={row.structure}
            onChange={(structure) => change(place, { structure })}
          />
          <Field
            label="Parts, like subject: 我, verb: 喝"
            value={row.typed}
            onChange={(typed) => change(place, { typed })}
          />
          <RoundButton
            kind="plain"
            icon="trash"
            label="Remove match"
            onClick={() => setRows(rows.toSpliced(place, 1))}
          />
        </Card>
      ))}
      <Button kind="quiet" icon="plus" onClick={add}>
        Add match
      </Button>
      <Button onClick={save}>Save matches</Button>
    </div>
  );
}
