/*
 * Runs drawingOf over sections, extra articles and awards, here given by number, and compares the
 * results.
 */
import { expect, test } from "vitest";
import { EXTRA_ARTICLES_PICTURE, finalSection, HSK_LEVELS, landmarkPicture } from "../../content/levels.ts";
import { drawingOf } from "./drawings.ts";

test("every section of the path and every award has a drawing of its own", async () => {
  const sections = HSK_LEVELS.flatMap((level) =>
    Array.from({ length: finalSection(level) }, (_, place) => landmarkPicture(level, place + 1)),
  );
  const awards = [4000, 4010, 4020, 4030, 4040];
  const pictures = [...sections, EXTRA_ARTICLES_PICTURE, ...awards];
  const drawings = await Promise.all(pictures.map(drawingOf));
  // Fixes the number of sections, so that the checks below can't pass on a shortened or empty
  // list.
  expect(sections).toHaveLength(44);
  expect(drawings.every((drawing) => drawing.startsWith("<"))).toBe(true);
  // Two pictures with the same markup would make the set smaller than the list.
  expect(new Set(drawings).size).toBe(pictures.length);
});

test("the locked form is the same drawing; an unknown number has none", async () => {
  // Adding one gives the locked form, which must not change the drawing.
  expect(await drawingOf(landmarkPicture(2, 3) + 1)).toBe(await drawingOf(landmarkPicture(2, 3)));
  expect(await Promise.all([0, 1810, 4990].map(drawingOf))).toEqual(["", "", ""]);
});
