import { expect, test } from "vitest";
import { levelShares } from "./levelShares.ts";

test.each([
  ["a level without words", [0, 0, 0], 0, 0, "none"],
  ["2 % would be a dot", [2, 0, 100], 0, 0, "none"],
  ["4 % is drawn as 6", [4, 5, 100], 6, 6, "none"],
  ["room inside", [60, 26, 100], 60, 26, "inside"],
  ["no room inside, but after it", [40, 30, 100], 40, 30, "outside"],
  ["no room at all", [90, 80, 100], 90, 80, "none"],
  ["15 % is too short for a label", [15, 0, 100], 15, 0, "none"],
] as const)("%s", (_, [studiedWords, knownWords, total], studied, known, studiedLabel) => {
  expect(levelShares(studiedWords, knownWords, total)).toEqual({ studied, known, studiedLabel });
});
