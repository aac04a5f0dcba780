import { sum } from "../../rules/lists.ts";
import type { Learner } from "../learner.ts";

/** What the learner has come to: the same in the profile, the statistics and wherever else it stands. */
export const ownFigures = ({
  days,
  wordProgress,
  textProgress,
}: Pick<Learner, "days" | "wordProgress" | "textProgress">) => ({
  streak: days.streak,
  totalWordsStudied: wordProgress.counts && sum(wordProgress.counts.byHskLevel.flat()),
  totalArticlesCompleted: textProgress.completedLessons && sum([...textProgress.completedLessons.values()]),
});
