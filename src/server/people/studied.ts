import type { Day } from "../../rules/calendar.ts";
import { isData, list, tellLog, text } from "../../rules/records/kinds.ts";
import type { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";

/** Words without a level count, too. */
const LEVELS = [0, ...HSK_LEVELS];

const mapIn = (data: unknown, field: string) => {
  const map = isData(data) ? data[field] : undefined;
  return isData(map) ? map : {};
};

/**
 * What a learner studied, by day: the months of these days, as the learner's phone keeps them. In a month stands
 * "hsk2", then the list, such as "studied" or "leveled", then the day, "31".
 */
export function studiedByDay(
  documents: ReadOnlyDocuments,
  uid: string,
  {
    of,
    named,
    days,
  }: {
    readonly of: typeof wordsOfMonth | typeof textsOfMonth;
    readonly named: string;
    readonly days: readonly Day[];
  },
) {
  const studied: Record<Day, string[]> = {};
  for (const month of new Set(days.map((day) => day.slice(0, 7)))) {
    const monthData = documents.read(of.at(uid, month.replace("-", "_"))) ?? {};
    for (const level of LEVELS) {
      for (const [date, stored] of Object.entries(mapIn(monthData[`hsk${level}`], named))) {
        const more = list(text).read(stored, "cloud", tellLog) ?? [];
        (studied[`${month}-${date}`] ??= []).push(...more);
      }
    }
  }
  return studied;
}
