import type { Exercise } from "../engine/session.ts";
import type { Training } from "../session/training.ts";

/**
 * What the session hands to the screen of an exercise. A new kind of exercise is a component with these props and
 * a line in screens.ts; the session itself knows none of them.
 *
 * The screen calls `training.answer` once for each word it asked about, and `training.next` when the learner goes
 * on. `next` without an answer passes the exercise over.
 */
export interface ExerciseProps {
  readonly exercise: Exercise;
  readonly training: Pick<
    Training,
    "answer" | "next" | "pauseSpeaking" | "words" | "writingStyle" | "keepWritingStyle"
  >;
}
