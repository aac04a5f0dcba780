import { expect, test } from "vitest";
import {
  closingPunctuation,
  hanOnly,
  isPunctuation,
  latinRuns,
  noHan,
  openingPunctuation,
  pausesIn,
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

test("a blank stands for a comma between Chinese phrases, and not beside foreign words or between all words", () => {
  const pauses = (text: string) => [...pausesIn(text.split("|"))];
  expect(pauses("在|吗| |有|空|吗")).toEqual([2]);
  expect([pauses("用| |iPhone| |拍照"), pauses("我| |想| |吃| |饺子")]).toEqual([[], []]);
});
