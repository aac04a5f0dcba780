import { observer } from "mobx-react-lite";
import { useMemo } from "react";
import {
  assignmentState,
  outcomeOf,
  type AssignmentState,
  type ClassLessonArticle,
} from "../../content/classes.ts";
import {
  Card,
  LevelFlag,
  RoundButton,
  Select,
  TourStep,
  useGuidedTour,
  useWide,
  type Level,
} from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { useAnswer } from "../../data/useAnswer.ts";
import { chooseRow, editLesson, turnTo } from "./house.ts";
import { Panel } from "./Panel.tsx";
import {
  confirmRemoval,
  counted,
  dateText,
  Fates,
  Hint,
  OutcomeChip,
  OutcomeTally,
  StateChip,
  StudentFace,
  timeText,
  useNow,
  useServer,
} from "./parts.tsx";
import type { OpenClass } from "./teacherClasses.ts";
import styles from "./teacher.module.css";

export type LessonFilter = "all" | AssignmentState;

const FILTERS = [
  { value: "all", label: "All" },
  { value: "active", label: "Active" },
  { value: "inactive", label: "Inactive" },
  { value: "closed", label: "Closed" },
] as const;

interface LessonsListProps {
  found: OpenClass;
  chosen: string | undefined;
  state: LessonFilter;
  onState: (state: LessonFilter) => void;
}

export const LessonsList = observer(function LessonsList({
  found,
  chosen,
  state,
  onState,
}: LessonsListProps) {
  const now = useNow();
  const inState = (wanted: LessonFilter) =>
    found.lessons.filter((lesson) => wanted === "all" || assignmentState(lesson, now) === wanted);
  const shown = inState(state);
  useGuidedTour(found.knowledge === "known" ? "classLessons" : undefined, "lessons state edit-lesson");
  const choose = (filter: LessonFilter) => {
    onState(filter);
    if (chosen !== undefined) turnTo({ class: found.id, page: "lessons" });
  };
  return (
    <>
      <div className={styles.top}>
        <TourStep
          tourKey="lessons"
          title="Lessons"
          description="New lessons will be added here. You can click on a lesson to see the students' progress"
        >
          <h2>{counted(inState("active").length, "active lesson")}</h2>
        </TourStep>
        <TourStep tourKey="state" title="Filter" description="You can filter the lessons by the status here">
          <Select label="Status" choices={FILTERS} value={state} onChange={choose} />
        </TourStep>
      </div>
      {shown.length === 0 ? (
        <Hint>Lessons created will be shown here...</Hint>
      ) : (
        <ul className={styles.lessons}>
          {shown.map((lesson) => (
            <LessonRow
              key={lesson.textId}
              found={found}
              lesson={lesson}
              isChosen={lesson.textId === chosen}
            />
          ))}
        </ul>
      )}
    </>
  );
});

interface LessonRowProps {
  found: OpenClass;
  lesson: ClassLessonArticle;
  isChosen: boolean;
}

const LessonRow = observer(function LessonRow({ found, lesson, isChosen }: LessonRowProps) {
  const isWide = useWide();
  const { busy, run } = useServer("The lesson could not be removed.");
  const { students } = found;
  const done = students.filter((student) => outcomeOf(student, lesson) !== "missing").length;
  const isKnown = students.length === 0 || students.some(({ hasFigures }) => hasFigures);

  const choose = () =>
    chooseRow({ class: found.id, page: "lessons" }, { lesson: lesson.textId }, { isWide, isChosen });
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${lesson.title} from the class?`,
      "You will lose access to all data and progress of your students for this lesson. This action is not reversible.",
    );
    if (isSure) run(() => found.removeLesson(lesson.textId));
  };

  return (
    <li className={styles.lesson} data-chosen={isChosen}>
      <button
        type="button"
        className={styles.title}
        aria-pressed={isWide ? isChosen : undefined}
        onClick={choose}
      >
        <span lang="zh-Hans" className="zh card-size">
          {lesson.title}
        </span>
      </button>
      <p className={styles.marks}>
        {lesson.hskLevel > 0 && <LevelFlag level={lesson.hskLevel as Level} />}
        <StateChip lesson={lesson} />
      </p>
      <p className={styles.count}>
        <b>
          {isKnown ? done : "…"}/{students.length}
        </b>{" "}
        students
      </p>
      <div className={styles.strokes}>
        <OutcomeTally of={students.map((student) => ({ student, lesson }))} />
      </div>
      <Moment area="starts" label="Starts:" moment={lesson.startingDate} />
      <Moment area="ends" label="Ends:" moment={lesson.deadline} />
      <TourStep
        tourKey="edit-lesson"
        title="Edit or remove"
        description="You can edit a lesson or remove it by clicking on these buttons"
      >
        <span className={styles.tools}>
          <RoundButton
            kind="plain"
            icon="pencil-simple"
            label={`Edit ${lesson.title}`}
            onClick={() => editLesson(found.id, lesson.textId)}
          />
          <RoundButton
            kind="plain"
            icon="trash"
            label={`Remove ${lesson.title}`}
            className={styles.remove}
            busy={busy}
            onClick={() => void remove()}
          />
        </span>
      </TourStep>
    </li>
  );
});

const Moment = ({ area, label, moment }: { area: "starts" | "ends"; label: string; moment: number }) => (
  <p className={styles[area]}>
    <span>{label}</span> {dateText(moment)}, {timeText(moment)}
  </p>
);

interface LessonPanelProps {
  found: OpenClass;
  lesson: ClassLessonArticle;
  isWide: boolean;
}

/** How each student gets on with a lesson. */
export const LessonPanel = observer(function LessonPanel({ found, lesson, isWide }: LessonPanelProps) {
  const { students } = found;
  const title = (
    <span lang="zh-Hans" className="zh">
      {lesson.title}
    </span>
  );
  return (
    <Panel title={title} note={isWide && lesson.titleEnglish} isWide={isWide}>
      <Card>
        <Fates of={students.map((student) => ({ student, lesson }))} late="Late submitted" />
      </Card>
      <h2>Students summary progress</h2>
      {students.length === 0 ? (
        <Hint>Student joined to your class will be shown here...</Hint>
      ) : (
        <ul className={`card ${styles.progress}`}>
          {students.map((student) => (
            <li key={student.userId}>
              <StudentFace student={student} size={40} />
              <b>{student.name || "New user"}</b>
              <OutcomeChip lesson={lesson} student={student} />
              <WordsOfLesson studentId={student.userId} textId={lesson.textId} />
            </li>
          ))}
        </ul>
      )}
    </Panel>
  );
});

function WordsOfLesson({ studentId, textId }: { studentId: string; textId: string }) {
  const { cloud } = useLearner();
  const asking = useMemo(
    () => cloud.call("wordsOfStudent", { studentId, textId }).catch(() => undefined),
    [cloud, studentId, textId],
  );
  const words = useAnswer(asking)?.words;
  return (
    <p className={styles.words}>
      {words ? `${counted(words.length, "word")} studied` : "…"}
      {words && <span lang="zh-Hans">{words.join(", ")}</span>}
    </p>
  );
}
