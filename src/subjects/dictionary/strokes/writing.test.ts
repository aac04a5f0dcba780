/*
 * Checks, without a page, how a drawn line is compared with a stroke's median and how mistakes and
 * hints decide a pass. The table calls matchStroke alone; the last test threads one value through
 * the steps, which leave the value they get unchanged.
 */
import { expect, test } from "vitest";
import type { Point } from "./drawing.ts";
import { matchStroke } from "./matchStroke.ts";
import {
  beginWriting,
  drawStroke,
  errorsInWords,
  isGood,
  isWritten,
  needsHint,
  takeHint,
} from "./writing.ts";

const line = (...points: Point[]) => points;
const across = line([100, 500], [500, 490], [900, 500]);
/** Turns back on its way and has too many points to tell a direction. */
const hook = line(...Array.from({ length: 12 }, (_, index): Point => [300 + 20 * index, 500]));

// The scribble covers about 2440 units, more than three times the model's 800; half of the line
// ends 400 from the model's end, where the limit is 185.
test.each<[string, readonly Point[], readonly Point[], boolean]>([
  ["a shaky hand", across, line([160, 560], [480, 430], [840, 570]), true],
  ["straight down, where the model leans", line([200, 200], [290, 800]), line([230, 200], [230, 800]), true],
  ["half of it", across, line([100, 500], [500, 500]), false],
  ["a scribble", across, line([100, 500], [900, 500], [100, 520], [900, 540], [900, 500]), false],
  ["from the other end", across, line([900, 500], [100, 500]), false],
  ["another place", across, line([100, 700], [900, 700]), false],
  ["from the other end, both near", line([400, 500], [500, 500]), line([500, 500], [400, 500]), false],
  ["a bent stroke from its end", hook, line([520, 500], [300, 500]), false],
  ["a coarse dot", line([500, 100], [560, 180]), line([600, 250], [640, 320]), true],
  ["nothing", across, line([100, 500]), false],
])("%s", (_, median, drawn, isRight) => expect(matchStroke(median, drawn)).toBe(isRight));

test("mistakes and hints count up to three in ten strokes, and a touch is no mistake", () => {
  const wrong = line([100, 900], [900, 900]);
  let writing = beginWriting(Array.from({ length: 10 }, () => across));
  writing = drawStroke(drawStroke(writing, line([500, 500], [505, 503])), wrong);
  expect(errorsInWords(writing)).toBe("1 mistake");
  // Both hints fall on the first stroke, so the set holds it once; two mistakes are one short of
  // needing a hint.
  writing = takeHint(takeHint(drawStroke(writing, wrong)));
  expect(needsHint(writing)).toBe(false);
  for (let stroke = 0; stroke < 10; stroke++) writing = drawStroke(writing, across);
  expect(isWritten(writing)).toBe(true);
  // 2 + 1 just meets the limit, 0.3 * 10 = 3.
  expect([errorsInWords(writing), isGood(writing)]).toEqual(["2 mistakes + 1 hint", true]);
  // The same object comes back, by which the card knows to ignore the stroke.
  expect(drawStroke(writing, wrong)).toBe(writing);

  // With one stroke the limit rounds to 0, so even a single hint fails.
  const dot = drawStroke(drawStroke(drawStroke(beginWriting([across]), wrong), wrong), wrong);
  expect([needsHint(dot), isGood(dot)]).toEqual([true, false]);
  expect(isGood(takeHint(beginWriting([across])))).toBe(false);
});
