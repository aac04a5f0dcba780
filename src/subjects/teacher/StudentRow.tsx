import { observer } from "mobx-react-lite";
import { RoundButton, TourStep, useWide } from "../../controls/index.ts";
import { useAction } from "../../journeys/useAction.ts";
import { useLearner } from "../../learner/learner.ts";
import { assignmentState, figuresOf, type TeacherStudent } from "../../rules/people/classes.ts";
import type { TimeFilter } from "../../rules/records/codes.ts";
import { counted } from "../../rules/wording.ts";
import type { Classroom } from "./classroom.ts";
import { confirmRemoval } from "./confirmRemoval.ts";
import { chooseRow } from "./house.ts";
import { countOutcomes, isDone } from "./Outcomes.tsx";
import { StudentFace } from "./StudentFace.tsx";
import { useRowInView } from "./useRowInView.ts";
import styles from "./teacher.module.css";

interface StudentRowProps {
  classroom: Classroom;
  student: TeacherStudent;
  span: TimeFilter;
  isChosen: boolean;
}

export const StudentRow = observer(function StudentRow({
  classroom,
  student,
  span,
  isChosen,
}: StudentRowProps) {
  const now = useLearner().clock.now;
  const isWide = useWide();
  const name = classroom.nameOf(student);
  const { busy, run } = useAction(`${name} could not be removed.`);
  const figures = figuresOf(student, span, now);
  const active = classroom.lessons?.filter((lesson) => assignmentState(lesson, now) === "active");
  const done = countOutcomes(
    active?.map((lesson) => ({ student, lesson })),
    isDone,
  );

  const row = useRowInView(isChosen);

  const choose = () =>
    chooseRow({ class: classroom.id, page: "students" }, { student: student.userId }, { isWide, isChosen });
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${name} from the class?`,
      "The student will lose access to the resources shared in the class. The class gets a new invite link: the one you sent before lets nobody else in.",
    );
    if (isSure) run(() => classroom.removeStudent(student.userId));
  };

  return (
    <li ref={row} className={styles.student} data-chosen={isChosen}>
      <StudentFace student={student} size={44} />
      <button
        type="button"
        className={styles.title}
        aria-pressed={isWide ? isChosen : undefined}
        onClick={choose}
      >
        <b>{name}</b>
        {figures && (
          <>
            <span>{counted(figures.wordsStudied, "word")} studied</span>
            <span>{counted(figures.wordsLeveled, "word")} leveled</span>
          </>
        )}
      </button>
      {figures && active && (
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
          label={`Remove ${name}`}
          className={styles.remove}
          busy={busy}
          onClick={() => void remove()}
        />
      </TourStep>
    </li>
  );
});
