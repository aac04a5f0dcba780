import { expect, test } from "vitest";
import { studyYear } from "./study.ts";

const habits = { seed: 7, days: 150, right: 0.85, minutes: 10, secondsPerExercise: 8, daysOff: [6] };

test("a learner with many mistakes gets on too", () => {
  expect(studyYear({ ...habits, right: 0.7 }).days.at(-1)?.studied).toBeGreaterThan(200);
});

test("no word waits for long, no day explodes, and the same seed gives the same year", () => {
  const { days, records } = studyYear(habits);
  expect(Math.max(...days.map(({ longestWait }) => longestWait))).toBeLessThan(4);
  expect(Math.max(...days.map(({ due }) => due))).toBeLessThan(100);
  expect(days.at(-1)?.studied).toBeGreaterThan(300);
  expect(studyYear(habits).records).toEqual(records);
});
