/** The streak that grows from what a learner did each day, and the flames that show it. */

import { addDays, type Day, daysBetween } from "../calendar.ts";
import type { CountsByDay } from "./dayProgress.ts";

/** Words a day that keep the streak. */
export const DAILY_GOAL = 10;

/** grey: some words; red: the goal is met; blue: a missed day that a later one made good. */
export type Flame = "none" | "grey" | "blue" | "red";
/** How the cloud stores them: by place. */
export const FLAMES: readonly Flame[] = ["none", "grey", "blue", "red"];

const CALENDAR = 370;
/** Today and the two days before it may still be saved, so they don't end a streak. */
const STILL_OPEN = 2;

type Studied = (daysAgo: number) => number;
const meetsGoal = (studied: Studied, daysAgo: number) => studied(daysAgo) >= DAILY_GOAL;

/** How many days a day makes good that lie before it: one with twenty words, two with thirty. */
function daysSaved(studied: Studied, ago: number): 0 | 1 | 2 {
  const [one, two] = [meetsGoal(studied, ago + 1), meetsGoal(studied, ago + 2)];
  if (studied(ago) >= 2 * DAILY_GOAL && !one && two) return 1;
  return studied(ago) >= 3 * DAILY_GOAL && studied(ago + 1) < 2 * DAILY_GOAL && !two ? 2 : 0;
}

/** The streak and a flame for each day, today first. */
export function streakOn(today: Day, counts: CountsByDay): { streak: number; flames: Flame[] } {
  const tomorrow = addDays(today, 1);
  // Whoever flies west over midnight has studied on it already: no streak becomes shorter on the way.
  if ((counts[tomorrow]?.studied ?? 0) >= DAILY_GOAL) {
    const { streak, flames } = streakOn(tomorrow, counts);
    return { streak, flames: [...flames.slice(1), "none"] };
  }
  // Each day is asked for several times, so dates are worked out once.
  const words = new Map(
    Object.entries(counts).map(([day, { studied: count }]) => [daysBetween(day, today), count]),
  );
  const studied = (daysAgo: number) => words.get(daysAgo) ?? 0;
  const flames = Array.from({ length: CALENDAR }, (_, daysAgo): Flame =>
    studied(daysAgo) > 0 ? "grey" : "none",
  );
  const light = (daysAgo: number, flame: Flame) => {
    if (daysAgo < CALENDAR) flames[daysAgo] = flame;
  };
  let streak = 0;
  let isCounting = true;
  const meet = (daysAgo: number) => {
    light(daysAgo, "red");
    if (isCounting) streak++;
  };
  for (let ago = 0; ; ago++) {
    if (!meetsGoal(studied, ago)) {
      if (ago >= CALENDAR) break;
      if (ago > STILL_OPEN) isCounting = false;
      continue;
    }
    meet(ago);
    for (let saved = daysSaved(studied, ago); saved > 0; saved--) {
      ago++;
      if (meetsGoal(studied, ago)) meet(ago);
      else light(ago, "blue");
    }
  }
  return { streak, flames };
}

/**
 * The longest streak there ever was. Each day builds on what the days before it came to: the server asks after every
 * answer, also for people who study for years.
 */
export function longestStreak(counts: CountsByDay): number {
  const days = Object.keys(counts).toSorted();
  const indexes = days.map((day) => daysBetween(days[0]!, day));
  const words = new Map(indexes.map((index, nth) => [index, counts[days[nth]!]!.studied]));
  const settled = new Map<number, number>();
  const upTo = (index: number, daysAgo: number): number => {
    const streak = daysAgo > STILL_OPEN ? settled.get(index) : undefined;
    if (streak !== undefined) return streak;
    const studied = (before: number) => words.get(index - before) ?? 0;
    if (!meetsGoal(studied, 0)) return daysAgo > STILL_OPEN ? 0 : upTo(index - 1, daysAgo + 1);
    const saved = daysSaved(studied, 0);
    const own = saved === 2 && meetsGoal(studied, 1) ? 2 : 1;
    return own + upTo(index - saved - 1, daysAgo + saved + 1);
  };
  const streaks = indexes.map((index) => {
    settled.set(index, upTo(index, Infinity));
    return upTo(index, 0);
  });
  return streaks.reduce((most, streak) => Math.max(most, streak), 0);
}

/**
 * How many words today would save the streak after a missed day. Undefined: nothing to save, or it is saved. A day that
 * was missed can be made good for two days, also when the one after it met the goal.
 */
export function rescueGoal(today: Day, counts: CountsByDay): number | undefined {
  const { studied = 0, leveled = 0 } = counts[today] ?? {};
  // Seen from the day on which nothing about today can be changed any more.
  const whatStays = (words: number) =>
    streakOn(addDays(today, STILL_OPEN + 1), { ...counts, [today]: { studied: words, leveled } }).streak;
  const usual = whatStays(DAILY_GOAL);
  const goal = [2 * DAILY_GOAL, 3 * DAILY_GOAL].find((words) => whatStays(words) > usual);
  return goal !== undefined && studied < goal ? goal : undefined;
}
