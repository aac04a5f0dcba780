/** What other subjects show of somebody's progress. */
export { AwardsStrip } from "./awards/AwardsStrip.tsx";
export { StreakFigure } from "./StreakFigure.tsx";
export { WordsFigure } from "./WordsFigure.tsx";
