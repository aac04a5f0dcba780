import { observer } from "mobx-react-lite";
import {
  assignmentState,
  outcomeOf,
  type ClassLessonArticle,
  type LessonOutcome,
  type TeacherStudent,
} from "../../content/classes.ts";
import { Chip, Tally } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import styles from "./teacher.module.css";

const STATES = { active: "Active", inactive: "Inactive", closed: "Closed" } as const;

export const StateChip = observer(function StateChip({ lesson }: { lesson: ClassLessonArticle }) {
  const state = assignmentState(lesson, useLearner().clock.now);
  return <Chip kind={state === "active" ? "on" : "rest"}>{STATES[state]}</Chip>;
});

const OUTCOMES = {
  inTime: { mark: "right", label: "Completed" },
  late: { mark: "late", label: "Late submitted" },
  missing: { mark: "wrong", label: "Not completed" },
} as const;

/** What became of a lesson. Until it is closed, one that is missing can still be finished in time. */
export const OutcomeChip = observer(function OutcomeChip({
  lesson,
  student,
}: {
  lesson: ClassLessonArticle;
  student: TeacherStudent;
}) {
  const isClosed = assignmentState(lesson, useLearner().clock.now) === "closed";
  if (!student.hasFigures) return null;
  const outcome = outcomeOf(student, lesson);
  const { mark, label } = OUTCOMES[outcome];
  return <Chip kind={outcome === "missing" && !isClosed ? "rest" : mark}>{label}</Chip>;
});

const ORDER: readonly LessonOutcome[] = ["inTime", "late", "missing"];

interface OutcomesProps {
  /** Students of one lesson, or lessons of one student. */
  of: readonly { readonly student: TeacherStudent; readonly lesson: ClassLessonArticle }[];
}

/** A stroke for each, sorted by what became of it. */
export const OutcomeTally = observer(function OutcomeTally({ of }: OutcomesProps) {
  const now = useLearner().clock.now;
  const outcomes = of
    .map(({ student, lesson }) => ({ outcome: outcomeOf(student, lesson), lesson }))
    .toSorted((one, other) => ORDER.indexOf(one.outcome) - ORDER.indexOf(other.outcome));
  const marks = outcomes.map(({ outcome, lesson }) =>
    outcome === "missing" && assignmentState(lesson, now) !== "closed" ? undefined : OUTCOMES[outcome].mark,
  );
  const done = outcomes.filter(({ outcome }) => outcome !== "missing").length;
  return <Tally marks={marks} label={`${done} of ${of.length}`} />;
});

interface FatesProps extends OutcomesProps {
  late: string;
  /** Says beside each number how many there are in all. */
  withTotal?: boolean;
}

/** How many were finished in time, late and not. */
export function Fates({ of, late, withTotal = false }: FatesProps) {
  const labels = { ...OUTCOMES, late: { mark: "late", label: late } } as const;
  return (
    <>
      <OutcomeTally of={of} />
      <div className={styles.fates}>
        {ORDER.map((outcome) => (
          <p key={outcome} data-fate={labels[outcome].mark}>
            <b>
              {of.filter(({ student, lesson }) => outcomeOf(student, lesson) === outcome).length}
              {withTotal && <small> of {of.length}</small>}
            </b>
            <span>{labels[outcome].label}</span>
          </p>
        ))}
      </div>
    </>
  );
}
