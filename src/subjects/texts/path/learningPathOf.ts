import type { Learner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { HSK_LEVELS } from "../../../rules/words/hskLevels.ts";
import { LearningPathState } from "./learningPathState.ts";

const PATHS = HSK_LEVELS.map(
  (hskLevel) => (learner: Learner) => new LearningPathState(learner, hskLevel, learner.use(wordRepository)),
);

/** The path of a level, the learner's own unless another is named. Each has a store for itself. */
export const learningPathOf = (learner: Learner, hskLevel = learner.settings.hskLevel): LearningPathState =>
  learner.use(PATHS[hskLevel - 1]!);
