import { expect, test } from "vitest";

import {
  closingPunctuation,
  hanOnly,
  isPunctuation,
  latinRuns,
  noHan,
  openingPunctuation,
  titleFrom,
} from "./chineseText.ts";

const classes = {
  hanOnly,
  noHan,
  closingPunctuation,
  openingPunctuation,
  isPunctuation,
};

test.each([
  ["", ["isPunctuation"]],
  ["你好", ["hanOnly"]],
  ["你好!", []],
  ["hello", ["noHan"]],
  ["。", ["noHan", "closingPunctuation", "isPunctuation"]],
  ["《", ["noHan", "openingPunctuation", "isPunctuation"]],
  ["〈", ["noHan", "openingPunctuation", "isPunctuation"]],
  ["……", ["noHan", "closingPunctuation", "isPunctuation"]],
  ["你好，", ["isPunctuation"]],
  ["50%", ["noHan"]],
  ["𠀀", ["noHan"]],
  [" \u3000", ["noHan", "isPunctuation"]],
])("%j belongs to %j", (text, belongsTo) => {
  expect(Object.entries(classes).flatMap(([name, holds]) => (holds(text) ? [name] : []))).toEqual(belongsTo);
});

test("Latin runs", () => {
  const runs = (text: string) => latinRuns(text).map(({ start, end }) => text.slice(start, end));
  expect(runs("T恤和3D打印")).toEqual(["T", "3D"]);
  expect(runs("ABC, 好")).toEqual(["ABC, "]);
  expect(runs("hǎo")).toEqual(["h", "o"]);
});

test.each([
  ["Lesson 3: The weather 天气", ["Lesson", " ", "3", ":", "The", " ", "weather", "天气"]],
  ["Lesson 4: 天气", ["Lesson", " ", "4", ":", "天气"]],
  ["我的T恤，第3课", ["我", "的", "T", "恤", "，", "第", "3", "课"]],
])("a title keeps the blanks beside foreign words: %s", (title, words) => {
  expect(titleFrom(words)).toBe(title);
});
