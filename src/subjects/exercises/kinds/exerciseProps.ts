import type { Exercise } from "../engine/trainingSession.ts";
import type { Training } from "../session/training.ts";

/**
 * What the session hands to the screen of an exercise. A new kind of exercise needs
 * - its code in rules/records/codes.ts and its line in rules/words/exercises.ts,
 * - if it asks for something new, a component with these props in screens.ts, and a line in `PREPARATIONS` of
 *   engine/session.ts when a word alone isn't enough for it.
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
