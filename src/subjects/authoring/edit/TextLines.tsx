import { observer } from "mobx-react-lite";
import { memo } from "react";
import { AnnotatedSentence, Button, Card } from "../../../controls/index.ts";
import type { DialogueLine, LearningText } from "../../../content/texts.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import type { EditorView } from "./editorView.ts";
import { LineCard } from "./LineCard.tsx";
import { ChoiceQuestionEditor, OpenQuestionCard } from "./QuestionCards.tsx";
import type { EditorSection } from "./sections.ts";
import styles from "./TextLines.module.css";

interface TextLinesProps {
  editor: ArticleEditor;
  view: EditorView;
}

interface Placed {
  readonly section: EditorSection;
  readonly place: number;
}

/** Lines of one paragraph stand on one card. */
function paragraphsOf(sections: readonly EditorSection[]): Placed[][] {
  const paragraphs: Placed[][] = [];
  sections.forEach((section, place) => {
    const before = sections[place - 1];
    const continues = place > 1 && before?.line.groupId === section.line.groupId && !section.isNew;
    if (continues) paragraphs.at(-1)!.push({ section, place });
    else paragraphs.push([{ section, place }]);
  });
  return paragraphs;
}

/** The title and the text, paragraph by paragraph. */
export const TextLines = observer(function TextLines({ editor, view }: TextLinesProps) {
  const [title, ...paragraphs] = paragraphsOf(editor.sections);
  return (
    <>
      <h2 className={styles.label}>Title</h2>
      {title && <Lines editor={editor} view={view} lines={title} />}
      <h2 className={styles.label}>Article</h2>
      <div className={styles.paragraphs}>
        {paragraphs.map((lines) => (
          <Paragraph key={lines[0]!.section.key} editor={editor} view={view} lines={lines} />
        ))}
        {view.addsSections && <AddLine onClick={() => editor.addLine(editor.sections.length)} />}
      </div>
    </>
  );
});

type ParagraphProps = TextLinesProps & { lines: readonly Placed[] };

const isSame = (one: ParagraphProps, other: ParagraphProps) =>
  one.lines.length === other.lines.length &&
  one.lines.every(
    ({ section, place }, at) => section === other.lines[at]!.section && place === other.lines[at]!.place,
  );

/** Of a long text only the paragraph is drawn again in which somebody types. */
const Paragraph = memo(
  observer(function Paragraph({ editor, view, lines }: ParagraphProps) {
    const [{ place, section }] = lines as [Placed];
    return (
      <div>
        {view.addsSections && <AddLine onClick={() => editor.addLine(place)} />}
        <Speaker text={editor.text} section={section} before={editor.text.sentences[section.key - 1]} />
        <Lines editor={editor} view={view} lines={lines} />
        {view.showsQuestions && <Questions editor={editor} groupId={section.line.groupId} />}
      </div>
    );
  }),
  isSame,
);

const Lines = ({ editor, view, lines }: ParagraphProps) => (
  <Card className={styles.lines!}>
    {lines.map(({ section }) => (
      <LineCard key={section.key} editor={editor} view={view} section={section} />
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
  section: EditorSection;
  before: DialogueLine | undefined;
}

/** Who speaks, where somebody else begins. */
function Speaker({ text, section, before }: SpeakerProps) {
  const { speaker } = section.line;
  const named = speaker === undefined ? undefined : text.speakers?.[speaker];
  if (!named || before?.speaker === speaker) return null;
  return (
    <div className={styles.speaker}>
      <AnnotatedSentence words={named.simplified} pinyin={named.pinyin} size="in-card" scale={0.8} />
      <span className="tiny dim">{named.translation}</span>
    </div>
  );
}

/** Questions follow the paragraph that they are about. */
const Questions = observer(function Questions({
  editor,
  groupId,
}: {
  editor: ArticleEditor;
  groupId: string;
}) {
  const { questions, text } = editor;
  const lastGroup = (groups: readonly string[]) =>
    text.sentences.findLast((line) => groups.includes(line.groupId))?.groupId;
  return (
    <>
      {questions.map(
        ({ stored }, place) =>
          stored.groupId === groupId && <ChoiceQuestionEditor key={place} editor={editor} place={place} />,
      )}
      {text.openQuestions?.map(
        (asked) =>
          lastGroup(asked.groupIds) === groupId && (
            <OpenQuestionCard key={asked.id} text={text} asked={asked} />
          ),
      )}
    </>
  );
});
