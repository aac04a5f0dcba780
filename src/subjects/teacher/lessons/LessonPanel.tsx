import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { Card, SpacedText, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { hasHan } from "../../../rules/chinese/chineseText.ts";
import type { ClassLessonArticle } from "../../../rules/people/classes.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import { counted } from "../../../rules/wording.ts";
import type { Classroom } from "../classroom.ts";
import { Fates, OutcomeChip } from "../parts/Outcomes.tsx";
import { Panel } from "../parts/Panel.tsx";
import { SmallPrint } from "../parts/SmallPrint.tsx";
import { StudentFace } from "../parts/StudentFace.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { useFigures } from "../useFigures.ts";
import styles from "./LessonPanel.module.css";

interface LessonPanelProps {
  classroom: Classroom;
  lesson: ClassLessonArticle;
  isWide: boolean;
}

/** How each student gets on with a lesson. */
export const LessonPanel = observer(function LessonPanel({ classroom, lesson, isWide }: LessonPanelProps) {
  const { students } = classroom;
  const { titleEnglish, textId } = lesson;
  const learner = useLearner();
  const find = useCallback(() => learner.use(textRepository).find(textId), [learner, textId]);
  const text = useAnswer(find).value;
  const lines = typeof text === "object" ? text.sentences : [];
  const { lang, writtenTitle } = useChineseWriting();
  const title = (
    <span lang={lang} className="zh">
      <SpacedText text={writtenTitle(lesson)} />
    </span>
  );
  return (
    <Panel title={title} note={isWide && !hasHan(titleEnglish) && titleEnglish} isWide={isWide}>
      <Card>
        <Fates of={students?.map((student) => ({ student, lesson }))} late="Late submitted" />
      </Card>
      <div className={styles.head}>
        <h2>Students summary progress</h2>
        <p className="small dim">A word counts here once it was learned with this lesson.</p>
      </div>
      {!students ? (
        <WaitingForClasses text="Your students come as soon as you are online." />
      ) : students.length === 0 ? (
        <SmallPrint>Student joined to your class will be shown here...</SmallPrint>
      ) : (
        <ul className={`card ${styles.progress}`} data-beside={isWide}>
          {students.map((student) => (
            <li key={student.userId}>
              <StudentFace student={student} size={40} />
              <b>{classroom.nameOf(student)}</b>
              <OutcomeChip lesson={lesson} student={student} />
              <WordsOfLesson classroom={classroom} studentId={student.userId} textId={textId} lines={lines} />
            </li>
          ))}
        </ul>
      )}
    </Panel>
  );
});

interface WordsOfLessonProps {
  classroom: Classroom;
  studentId: string;
  textId: string;
  /** Of the lesson: they tell how a word is written. */
  lines: readonly DialogueLine[];
}

const WordsOfLesson = observer(function WordsOfLesson(props: WordsOfLessonProps) {
  const { classroom, studentId, textId, lines } = props;
  const { online } = useLearner().cloud;
  const words = useFigures(classroom, (cloud) => cloud.call("wordsOfStudent", { studentId, textId }))?.words;
  const { lang, wordIn, writtenHere } = useChineseWriting();
  const unknown = online ? "…" : "The words come as soon as you are online.";
  return (
    <p className={styles.words}>
      {words ? `${counted(words.length, "word")} studied` : unknown}
      {words && <span lang={lang}>{words.map((word) => writtenHere(wordIn(lines, word))).join(", ")}</span>}
    </p>
  );
});
