/** What a learner did each day, the streak that grows from it, and the flames that show it. */
import { addDays, type Day } from "./calendar.ts";
import type { DayCounts, DayProgress } from "./day-progress.ts";
import type { WordProgress } from "./word-progress.ts";

/** Words a day that keep the streak. */
export const DAILY_GOAL = 10;

export type CountsByDay = Readonly<Record<Day, DayCounts>>;

/** The words of one day. They end with it. */
export interface DayWords {
  readonly day: Day;
  readonly studied: readonly string[];
  readonly leveled: readonly string[];
  readonly fresh: readonly string[];
}

const noWords = (day: Day): DayWords => ({ day, studied: [], leveled: [], fresh: [] });

/** The lists as they stand today: yesterday's are empty. */
export const wordsOfDay = (words: DayWords | undefined, today: Day) =>
  words?.day === today ? words : noWords(today);

/** Today's lists as the cloud knows them. */
export const wordsFromProgress = ({ studied, leveled, fresh }: DayProgress, today: Day): DayWords => ({
  day: today,
  studied: studied[today] ?? [],
  leveled: leveled[today] ?? [],
  fresh: fresh[today] ?? [],
});

const withWord = (words: readonly string[], word: string) =>
  words.includes(word) ? words : [...words, word];

/** Adds an answered word to the lists of the day. Mistakes don't count. */
export function noteWord(
  words: DayWords | undefined,
  before: WordProgress | undefined,
  after: WordProgress,
  isCorrect: boolean,
  today: Day,
): DayWords {
  const lists = wordsOfDay(words, today);
  if (!isCorrect) return lists;
  const levelBefore = before?.userWordLevel ?? -1;
  const word = after.simplified;
  return {
    day: today,
    studied: withWord(lists.studied, word),
    leveled: after.userWordLevel > levelBefore ? withWord(lists.leveled, word) : lists.leveled,
    fresh: levelBefore < 0 ? withWord(lists.fresh, word) : lists.fresh,
  };
}

export const countsOfDay = (words: DayWords): DayCounts => ({
  studied: words.studied.length,
  leveled: words.leveled.length,
});

/** grey: some words; red: the goal is met; blue: a missed day that a later one made good. */
export type Flame = "none" | "grey" | "blue" | "red";
/** How the cloud stores them: by place. */
export const FLAMES: readonly Flame[] = ["none", "grey", "blue", "red"];

const CALENDAR = 370;

/**
 * The streak and a flame for each day, today first. Twenty words make good the day before, thirty the two days
 * before. Today and the two days before it may still be saved, so they don't end the streak.
 */
export function streakOn(today: Day, counts: CountsByDay): { streak: number; flames: Flame[] } {
  const studied = (daysAgo: number) => counts[addDays(today, -daysAgo)]?.studied ?? 0;
  const meetsGoal = (daysAgo: number) => studied(daysAgo) >= DAILY_GOAL;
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
    if (!meetsGoal(ago)) {
      if (ago >= CALENDAR) break;
      if (ago > 2) isCounting = false;
      continue;
    }
    meet(ago);
    const savesOne = studied(ago) >= 2 * DAILY_GOAL && !meetsGoal(ago + 1) && meetsGoal(ago + 2);
    const savesTwo =
      studied(ago) >= 3 * DAILY_GOAL && studied(ago + 1) < 2 * DAILY_GOAL && !meetsGoal(ago + 2);
    if (savesOne) light(++ago, "blue");
    else if (savesTwo) {
      if (meetsGoal(ago + 1)) meet(ago + 1);
      else light(ago + 1, "blue");
      light(ago + 2, "blue");
      ago += 2;
    }
  }
  return { streak, flames };
}

/** How many words today would save the streak after a missed day. Undefined: nothing to save, or it is saved. */
export function rescueGoal(today: Day, counts: CountsByDay): number | undefined {
  const studied = (daysAgo: number) => counts[addDays(today, -daysAgo)]?.studied ?? 0;
  const [one, two, three] = [studied(1), studied(2), studied(3)].map((words) => words >= DAILY_GOAL);
  if (one || (!two && !three)) return undefined;
  const goal = (two ? 2 : 3) * DAILY_GOAL;
  return studied(0) >= goal ? undefined : goal;
}

/** The seven days up to today, oldest first. */
export const lastSevenDays = (today: Day) => [6, 5, 4, 3, 2, 1, 0].map((ago) => addDays(today, -ago));
