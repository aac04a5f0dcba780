/*
 * Checks how the counts of each day are read from their stored forms, and how answered words enter
 * the lists of a day. Each call to add a word takes the lists that the last one returned, together
 * with the word's progress before and after the answer.
 */
import { expect, test } from "vitest";
import { addDays } from "../calendar.ts";
import { newWordProgress } from "../words/wordProgress.ts";
import { dayProgress, noteWord, wordsOfDay } from "./dayProgress.ts";

const TODAY = "2027-03-29";

test("counts read in both forms, and a spoiled day costs no other", () => {
  const stored = {
    day_progress: {
      "2027-01-29": { 0: { morning: 4, evening: 8 }, 1: { evening: 3 } },
      "2027-01-30": { 0: { noon: 5 } },
      "2027-01-31": [12, 3],
      "2027-02-01": "many",
      someday: [1, 1],
    },
    today_studied: { "2027-01-31": ["吃"] },
  };
  // The older form is summed over the parts of the day: 4 and 8 give 12 studied. A day without the
  // second part has 0 leveled, and unreadable days or keys are left out.
  const read = dayProgress.fromCloud(stored, () => {});
  expect(read).toEqual({
    counts: {
      "2027-01-29": { studied: 12, leveled: 3 },
      "2027-01-30": { studied: 5, leveled: 0 },
      "2027-01-31": { studied: 12, leveled: 3 },
    },
    studied: { "2027-01-31": ["吃"] },
    leveled: {},
    fresh: {},
  });
  expect(dayProgress.toCloud(read)).toMatchObject({ day_progress: { "2027-01-31": [12, 3] } });
});

test("the words of a day end with it, and a word is new only once", () => {
  const before = newWordProgress("吃", 1, 0);
  const after = { ...before, userWordLevel: 0 };
  const first = noteWord(undefined, before, after, true, TODAY);
  expect(first).toEqual({ day: TODAY, studied: ["吃"], leveled: ["吃"], fresh: ["吃"] });
  expect(noteWord(first, after, after, true, TODAY)).toEqual(first);
  // Above the gold medal a word only rests longer.
  const [gold, resting] = [4, 5].map((userWordLevel) => ({ ...before, userWordLevel }));
  expect(noteWord(undefined, gold, resting!, true, TODAY).leveled).toEqual([]);
  // A mistake hands back the very same lists, not a copy.
  expect(noteWord(first, before, before, false, TODAY)).toBe(first);
  const tomorrow = addDays(TODAY, 1);
  expect(wordsOfDay(first, tomorrow).studied).toEqual([]);
  // The new day starts with empty lists, but the word already had a level, so it isn't fresh
  // again.
  expect(noteWord(first, after, after, true, tomorrow)).toMatchObject({ studied: ["吃"], fresh: [] });
});
