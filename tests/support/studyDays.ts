import type { Data } from "../../src/cloud/documents.ts";
import type { Day } from "../../src/rules/calendar.ts";

/** So many characters, each of them a word. */
export const someWords = (count: number) =>
  Array.from({ length: count }, (_, index) => String.fromCodePoint(0x4e00 + index));

/**
 * What the phone of somebody says who studied these words on these days, for `openApp(page, "/", { documents })`: the
 * server counts them.
 */
export function studiedOn(words: Readonly<Record<Day, readonly string[]>>): Record<string, Data> {
  const months: Record<string, Record<string, readonly string[]>> = {};
  for (const [day, studied] of Object.entries(words))
    (months[day.slice(0, 7).replace("-", "_")] ??= {})[day.slice(8)] = studied;
  return {
    "private/progress": { today_studied: words },
    ...Object.fromEntries(
      Object.entries(months).map(([month, studied]) => [
        `cn_user_progress_words/${month}`,
        { hsk1: { studied } },
      ]),
    ),
  };
}
