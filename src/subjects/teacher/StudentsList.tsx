import { observer } from "mobx-react-lite";
import { useMemo } from "react";
import {
  assignmentState,
  byDeadline,
  figuresOf,
  outcomeOf,
  type AssignmentState,
  type TeacherStudent,
} from "../../content/classes.ts";
import { TIME_FILTERS, type TimeFilter } from "../../content/codes.ts";
import { levelName } from "../../content/levels.ts";
import {
  Bone,
  Button,
  Card,
  Empty,
  Loading,
  RoundButton,
  Select,
  StudiedLeveledChart,
  TourStep,
  useGuidedTour,
  useWide,
  WordLevelBadge,
} from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { useAnswer } from "../../data/useAnswer.ts";
import { chooseRow, turnTo } from "./house.ts";
import { Panel } from "./Panel.tsx";
import {
  confirmRemoval,
  counted,
  Fates,
  Hint,
  OutcomeChip,
  shortDateText,
  StudentFace,
  timeText,
  useNow,
  useServer,
} from "./parts.tsx";
import type { OpenClass } from "./teacherClasses.ts";
import styles from "./teacher.module.css";

const SPANS: Record<TimeFilter, string> = {
  today: "Today",
  currentWeek: "Current Week",
  lastWeek: "Last Week",
};
const SPAN_CHOICES = TIME_FILTERS.map((value) => ({ value, label: SPANS[value] }));

interface SpanProps {
  span: TimeFilter;
  onSpan: (span: TimeFilter) => void;
}

const SpanSelect = ({ span, onSpan }: SpanProps) => (
  <Select label="Time period" choices={SPAN_CHOICES} value={span} onChange={onSpan} />
);

interface StudentsListProps extends SpanProps {
  found: OpenClass;
  chosen: string | undefined;
}

export const StudentsList = observer(function StudentsList({
  found,
  chosen,
  span,
  onSpan,
}: StudentsListProps) {
  const { students, studentsKnowledge } = found;
  useGuidedTour(studentsKnowledge === "known" ? "classStudents" : undefined, "students span remove-student");
  return (
    <>
      <div className={styles.top}>
        <TourStep
          tourKey="students"
          title="Students"
          description="When you add a student you can follow their progress here. Click a student to get more information"
        >
          <h2>{counted(students.length, "student")}</h2>
        </TourStep>
        <TourStep tourKey="span" title="Filter" description="You can filter the information by time period">
          <SpanSelect span={span} onSpan={onSpan} />
        </TourStep>
      </div>
      {studentsKnowledge === "loading" && (
        <Loading>
          <Bone height={300} />
        </Loading>
      )}
      {studentsKnowledge === "unreachable" && (
        <Empty title="No connection" text="Your students come as soon as you are online.">
          <Button onClick={() => void found.load()}>Try again</Button>
        </Empty>
      )}
      {studentsKnowledge === "known" &&
        (students.length === 0 ? (
          <Hint>Students enrolled will be shown here...</Hint>
        ) : (
          <ul className={`card ${styles.students}`}>
            {students.map((student) => (
              <StudentRow
                key={student.userId}
                found={found}
                student={student}
                span={span}
                isChosen={student.userId === chosen}
              />
            ))}
          </ul>
        ))}
    </>
  );
});

interface StudentRowProps {
  found: OpenClass;
  student: TeacherStudent;
  span: TimeFilter;
  isChosen: boolean;
}

