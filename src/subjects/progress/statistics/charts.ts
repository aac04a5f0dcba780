/** How long bars are. */

import { sum } from "../../../rules/lists.ts";
import type { DayCounts } from "../../../rules/study/dayProgress.ts";
import { DAILY_GOAL } from "../../../rules/study/streak.ts";

const FULL = 120;
const SMALLEST = 20;
/** Words that fill a bar, unless some day had more. */
const SCALE = 2 * DAILY_GOAL;

interface DayBars {
  readonly goal: number;
  readonly studied: number;
  readonly leveled: number;
}

/** The heights of a week's bars. On the last day a missed one can be made good, if `rescueGoal` words are studied. */
export function weekBars(days: readonly DayCounts[], rescueGoal = 0): DayBars[] {
  const scale = Math.max(SCALE, rescueGoal, ...days.map(({ studied }) => studied));
  const height = (words: number) => (words > 0 ? Math.max((words / scale) * FULL, SMALLEST) : 0);
  return days.map(({ studied, leveled }, index) => ({
    goal: height((index === days.length - 1 && rescueGoal) || DAILY_GOAL),
    studied: height(studied),
    leveled: height(leveled),
  }));
}

interface Share {
  readonly percent: number;
  /** Of the bar. Small shares are drawn wider than they are, the smallest not at all. */
  readonly width: number;
}

export function shares(counts: readonly number[]): Share[] {
  const total = sum(counts);
  const percents = counts.map((count) => Math.round((count / total) * 100));
  const drawn = percents.map((percent) => (percent < 2 ? 0 : Math.max(percent, 5)));
  const all = sum(drawn);
  return percents.map((percent, index) => ({ percent, width: Math.round((drawn[index]! / all) * 100) }));
}
