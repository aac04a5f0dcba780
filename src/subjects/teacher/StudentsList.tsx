import { observer } from "mobx-react-lite";
import { assignmentState, figuresOf, outcomeOf, type TeacherStudent } from "../../content/classes.ts";
import type { TimeFilter } from "../../content/codes.ts";
import { counted } from "../../content/wording.ts";
import {
  Bone,
  Button,
  Empty,
  Loading,
  RoundButton,
  TourStep,
  useGuidedTour,
  useWide,
} from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { useAction } from "../../journeys/useAction.ts";
import { chooseRow } from "./house.ts";
import { confirmRemoval } from "./confirmRemoval.ts";
import { Hint } from "./Hint.tsx";
import { StudentFace } from "./StudentFace.tsx";
import type { Classroom } from "./teacherClasses.ts";
import styles from "./teacher.module.css";
import { type SpanProps, SpanSelect } from "./SpanSelect.tsx";

interface StudentsListProps extends SpanProps {
  classroom: Classroom;
  chosen: string | undefined;
}

export const StudentsList = observer(function StudentsList({
  classroom,
  chosen,
  span,
  onSpan,
}: StudentsListProps) {
  const { students, studentsKnowledge } = classroom;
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
          <Button onClick={() => void classroom.load()}>Try again</Button>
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
                classroom={classroom}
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
  classroom: Classroom;
  student: TeacherStudent;
  span: TimeFilter;
  isChosen: boolean;
}

const StudentRow = observer(function StudentRow({ classroom, student, span, isChosen }: StudentRowProps) {
  const now = useLearner().clock.now;
  const isWide = useWide();
  const { busy, run } = useAction(`${student.name} could not be removed.`);
  const { wordsStudied, wordsLeveled } = figuresOf(student, span, now);
  const active = classroom.lessons.filter((lesson) => assignmentState(lesson, now) === "active");
  const done = active.filter((lesson) => outcomeOf(student, lesson) !== "missing").length;

  const choose = () =>
    chooseRow({ class: classroom.id, page: "students" }, { student: student.userId }, { isWide, isChosen });
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${student.name} from the class?`,
      "The student will lose access to the resources shared in the class.",
    );
    if (isSure) run(() => classroom.removeStudent(student.userId));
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
