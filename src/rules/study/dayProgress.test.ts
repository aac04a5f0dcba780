import { expect, test } from "vitest";
import { dayProgress } from "./dayProgress.ts";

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