const StudentRow = observer(function StudentRow({ found, student, span, isChosen }: StudentRowProps) {
  const now = useNow();
  const isWide = useWide();
  const { busy, run } = useServer(`${student.name} could not be removed.`);
  const { wordsStudied, wordsLeveled } = figuresOf(student, span, now);
  const active = found.lessons.filter((lesson) => assignmentState(lesson, now) === "active");
  const done = active.filter((lesson) => outcomeOf(student, lesson) !== "missing").length;

  const choose = () =>
    chooseRow({ class: found.id, page: "students" }, { student: student.userId }, { isWide, isChosen });
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${student.name} from the class?`,
      "The student will lose access to the resources shared in the class.",
    );
    if (isSure) run(() => found.removeStudent(student.userId));
  };

  return (
    <li className={styles.student} data-chosen={isChosen}>
      <StudentFace student={student} size={44} />
      <button
        type="button"
        className={styles.title}
        aria-pressed={isWide ? isChosen : undefined}
        onClick={choose}
      >
        <b>{student.name || "New user"}</b>
        {student.hasFigures && (
          <>
            <span>{counted(wordsStudied, "word")} studied</span>
            <span>{counted(wordsLeveled, "word")} leveled</span>
          </>
        )}
      </button>
      {student.hasFigures && (
        <p className={styles.did}>
          <b>
            {done}/{active.length}
          </b>
          active lessons
        </p>
      )}
      <TourStep
        tourKey="remove-student"
        title="Remove"
        description="You can remove a student from the class by clicking on this button"
      >
        <RoundButton
          kind="plain"
          icon="trash"
          label={`Remove ${student.name}`}
          className={styles.remove}
          busy={busy}
          onClick={() => void remove()}
        />
      </TourStep>
    </li>
  );
});

interface StudentPanelProps extends SpanProps {
  found: OpenClass;
  student: TeacherStudent;
  isWide: boolean;
}

export const StudentPanel = observer(function StudentPanel(props: StudentPanelProps) {
  const { found, student, span, onSpan, isWide } = props;
  const now = useNow();
  const { lessons } = found;
  const { studied, leveled } = figuresOf(student, span, now);
  const inState = (state: AssignmentState) =>
    lessons.filter((lesson) => assignmentState(lesson, now) === state);
  const cards = {
    "Last active lessons": "active",
    "Upcoming lessons": "inactive",
    "Recent closed lessons": "closed",
  };
  return (
    <Panel
      title={student.name}
      note={student.email}
      isWide={isWide}
      actions={<StudentFace student={student} size={48} />}
    >
      {!student.hasFigures && <Hint>What this student did is not known yet.</Hint>}
      <Card>
        <h2>Lessons History</h2>
        <Fates of={lessons.map((lesson) => ({ lesson, student }))} late="Late delivered" withTotal />
      </Card>
      <Card>
        <div className={styles.span}>
          <SpanSelect span={span} onSpan={onSpan} />
        </div>
        <StudiedLeveledChart studiedByDay={studied} leveledByDay={leveled} />
      </Card>
      <WordLevels student={student} />
      {Object.entries(cards).map(([title, state]) => {
        const shown = byDeadline(inState(state as AssignmentState))
          .toReversed()
          .slice(0, 3);
        if (shown.length === 0 && state === "inactive") return null;
        return (
          <Card key={title}>
            <div className={styles.top}>
              <h2>{title}</h2>
              <Button kind="plain" short onClick={() => turnTo({ class: found.id, page: "lessons" })}>
                See all
              </Button>
            </div>
            {shown.length === 0 && <Hint>No active classes</Hint>}
            <ul>
              {shown.map((lesson) => (
                <li key={lesson.textId} className={styles.last}>
                  <div>
                    <h3 lang="zh-Hans" className="zh card-size">
                      {lesson.title}
                    </h3>
                    <p className="small dim">
                      Deadline: {shortDateText(lesson.deadline)}, {timeText(lesson.deadline)}
                    </p>
                  </div>
                  {(state === "closed" || outcomeOf(student, lesson) !== "missing") && (
                    <OutcomeChip lesson={lesson} student={student} />
                  )}
                </li>
              ))}
            </ul>
          </Card>
        );
      })}
    </Panel>
  );
});

const NO_WORDS = [0, 0, 0, 0, 0];

/** How well the student knows their words: all of them, and those of their HSK level. */
function WordLevels({ student: { userId, hsk } }: { student: TeacherStudent }) {
  const { cloud } = useLearner();
  const asking = useMemo(
    () => cloud.call("summaryOfStudent", { studentId: userId }).catch(() => undefined),
    [cloud, userId],
  );
  const summary = useAnswer(asking);
  const rows = {
    "Total words studied": summary?.totalWordsStudied,
    [`${levelName(hsk)} words studied`]: summary && (summary.hskWordsStudiedMap[hsk] ?? NO_WORDS),
  };
  return (
    <Card className={styles.known}>
      {NO_WORDS.map((_, level) => (
        <WordLevelBadge key={level} wordLevel={level} />
      ))}
      {Object.entries(rows).map(([title, counts]) => (
        <dl key={title}>
          <dt>{title}</dt>
          {NO_WORDS.map((_, level) => (
            <dd key={level}>{counts ? counts[level] : "…"}</dd>
          ))}
        </dl>
      ))}
    </Card>
  );
}
