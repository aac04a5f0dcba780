/** Where a word stands after an answer, when two phones didn't know of each other. */

import type { WordProgress } from "./wordProgress.ts";

/** A word's level, what was counted on it, and the answer that led there: one without the others says something else. */
export const LEARNED_STATE = [
  "userWordLevel",
  "correctAtLevel",
  "inCorrectAtLevel",
  "levelReachedDate",
  "qualifyingCorrect",
  "studyFulfilled",
  "nextTraining",
  "answeredFrom",
  "answeredAt",
] as const satisfies readonly (keyof WordProgress)[];

type LearnedState = Pick<WordProgress, "userWordLevel" | "answeredFrom" | "answeredAt">;

/** Not every record says from which level its last answer was given. */
const fromLevel = ({ userWordLevel, answeredFrom = userWordLevel }: LearnedState) => answeredFrom;

/**
 * The later answer holds, unless it was given on a level that the word had left: a level once reached stays. Only a
 * mistake takes a word down.
 */
export function stateAfter<One extends LearnedState>(one: One, other: One): One {
  const isLater = (one.answeredAt ?? 0) >= (other.answeredAt ?? 0);
  const [earlier, later] = isLater ? [other, one] : [one, other];
  const hasFallen = later.userWordLevel < fromLevel(later);
  return hasFallen || fromLevel(later) >= earlier.userWordLevel ? later : earlier;
}
