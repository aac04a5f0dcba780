/** What other subjects show of a learner's progress. */
export { StreakFigure } from "./StreakFigure.tsx";
export { WordsFigure } from "./WordsFigure.tsx";
