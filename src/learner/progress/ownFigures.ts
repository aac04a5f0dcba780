import { sum } from "../../rules/lists.ts";
import type { Learner } from "../learner.ts";

/** What the learner has come to: the same in the profile, the statistics and wherever else it stands. */
export const ownFigures = ({
  days,
  words,
  textProgress,
}: Pick<Learner, "days" | "words" | "textProgress">) => ({
  streak: days.streak,
  totalWordsStudied: words.counts && sum(words.counts.byHskLevel.flat()),
  totalArticlesCompleted: textProgress.completedLessons && sum([...textProgress.completedLessons.values()]),
});
