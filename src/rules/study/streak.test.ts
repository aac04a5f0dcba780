/*
 * Checks the streak rules on short made-up histories of words per day, all counted back from one
 * fixed day. Tables pin single cases of the streak, its flames and the rescue goal. Two further
 * tests hold the functions against each other: the longest streak against the streak of each day,
 * and the rescue goal against the streak it should keep.
 */
import { expect, test } from "vitest";
import { addDays } from "../calendar.ts";
import { seededChance } from "../testing/index.ts";
import { longestStreak, rescueGoal, streakOn } from "./streak.ts";

// The clocks change in Europe on the 28th.
const TODAY = "2027-03-29";
/**
 * Today's words come first, then yesterday's, and so on back.
 */
const history = (...studied: number[]) =>
  Object.fromEntries(studied.map((words, ago) => [addDays(TODAY, -ago), { studied: words, leveled: 0 }]));

test.each([
  ["three good days", [10, 10, 10], 3, ["red", "red", "red", "none"]],
  ["twenty words make good one missed day", [25, 0, 12], 2, ["red", "blue", "red", "none"]],
  ["thirty make good two", [35, 0, 0], 1, ["red", "blue", "blue", "none"]],
  ["today isn't over yet", [5, 12, 12], 2, ["grey", "red", "red", "none"]],
  ["a gap of long ago ends it", [10, 10, 10, 10, 0, 10], 4, ["red", "red", "red", "red", "none", "red"]],
  ["nothing yet", [], 0, ["none"]],
])("streak: %s", (_, studied, streak, flames) => {
  const found = streakOn(TODAY, history(...studied));
  expect(found.streak).toBe(streak);
  expect(found.flames.slice(0, flames.length)).toEqual(flames);
  expect(found.flames).toHaveLength(370);
});

test("whoever flies west over midnight keeps the streak", () => {
  const { streak, flames } = streakOn(addDays(TODAY, -1), history(10, 10, 10));
  expect([streak, flames.slice(0, 3), flames.length]).toEqual([3, ["red", "red", "none"], 370]);
});

test("the longest streak is the longest that was ever shown", () => {
  const chance = seededChance(7);
  const words = [0, 5, 10, 10, 10, 10, 20, 30];
  for (let round = 0; round < 10; round++) {
    const counts = history(...Array.from({ length: 40 }, () => words[Math.floor(chance() * words.length)]!));
    // Later days must go, as `streakOn` moves on to tomorrow when that day has met the goal.
    const upTo = (day: string) => Object.fromEntries(Object.entries(counts).filter(([one]) => one <= day));
    const shown = Object.keys(counts).map((day) => streakOn(day, upTo(day)).streak);
    expect(longestStreak(counts)).toBe(Math.max(...shown));
  }
  expect(longestStreak({})).toBe(0);
});

// With [0, 10, 0, 15] twenty words save nothing, as yesterday met the goal; thirty reach the day
// before it, so the streak becomes 3.
test.each([
  [[5, 9, 12], 20],
  [[20, 9, 12], undefined],
  [[0, 0, 0, 15], 30],
  [[0, 0, 0, 5], undefined],
  [[0, 10, 0, 15], 30],
  [[12, 10, 0, 15], 30],
  [[0, 20, 0, 15], undefined],
  [[0, 10, 10, 0, 15], undefined],
])("after %j words, %s save the streak", (studied, goal) => {
  expect(rescueGoal(TODAY, history(...studied))).toBe(goal);
});

test("a streak that is shown can be kept: with ten words today, or with as many as are asked", () => {
  const words = [0, 10, 20, 30];
  for (let nth = 0; nth < words.length ** 4; nth++) {
    // The base-4 digits of `nth` pick the words, yesterday's first: 6 gives [20, 10, 0, 0].
    const before = [0, 1, 2, 3].map((index) => words[Math.floor(nth / words.length ** index) % 4]!);
    const { streak } = streakOn(TODAY, history(0, ...before));
    const studied = rescueGoal(TODAY, history(0, ...before)) ?? 10;
    // Three days on, today is no longer open, so a missed goal would end the streak.
    const later = streakOn(addDays(TODAY, 3), history(studied, ...before));
    expect([before, later.streak]).toEqual([before, streak + 1]);
  }
});
