/*
 * Checks which character classes hold for a whole string, and which stretches of mixed text count
 * as Latin runs.
 */
import { expect, test } from "vitest";

import {
  chinesePunctuation,
  closingPunctuation,
  hanOnly,
  latinRuns,
  noHan,
  openingPunctuation,
  whiteSpace,
} from "./chinese-text.ts";

/**
 * Names are collected in this order and toEqual compares order, so the expected lists below must
 * follow it.
 */
const classes = {
  hanOnly,
  noHan,
  chinesePunctuation,
  closingPunctuation,
  openingPunctuation,
  whiteSpace,
};

test.each([
  ["", []],
  ["你好", ["hanOnly"]],
  ["你好!", []],
  ["hello", ["noHan"]],
  ["。", ["noHan", "chinesePunctuation", "closingPunctuation"]],
  ["《", ["noHan", "chinesePunctuation", "openingPunctuation"]],
  ["〈", ["noHan", "openingPunctuation"]],
  ["𠀀", ["noHan"]],
  [" \u3000", ["noHan", "whiteSpace"]],
])("%j belongs to %j", (text, belongsTo) => {
  expect(Object.entries(classes).flatMap(([name, holds]) => (holds(text) ? [name] : []))).toEqual(belongsTo);
});

test("Latin runs", () => {
  const runs = (text: string) => latinRuns(text).map(({ start, end }) => text.slice(start, end));
  expect(runs("T恤和3D打印")).toEqual(["T", "3D"]);
  // The comma and the blank after the letters stay in the run.
  expect(runs("ABC, 好")).toEqual(["ABC, "]);
  expect(runs("hǎo")).toEqual(["h", "o"]);
});
