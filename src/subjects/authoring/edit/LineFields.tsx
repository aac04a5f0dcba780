import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Field } from "../../../controls/index.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { editedFields, type EditorRow, shownFields, pinyinFault, translationIn } from "./editorRows.ts";
import type { EditorView } from "./editorView.ts";
import { useLineWriting } from "./lineWriting.ts";
import styles from "./LineCard.module.css";

export interface LineCardProps {
  editor: ArticleEditor;
  view: EditorView;
  row: EditorRow;
}

const onOneLine = (text: string) => text.replace(/\s*\n\s*/g, " ");

/** The title and new lines have no pinyin to correct before the server has read them. */
export const LineFields = observer(function LineFields({ editor, view, row }: LineCardProps) {
  const { pinyin, translation, training } = shownFields(row);
  const { key } = row;
  const isLoaded = !row.isNew && !editedFields(row).chinese;
  const { shownAs, editsFrom } = useLineWriting(row.line);
  return (
    <div className={styles.fields}>
      <Named name="Chinese">
        <Field
          label="Chinese"
          chinese
          lines={1}
          begins
          value={shownAs(row.edits)}
          onChange={(text) => editor.edit(key, editsFrom(text.replace(/\s*\n\s*/g, "")))}
        />
        <p className="tiny dim">To set the words yourself, put a space between all of them: 我 叫 娜娜。</p>
      </Named>
      {isLoaded && (
        <Named name="Pinyin">
          <Field
            label="Pinyin"
            lines={1}
            value={pinyin}
            error={pinyinFault(row)}
            onChange={(text) => editor.edit(key, { pinyin: onOneLine(text) })}
          />
        </Named>
      )}
      <Named name="Translation">
        <Field
          label={
            translationIn(row)
              ? "Translation"
              : row.line.failed
                ? "Not translated yet"
                : "Translated anew if empty"
          }
          lines={1}
          value={translation}
          onChange={(text) => editor.edit(key, { translation: onOneLine(text) })}
        />
      </Named>
      {view.showsExerciseOptions && (
        <Named name="Exercise translation">
          <Field
            label="Exercise translation"
            lines={1}
            value={training}
            onChange={(text) => editor.edit(key, { training: onOneLine(text) })}
          />
        </Named>
      )}
    </div>
  );
});

const Named = ({ name, children }: { name: string; children: ReactNode }) => (
  <div>
    <span aria-hidden="true">{name}</span>
    {children}
  </div>
);
