import { observer } from "mobx-react-lite";
import { Amount, Chip, Tally } from "../../../controls/index.ts";
import type { Known } from "../../../learner/knowledge.ts";
import { useLearner } from "../../../learner/learner.ts";
import {
  assignmentState,
  outcomeOf,
  type ClassLessonArticle,
  type LessonOutcome,
  type TeacherStudent,
} from "../../../rules/people/classes.ts";
import styles from "./Outcomes.module.css";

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
  const outcome = outcomeOf(student, lesson);
  if (!outcome) return null;
  const { mark, label } = OUTCOMES[outcome];
  return <Chip kind={outcome === "missing" && !isClosed ? "rest" : mark}>{label}</Chip>;
});

const ORDER: readonly LessonOutcome[] = ["inTime", "late", "missing"];

/** Students of one lesson, or lessons of one student. */
type Homework = Known<readonly { readonly student: TeacherStudent; readonly lesson: ClassLessonArticle }[]>;

/** How many came to such an end; undefined while nobody knows that of any of them. */
export function countOutcomes(of: Homework, fits: (outcome: LessonOutcome) => boolean): Known<number> {
  const outcomes = of?.flatMap(({ student, lesson }) => outcomeOf(student, lesson) ?? []);
  return outcomes && (outcomes.length > 0 || of?.length === 0) ? outcomes.filter(fits).length : undefined;
}

export const isOutcomeDone = (outcome: LessonOutcome) => outcome !== "missing";

interface OutcomesProps {
  of: Homework;
}

/** A stroke for each, sorted by what became of it; grey where that isn't known. */
export const OutcomeTally = observer(function OutcomeTally({ of }: OutcomesProps) {
  const now = useLearner().clock.now;
  const marks = ORDER.flatMap((outcome) =>
    (of ?? [])
      .filter(({ student, lesson }) => outcomeOf(student, lesson) === outcome)
      .map(({ lesson }) =>
        outcome === "missing" && assignmentState(lesson, now) !== "closed"
          ? undefined
          : OUTCOMES[outcome].mark,
      ),
  );
  const done = countOutcomes(of, isOutcomeDone);
  const unknown = Array.from({ length: (of?.length ?? 0) - marks.length }, () => undefined);
  return (
    <Tally
      marks={[...marks, ...unknown]}
      label={done === undefined ? "Loading" : `${done} of ${of?.length}`}
    />
  );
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
              <Amount value={countOutcomes(of, (one) => one === outcome)} />
              {withTotal && of && <small> of {of.length}</small>}
            </b>
            <span>{labels[outcome].label}</span>
          </p>
        ))}
      </div>
    </>
  );
}
