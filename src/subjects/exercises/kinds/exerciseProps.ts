import type { Exercise } from "../engine/session.ts";
import type { Training } from "../session/training.ts";

/**
 * What the session hands to the screen of an exercise. A new kind of exercise needs
 * - a component with these props, and its line in screens.ts,
 * - its places in engine/exerciseKinds.ts: for which words, which skill, and which switch of the settings turns it off,
 * - a line in `PREPARATIONS` of engine/session.ts, if it needs more than its word, such as a sentence.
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
