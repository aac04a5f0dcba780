/** What a learner did each day: the words, and how many there were. */

import { addDays, type Day, daysFromTo } from "../calendar.ts";
import { day, isData, type Kind, list, mapFrom, type Of, text, whole, upTo } from "../records/kinds.ts";
import { byServer, field, recordAt } from "../records/record.ts";
import { TEN_YEARS } from "../records/shape.ts";
import type { WordProgress } from "../words/wordProgress.ts";
import { shownLevel } from "../words/wordSchedule.ts";

export interface DayCounts {
  readonly studied: number;
  /** Words that rose a level. */
  readonly leveled: number;
}
export type CountsByDay = Readonly<Record<Day, DayCounts>>;

/** Stored as [studied, leveled]. Older documents hold both by parts of the day: {"0": {…}, "1": {…}}. */
const dayCounts: Kind<DayCounts> = {
  shape: list(whole, 2).shape,
  read(stored, form, report) {
    const parts = isData(stored) ? [stored[0] ?? {}, stored[1] ?? {}] : stored;
    const counts = list({
      ...whole,
      read: (part) => (isData(part) ? sumOfCounts(Object.values(part)) : whole.read(part, form, report)),
    }).read(parts, form, report);
    const [studied, leveled = 0] = counts ?? [];
    return studied === undefined ? undefined : { studied, leveled };
  },
  write: ({ studied, leveled }) => [studied, leveled],
};

const sumOfCounts = (counts: readonly unknown[]) =>
  counts.reduce<number>((all, count) => all + (typeof count === "number" ? count : 0), 0);

export const countsByDay = mapFrom(day, dayCounts, TEN_YEARS.days);

/** Nobody learns more in a day than a long list holds. */
export const wordsByDay = upTo(40_000, mapFrom(day, list(text, 2000)));
export type WordsByDay = Of<typeof wordsByDay>;

/** The lists hold the last days: the server counts them, and takes them away when nobody can still add to a day. */
export const dayProgress = recordAt("users/{uid}/private/progress", "DayProgress", {
  ...byServer({ counts: field("day_progress", countsByDay, {}) }),
  studied: field("today_studied", wordsByDay, {}),
  leveled: field("today_leveled", wordsByDay, {}),
  fresh: field("today_new", wordsByDay, {}),
});
export interface DayProgress extends Of<typeof dayProgress> {}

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
  const levelBefore = shownLevel(before);
  const word = after.simplified;
  return {
    day: today,
    studied: withWord(lists.studied, word),
    leveled: shownLevel(after) > levelBefore ? withWord(lists.leveled, word) : lists.leveled,
    fresh: levelBefore < 0 ? withWord(lists.fresh, word) : lists.fresh,
  };
}

const higherOf = (one: DayCounts, other: DayCounts): DayCounts => ({
  studied: Math.max(one.studied, other.studied),
  leveled: Math.max(one.leveled, other.leveled),
});

export const NO_COUNTS: DayCounts = { studied: 0, leveled: 0 };

/** What is known of each day: what was counted, and lists of words that may have grown since. No day ever falls. */
export function countsOf({ counts, studied, leveled }: DayProgress): CountsByDay {
  const listed = Object.keys(studied).map((day) => {
    const words = { studied: studied[day]!.length, leveled: leveled[day]?.length ?? 0 };
    return [day, higherOf(counts[day] ?? NO_COUNTS, words)] as const;
  });
  return { ...counts, ...Object.fromEntries(listed) };
}

/** The seven days up to today, oldest first. */
export const lastSevenDays = (today: Day) => daysFromTo(addDays(today, -6), today);
