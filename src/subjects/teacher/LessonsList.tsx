import { observer } from "mobx-react-lite";
import { timeText } from "../../content/calendar.ts";
import {
  assignmentState,
  outcomeOf,
  type AssignmentState,
  type ClassLessonArticle,
} from "../../content/classes.ts";
import { counted } from "../../content/wording.ts";
import {
  LevelFlag,
  RoundButton,
  Select,
  TourStep,
  useGuidedTour,
  useWide,
  type Level,
} from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { useAction } from "../../journeys/useAction.ts";
import { chooseRow, editLesson, turnTo } from "./house.ts";
import { confirmRemoval } from "./confirmRemoval.ts";
import { dateText } from "./wording.ts";
import { OutcomeTally, StateChip } from "./Outcomes.tsx";
import { Hint } from "./Hint.tsx";
import type { Classroom } from "./teacherClasses.ts";
import styles from "./teacher.module.css";

export type LessonFilter = "all" | AssignmentState;

const FILTERS = [
  { value: "all", label: "All" },
  { value: "active", label: "Active" },
  { value: "inactive", label: "Inactive" },
  { value: "closed", label: "Closed" },
] as const;

interface LessonsListProps {
  classroom: Classroom;
  chosen: string | undefined;
  state: LessonFilter;
  onState: (state: LessonFilter) => void;
}

export const LessonsList = observer(function LessonsList({
  classroom,
  chosen,
  state,
  onState,
}: LessonsListProps) {
  const now = useLearner().clock.now;
  const inState = (wanted: LessonFilter) =>
    classroom.lessons.filter((lesson) => wanted === "all" || assignmentState(lesson, now) === wanted);
  const lessons = inState(state);
  useGuidedTour(classroom.knowledge === "known" ? "classLessons" : undefined, "lessons state edit-lesson");
  const choose = (filter: LessonFilter) => {
    onState(filter);
    if (chosen !== undefined) turnTo({ class: classroom.id, page: "lessons" });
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
      {lessons.length === 0 ? (
        <Hint>Lessons created will be shown here...</Hint>
      ) : (
        <ul className={styles.lessons}>
          {lessons.map((lesson) => (
            <LessonRow
              key={lesson.textId}
              classroom={classroom}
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
  classroom: Classroom;
  lesson: ClassLessonArticle;
  isChosen: boolean;
}

const LessonRow = observer(function LessonRow({ classroom, lesson, isChosen }: LessonRowProps) {
  const isWide = useWide();
  const { busy, run } = useAction("The lesson could not be removed.");
  const { students } = classroom;
  const done = students.filter((student) => outcomeOf(student, lesson) !== "missing").length;
  const isKnown = students.length === 0 || students.some(({ hasFigures }) => hasFigures);

  const choose = () =>
    chooseRow({ class: classroom.id, page: "lessons" }, { lesson: lesson.textId }, { isWide, isChosen });
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${lesson.title} from the class?`,
      "You will lose access to all data and progress of your students for this lesson. This action is not reversible.",
    );
    if (isSure) run(() => classroom.removeLesson(lesson.textId));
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
            onClick={() => editLesson(classroom.id, lesson.textId)}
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
