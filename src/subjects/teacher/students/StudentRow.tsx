import { observer } from "mobx-react-lite";
import { Amount, RoundButton, TourStep } from "../../../controls/index.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { useLearner } from "../../../learner/learner.ts";
import { assignmentState, figuresOf, type TeacherStudent } from "../../../rules/people/classes.ts";
import type { TimeFilter } from "../../../rules/records/codes.ts";
import { things } from "../../../rules/wording.ts";
import type { Classroom } from "../classroom.ts";
import { confirmRemoval } from "../parts/confirmRemoval.ts";
import { ListRow } from "../parts/ListRow.tsx";
import { countOutcomes, isOutcomeDone, OutcomeTally } from "../parts/Outcomes.tsx";
import { StudentFace } from "../parts/StudentFace.tsx";
import styles from "./StudentRow.module.css";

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
  const name = classroom.nameOf(student);
  const { busy, run } = useAction(`${name} could not be removed.`);
  const figures = figuresOf(student, span, now);
  const active = classroom.lessons?.filter((lesson) => assignmentState(lesson, now) === "active");
  const homework = active?.map((lesson) => ({ student, lesson }));

  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${name} from the class?`,
      "The student will lose access to the resources shared in the class. The class gets a new invite link: the one you sent before lets nobody else in.",
    );
    if (isSure) run(() => classroom.removeStudent(student.userId));
  };

  return (
    <ListRow
      here={{ class: classroom.id, page: "students" }}
      opens={{ student: student.userId }}
      isChosen={isChosen}
      className={styles.student}
      face={<StudentFace student={student} size={44} />}
      title={name}
    >
      <p className={styles.words}>
        <span>
          <Amount value={figures?.wordsStudied} />
          <span className={styles.unit}> {things(figures?.wordsStudied, "word")} studied</span>
        </span>
        <span>
          <Amount value={figures?.wordsLeveled} />
          <span className={styles.unit}> {things(figures?.wordsLeveled, "word")} leveled</span>
        </span>
      </p>
      <div className={styles.done}>
        <b>
          <Amount value={countOutcomes(homework, isOutcomeDone)} />/<Amount value={active?.length} />
        </b>
        <span className={styles.unit}> active lessons</span>
        <OutcomeTally of={homework} />
      </div>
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
    </ListRow>
  );
});
