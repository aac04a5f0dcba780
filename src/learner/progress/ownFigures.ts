import { sum } from "../../rules/lists.ts";
import type { Learner } from "../learner.ts";

/** What the learner has come to: the same in the profile, the statistics and wherever else it stands. */
export const ownFigures = ({ days, words, texts }: Pick<Learner, "days" | "words" | "texts">) => ({
  streak: days.streak,
  totalWordsStudied: words.counts && sum(words.counts.byHskLevel.flat()),
  totalArticlesCompleted: texts.completedLessons && sum([...texts.completedLessons.values()]),
});
