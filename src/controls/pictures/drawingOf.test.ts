/*
 * Checks that awards and sections have distinct drawings, and how drawingOf treats locked and
 * unknown numbers.
 */
import { expect, test } from "vitest";
import { AWARDS } from "../../rules/study/awardCatalogue.ts";
import { CATEGORIES, categoryPicture } from "../../rules/texts/categories.ts";
import {
  EXTRA_ARTICLES_PICTURE,
  finalSection,
  HSK_LEVELS,
  landmarkPicture,
} from "../../rules/words/hskLevels.ts";
import { drawingOf } from "./drawingOf.ts";

test("every award has a picture of its own, and so has every section of the path", async () => {
  const ofAwards = AWARDS.map(({ picture }) => picture);
  expect(new Set(ofAwards).size).toBe(AWARDS.length);
  const sections = HSK_LEVELS.flatMap((level) =>
    Array.from({ length: finalSection(level) }, (_, index) => landmarkPicture(level, index + 1)),
  );
  // Topics have icons.
  const topics = CATEGORIES.map((topic) => categoryPicture(topic) + 1);
  const pictures = [...new Set([...sections, EXTRA_ARTICLES_PICTURE, ...ofAwards])];
  // The comparison is with the topic pictures plus one, so a section that shares its picture with
  // a topic isn't asked for a drawing.
  const drawn = pictures.filter((picture) => !topics.some((topic) => topic === picture));
  const drawings = await Promise.all(drawn.map(drawingOf));
  expect(sections).toHaveLength(44);
  expect(drawings.every((drawing) => drawing.startsWith("<"))).toBe(true);
  // Works because `pictures` went through a Set: a picture listed twice would otherwise look like
  // two equal drawings.
  expect(new Set(drawings).size).toBe(drawn.length);
});

test("the locked form is the same drawing; an unknown number has none", async () => {
  expect(await drawingOf(landmarkPicture(2, 3) + 1)).toBe(await drawingOf(landmarkPicture(2, 3)));
  // 1810 leads to level 18 - 10 = 8, one beyond the seven modules, and 0 to level -10.
  expect(await Promise.all([0, 1810].map(drawingOf))).toEqual(["", ""]);
});
