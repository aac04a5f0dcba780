import { observer } from "mobx-react-lite";
import {
  AnnotatedSentence,
  Card,
  Chip,
  Field,
  RoundButton,
  useChineseWriting,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import type { LearningText, OpenQuestion } from "../../../rules/texts/texts.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { Clash } from "./Clash.tsx";
import type { EditorView } from "./editorView.ts";
import { isQuestionChanged, questionFault } from "./questions.ts";
import styles from "./QuestionCards.module.css";

/** A question with its answers, which a tap on the pencil opens to be rewritten. */
export const ChoiceQuestionEditor = observer(function ChoiceQuestionEditor(props: {
  editor: ArticleEditor;
  index: number;
}) {
  const { editor, index } = props;
  const question = editor.questions[index]!;
  const { edited, isOpen } = question;
  const change = (changes: Partial<typeof edited>) =>
    editor.editQuestion(index, { edited: { ...edited, ...changes } });
  return (
    <Card className={styles.card}>
      <h3 className="tiny dim">Multiple choice question</h3>
      <Answer
        isOpen={isOpen}
        label="Question"
        value={edited.question}
        onChange={(text) => change({ question: text })}
      />
      <h3 className="tiny dim">Correct</h3>
      <Answer
        isOpen={isOpen}
        label="Correct answer"
        value={edited.correct}
        onChange={(correct) => change({ correct })}
        chip="right"
      />
      <h3 className="tiny dim">Incorrect</h3>
      {edited.incorrect.map((answer, at) => (
        <Answer
          key={at}
          isOpen={isOpen}
          label={`Incorrect answer ${at + 1}`}
          value={answer}
          onChange={(text) => change({ incorrect: edited.incorrect.with(at, text) })}
          chip="wrong"
        />
      ))}
      {question.clashes && (
        <Clash onChosen={(isMine) => editor.settleQuestion(index, isMine)}>
          <p>{question.stored.question}</p>
          <p className="dim">{[question.stored.correct, ...question.stored.incorrect].join(" · ")}</p>
        </Clash>
      )}
      <p className="say" role="alert">
        {questionFault(question)}
      </p>
      <div className="line">
        {isQuestionChanged(question) && <Chip kind="new">updated</Chip>}
        <span className="push">
          <RoundButton
            kind="flat"
            icon={isOpen ? "check" : "pencil-simple"}
            label={isOpen ? "Done" : "Edit question"}
            onClick={() => editor.editQuestion(index, { isOpen: !isOpen })}
          />
        </span>
      </div>
    </Card>
  );
});

interface AnswerProps {
  isOpen: boolean;
  label: string;
  value: string;
  onChange: (text: string) => void;
  chip?: "right" | "wrong";
}

function Answer({ isOpen, label, value, onChange, chip }: AnswerProps) {
  if (isOpen) return <Field label={label} lines={1} value={value} onChange={onChange} />;
  return chip ? (
    <Chip kind={chip} wraps>
      {value}
    </Chip>
  ) : (
    <p>{value}</p>
  );
}

interface OpenQuestionCardProps {
  text: LearningText;
  asked: OpenQuestion;
  view: EditorView;
}

/** A question that learners answer in their own words. It can only be read here. */
export function OpenQuestionCard({ text, asked, view }: OpenQuestionCardProps) {
  const { question, answer, groupIds, words } = asked;
  const { lang, wordIn, writtenHere } = useChineseWriting();
  const hint = text.sentences
    .filter((line) => groupIds.includes(line.groupId))
    .map((line) => line.translation);
  return (
    <Card className={styles.card}>
      <h3 className="tiny dim">Open-ended question</h3>
      <Sentence line={question} view={view} />
      <h3 className="tiny dim">Example answer</h3>
      <Sentence line={answer} view={view} />
      <h3 className="tiny dim">Hint from article</h3>
      <p>{hint.join(" ")}</p>
      <h3 className="tiny dim">Words to include</h3>
      <p className={styles.words} lang={lang}>
        {words.map((word) => (
          <Chip key={word}>
            <span className="zh card-size">{writtenHere(wordIn([answer], word))}</span>
          </Chip>
        ))}
      </p>
    </Card>
  );
}

interface SentenceProps {
  line: OpenQuestion["question"];
  view: EditorView;
}

const Sentence = observer(function Sentence({ line, view }: SentenceProps) {
  const { levels } = useLearner().use(wordRepository);
  const { colouredFrom, showsPinyin } = view.style;
  return (
    <AnnotatedSentence
      line={line}
      translation={line.translation}
      showPinyin={showsPinyin}
      levels={levels}
      onWordTap={(here, index) => view.tap({ line, index, here })}
      selectedIndex={view.tapped?.line === line ? view.tapped.index : -1}
      {...(colouredFrom !== undefined && { levelThreshold: colouredFrom })}
      size="in-card"
    />
  );
});
