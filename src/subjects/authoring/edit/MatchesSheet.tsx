import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Card, EditSheet, Field, RoundButton } from "../../../controls/index.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import type { EditorView } from "./editorView.ts";
import { componentsFrom, componentsText, requestFrom, type SentenceMatchRequest } from "./matches.ts";

type Match = SentenceMatchRequest["matches"][number];
interface TypedMatch extends Match {
  readonly typed: string;
}

/** Where administrators name the structures of a sentence and the parts that fill them. */
export const MatchesSheet = observer(function MatchesSheet(props: {
  editor: ArticleEditor;
  view: EditorView;
}) {
  const { editor, view } = props;
  const row = editor.rows.find(({ key }) => key === view.matched);
  const request = row && { ...requestFrom(row.line), ...(row.matches && { matches: row.matches }) };
  const [changed, setChanged] = useState<readonly TypedMatch[]>();
  const close = () => {
    setChanged(undefined);
    view.openMatches(undefined);
  };
  const save = () => {
    const named = (changed ?? []).filter(({ structure }) => structure.trim() !== "");
    editor.setMatches(
      row!.key,
      named.map(({ id, structure, typed }) => ({
        id,
        structure: structure.trim(),
        components: componentsFrom(typed),
      })),
    );
    close();
  };
  return (
    <EditSheet
      open={row !== undefined}
      title="Sentence matches"
      changed={changed !== undefined}
      progress="waiting"
      onSave={save}
      onClose={close}
    >
      {request && (
        <Matches
          request={request}
          rows={changed ?? request.matches.map((match) => ({ ...match, typed: componentsText(match) }))}
          onChange={setChanged}
        />
      )}
    </EditSheet>
  );
});

interface MatchesProps {
  request: SentenceMatchRequest;
  rows: readonly TypedMatch[];
  onChange: (rows: readonly TypedMatch[]) => void;
}

function Matches({ request, rows, onChange }: MatchesProps) {
  const change = (index: number, changes: Partial<TypedMatch>) =>
    onChange(rows.with(index, { ...rows[index]!, ...changes }));
  const add = () => onChange([...rows, { id: String(Date.now()), structure: "", components: {}, typed: "" }]);
  return (
    <div className="stack">
      <p lang="zh-Hans">{request.words.join(" ")}</p>
      <p className="small dim">{request.translation}</p>
      <p className="small">{request.status === "done" ? "Looked through" : "Still to be looked through"}</p>
      {request.possibleMatchIds.length > 0 && (
        <p className="small dim">May match: {request.possibleMatchIds.join(", ")}</p>
      )}
      {rows.map((row, index) => (
        <Card key={row.id}>
          <Field
            label="Structure"
            value={row.structure}
            onChange={(structure) => change(index, { structure })}
          />
          <Field
            label="Parts, like subject: 我, verb: 喝"
            value={row.typed}
            onChange={(typed) => change(index, { typed })}
          />
          <RoundButton
            kind="plain"
            icon="trash"
            label="Remove match"
            onClick={() => onChange(rows.toSpliced(index, 1))}
          />
        </Card>
      ))}
      <Button kind="quiet" icon="plus" onClick={add}>
        Add match
      </Button>
    </div>
  );
}
