/** What a learner did each day. */

import { day, isData, type Kind, list, mapFrom, type Of, text, whole, upTo } from "../records/kinds.ts";
import { byServer, field, recordAt } from "../records/record.ts";
import { TEN_YEARS } from "../records/shape.ts";

export interface DayCounts {
  readonly studied: number;
  /** Words that rose a level. */
  readonly leveled: number;
}

/** Stored as [studied, leveled]. Older documents hold both by parts of the day: {"0": {…}, "1": {…}}. */
const dayCounts: Kind<DayCounts> = {
  shape: list(whole, 2).shape,
  read(stored, form, report) {
    const parts = isData(stored) ? [stored[0] ?? {}, stored[1] ?? {}] : stored;
    const counts = list({
      ...whole,
      read: (part) => (isData(part) ? sum(Object.values(part)) : whole.read(part, form, report)),
    }).read(parts, form, report);
    const [studied, leveled = 0] = counts ?? [];
    return studied === undefined ? undefined : { studied, leveled };
  },
  write: ({ studied, leveled }) => [studied, leveled],
};

const sum = (counts: readonly unknown[]) =>
  counts.reduce<number>((all, count) => all + (typeof count === "number" ? count : 0), 0);

export const countsByDay = mapFrom(day, dayCounts, TEN_YEARS.days);

/** Nobody learns more in a day than a long list holds. */
export const wordsByDay = upTo(40_000, mapFrom(day, list(text, 2000)));

/** The lists hold the last days: the server counts them, and takes them away when nobody can still add to a day. */
export const dayProgress = recordAt("users/{uid}/private/progress", "DayProgress", {
  ...byServer({ counts: field("day_progress", countsByDay, {}) }),
  studied: field("today_studied", wordsByDay, {}),
  leveled: field("today_leveled", wordsByDay, {}),
  fresh: field("today_new", wordsByDay, {}),
});
export interface DayProgress extends Of<typeof dayProgress> {}
