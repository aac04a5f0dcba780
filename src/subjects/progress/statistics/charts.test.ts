import { expect, test } from "vitest";
import { shares, weekBars } from "./charts.ts";

const week = (...last: [studied: number, leveled: number][]) =>
  [...Array.from({ length: 7 - last.length }, () => [0, 0] as const), ...last].map(([studied, leveled]) => ({
    studied,
    leveled,
  }));

test.each([
  ["no word at all", week(), undefined, { goal: 60, studied: 0, leveled: 0 }],
  ["one word is drawn larger than it is", week([1, 0]), undefined, { goal: 60, studied: 20, leveled: 0 }],
  ["the best day fills its bar", week([50, 25]), undefined, { goal: 24, studied: 120, leveled: 60 }],
  ["a missed day can be made good", week([15, 0]), 30, { goal: 120, studied: 60, leveled: 0 }],
])("%s", (_, days, rescueGoal, last) => {
  const bars = weekBars(days, rescueGoal);
  expect(bars.at(-1)).toEqual(last);
  expect(bars[0]?.goal).toBe(rescueGoal ? 40 : weekBars(days)[0]?.goal);
});

test.each([
  [
    [97, 2, 1, 0, 0],
    [97, 2, 1, 0, 0],
    [95, 5, 0, 0, 0],
  ],
  [
    [1, 1, 1, 1],
    [25, 25, 25, 25],
    [25, 25, 25, 25],
  ],
])("%j in shares", (counts, percents, widths) => {
  const found = shares(counts);
  expect(found.map(({ percent }) => percent)).toEqual(percents);
  expect(found.map(({ width }) => width)).toEqual(widths);
});
