import { observer } from "mobx-react-lite";
import { memo } from "react";
import { AnnotatedSentence, Button, Card } from "../../../controls/index.ts";
import { type LearningText, lineOfName } from "../../../rules/texts/texts.ts";
import { speakerMeaning } from "../../reader/index.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import type { EditorRow } from "./editorRows.ts";
import type { EditorView } from "./editorView.ts";
import { LineCard } from "./LineCard.tsx";
import { ChoiceQuestionEditor, OpenQuestionCard } from "./QuestionCards.tsx";
import styles from "./TextLines.module.css";

interface TextLinesProps {
  editor: ArticleEditor;
  view: EditorView;
}

interface Placed {
  readonly row: EditorRow;
  readonly index: number;
  /** Somebody else speaks than in the line before. */
  readonly beginsToSpeak: boolean;
}

/** Lines of one paragraph stand on one card. */
function paragraphsOf(rows: readonly EditorRow[]): Placed[][] {
  const paragraphs: Placed[][] = [];
  rows.forEach((row, index) => {
    const before = rows[index - 1];
    const continues = index > 1 && before?.line.groupId === row.line.groupId && !row.isNew;
    const placed = { row, index, beginsToSpeak: before?.line.speaker !== row.line.speaker };
    if (continues) paragraphs.at(-1)!.push(placed);
    else paragraphs.push([placed]);
  });
  return paragraphs;
}

/** The title and the text, paragraph by paragraph. */
export const TextLines = observer(function TextLines({ editor, view }: TextLinesProps) {
  const [title, ...paragraphs] = paragraphsOf(editor.rows);
  return (
    <>
      <h2 className={styles.label}>Title</h2>
      {title && <Lines editor={editor} view={view} lines={title} />}
      <h2 className={styles.label}>Article</h2>
      <div className={styles.paragraphs}>
        {paragraphs.map((lines) => (
          <Paragraph key={lines[0]!.row.key} editor={editor} view={view} lines={lines} />
        ))}
        {view.addsLines && <AddLine onClick={() => editor.addLine(editor.rows.length)} />}
      </div>
    </>
  );
});

type ParagraphProps = TextLinesProps & { lines: readonly Placed[] };

const isSame = (one: ParagraphProps, other: ParagraphProps) =>
  one.lines.length === other.lines.length &&
  one.lines.every(({ row, index }, at) => row === other.lines[at]!.row && index === other.lines[at]!.index);

/** Of a long text only the paragraph is drawn again in which somebody types. */
const Paragraph = memo(
  observer(function Paragraph({ editor, view, lines }: ParagraphProps) {
    const [{ index, row, beginsToSpeak }] = lines as [Placed];
    return (
      <div>
        {view.addsLines && <AddLine onClick={() => editor.addLine(index)} />}
        {beginsToSpeak && <Speaker text={editor.text} row={row} showsPinyin={view.style.showsPinyin} />}
        <Lines editor={editor} view={view} lines={lines} />
        {view.showsQuestions && <Questions editor={editor} view={view} groupId={row.line.groupId} />}
      </div>
    );
  }),
  isSame,
);

const Lines = ({ editor, view, lines }: ParagraphProps) => (
  <Card className={styles.lines}>
    {lines.map(({ row }) => (
      <LineCard key={row.key} editor={editor} view={view} row={row} />
    ))}
  </Card>
);

const AddLine = ({ onClick }: { onClick: () => void }) => (
  <Button kind="plain" short wide icon="plus" onClick={onClick}>
    Add a line here
  </Button>
);

interface SpeakerProps {
  text: LearningText;
  row: EditorRow;
  showsPinyin: boolean;
}

/** Who speaks. */
function Speaker({ text, row, showsPinyin }: SpeakerProps) {
  const { speaker } = row.line;
  const named = speaker === undefined ? undefined : text.speakers?.[speaker];
  if (!named) return null;
  return (
    <div className={styles.speaker}>
      <AnnotatedSentence line={lineOfName(named)} showPinyin={showsPinyin} size="in-card" scale={0.8} />
      <span className="tiny dim">{speakerMeaning(named, showsPinyin)}</span>
    </div>
  );
}

/** Questions follow the paragraph that they are about. */
const Questions = observer(function Questions({
  editor,
  view,
  groupId,
}: TextLinesProps & { groupId: string }) {
  const { questions, text } = editor;
  const lastGroup = (groups: readonly string[]) =>
    text.sentences.findLast((line) => groups.includes(line.groupId))?.groupId;
  return (
    <>
      {questions.map(
        ({ stored }, index) =>
          stored.groupId === groupId && <ChoiceQuestionEditor key={index} editor={editor} index={index} />,
      )}
      {text.openQuestions?.map(
        (asked) =>
          lastGroup(asked.groupIds) === groupId && (
            <OpenQuestionCard key={asked.id} text={text} asked={asked} view={view} />
          ),
      )}
    </>
  );
});
