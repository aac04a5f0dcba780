import { describe, expect, test } from "vitest";
import { pick, type Chance } from "../../../rules/chance.ts";
import { seededChance } from "../../../rules/testing/index.ts";
import { fitSections, plannedSections, sectionSizesFor } from "../../../rules/texts/pathSections.ts";
import { finalSection, HSK_LEVELS } from "../../../rules/words/hskLevels.ts";
import {
  buildPath,
  reconcilePath,
  suitableLessons,
  wordsToCover,
  type LevelLessons,
} from "./chooseLessons.ts";
import { isRowReached, rowsOf } from "./pathRows.ts";

/** `someLessons({ a: "你好" })`: the lesson "a" teaches these two words. */
const someLessons = (words: Record<string, string>, more: Partial<LevelLessons> = {}): LevelLessons => ({
  hskLevel: 3,
  words: new Map(Object.entries(words).map(([id, taught]) => [id, Array.from(taught)])),
  begun: new Set(),
  learned: new Set(),
  metPercent: 0,
  ...more,
});

/** Lessons with eight words each, some of which others teach too. */
function manyLessons(count: number, hskLevel: number, chance: Chance): LevelLessons {
  const words = new Map<string, string[]>();
  for (let id = 8031; id < 8031 + count; id++)
    words.set(
      String(id),
      Array.from({ length: 8 }, () => String(Math.floor(chance() * count * 5))),
    );
  return { hskLevel, words, begun: new Set(), learned: new Set(), metPercent: 0 };
}

/** Reads whatever is open, in any order, now and then something from elsewhere, until nothing is left. */
function walk(lessons: LevelLessons, chance: Chance) {
  const { hskLevel, words } = lessons;
  const final = finalSection(hskLevel);
  const begun = new Set<string>();
  const complete = new Set<string>();
  const now = () => ({ ...lessons, begun, metPercent: Math.round((100 * begun.size) / words.size) });
  let path = buildPath([], now(), chance);
  let extras: string[] = [];
  let sizes: number[] = [];
  for (;;) {
    sizes = fitSections(
      path.map((id) => complete.has(id)),
      sizes,
      final,
    );
    expect(new Set([...path, ...extras]).size).toBe(path.length + extras.length);
    expect(Math.min(...sizes)).toBeGreaterThan(0);
    let start = 0;
    const open = sizes.flatMap((size, section) => {
      const ids = path.slice(start, (start += size));
      const completions = ids.map((id) => Number(complete.has(id)));
      const rows = rowsOf(hskLevel, String(section), size);
      expect(rows.flatMap(({ texts, review }) => (review ? [] : texts))).toEqual([...ids.keys()]);
      expect(rows.at(-1)).toHaveProperty("review");
      const reached = rows.flatMap(({ texts, review }) =>
        !review && isRowReached(completions, texts[0]!) ? texts : [],
      );
      return ids.filter((id, index) => !complete.has(id) && (begun.has(id) || reached.includes(index)));
    });
    if (open.length === 0) break;
    const next = pick(chance() < 0.1 ? [...words.keys()] : open, chance)!;
    if (!begun.has(next)) {
      begun.add(next);
      ({ path, extras } = reconcilePath(path, extras, now()));
      path = buildPath(path, now(), chance, { keepNext: true });
    }
    if (chance() < 0.7) complete.add(next);
  }
  return { path, complete, sizes };
}

test.each(HSK_LEVELS)(
  "anyone who reads what is open comes to the end of HSK %i and met all words",
  (hskLevel) => {
    // Odd levels with an odd number of lessons, even ones with an even number.
    for (let count = 2 - (hskLevel % 2); count <= 60; count += 2) {
      const chance = seededChance(100 * hskLevel + count);
      const lessons = manyLessons(count, hskLevel, chance);
      const { path, complete, sizes } = walk(lessons, chance);
      expect(path.filter((id) => !complete.has(id))).toEqual([]);
      expect(sizes.reduce((sum, size) => sum + size, 0)).toBe(path.length);
      expect(wordsToCover({ ...lessons, begun: complete })).toEqual([]);
    }
  },
);

describe("lessons", () => {
  const alphabet = Object.fromEntries(Array.from("abcdefgh", (id) => [id, "好"]));

  test("bring the words that are neither learned nor read", () => {
    const lessons = someLessons(
      { a: "你好", b: "好人", c: "他们" },
      { begun: new Set("a"), learned: new Set("他") },
    );
    expect(wordsToCover(lessons)).toEqual(["人", "们"]);
  });

  test.each([
    [8, 0, [0, 1]],
    [8, 50, [4, 5]],
    [10, 95, [9]],
    [10, 130, [9]],
    [4, 30, [1]],
  ])("of %i with a word suit a learner who met %i % of the level: %j", (count, metPercent, indexes) => {
    const ids = Array.from({ length: count }, (_, index) => String(index));
    const words = new Map(ids.map((id) => [id, Array.from({ length: Number(id) + 1 }, String)]));
    expect(suitableLessons(ids.toReversed(), { words, metPercent }).map(Number)).toEqual(indexes);
  });

  test("that were begun, and the next four, stay when the rest is drawn again", () => {
    const lessons = someLessons({ ...alphabet, i: "新", j: "词" }, { begun: new Set("a") });
    const path = buildPath(Array.from("abcdefgh"), lessons, seededChance(1), { keepNext: true });
    expect([path.slice(0, 5), path.slice(5).toSorted()]).toEqual([Array.from("abcde"), ["i", "j"]]);
    expect(buildPath(path, lessons, seededChance(1)).toSorted()).toEqual(["a", "i", "j"]);
  });

  test("tell a story from its beginning to its end, also when only its middle was chosen", () => {
    const story = ["8425", "8426", "8427", "8428", "8429", "8430", "8431", "8432"];
    const words = Object.fromEntries([...story, "8401"].map((id) => [id, "同"]));
    const lessons = someLessons({ ...words, 8429: "同新", 8401: "早" }, { hskLevel: 5 });
    const ofStory = (path: readonly string[]) => path.filter((id) => story.includes(id));
    const path = buildPath([], lessons, seededChance(1));
    expect(ofStory(path)).toEqual(story);
    const begun = new Set(["8425"]);
    expect(ofStory(buildPath(path, { ...lessons, begun }, seededChance(2)))).toEqual(story);
  });

  test("that somebody wants to change come after all others, with the rest of their story", () => {
    const story = Array.from({ length: 8 }, (_, index) => String(8425 + index));
    const words = Object.fromEntries([...story, ...Array.from("abcdef")].map((id) => [id, id]));
    const begun = new Set(["8425"]);
    const lessons = someLessons(words, { hskLevel: 5, begun });
    const path = buildPath([], lessons, seededChance(1));
    const other = buildPath(path, lessons, seededChance(2), { later: path.slice(0, 2) });
    expect(path.slice(0, 7)).toEqual(story.slice(1));
    expect([other.slice(0, 6).toSorted(), other.slice(6)]).toEqual([Array.from("abcdef"), story.slice(1)]);
  });

  test("are there also for those who learned all words elsewhere, and stay there", () => {
    const lessons = someLessons({ a: "一", b: "二", c: "三" }, { learned: new Set("一二三") });
    const path = buildPath([], lessons, seededChance(1));
    expect(path.toSorted()).toEqual(["a", "b", "c"]);
    expect(buildPath(path, { ...lessons, begun: new Set("a") }, seededChance(2), { keepNext: true })).toEqual(
      path,
    );
  });

  test("don't grow when the last one has brought the last words", () => {
    const lessons = someLessons(
      { a: "一", b: "二", c: "三" },
      { learned: new Set("二三"), begun: new Set("a") },
    );
    expect(buildPath(["a"], lessons, seededChance(1), { keepNext: true })).toEqual(["a"]);
  });

  test("read elsewhere come forward, join the path when they taught something, and are extras otherwise", () => {
    const words = { a: "一", b: "二", c: "三", d: "四", e: "五", f: "一三", g: "六" };
    const lessons = someLessons(words, { begun: new Set("acefg") });
    expect(reconcilePath(Array.from("abcde"), [], lessons)).toEqual({
      path: Array.from("aegbcd"),
      extras: ["f"],
    });
  });
});

describe("sections", () => {
  test.each([
    ["a new path shows its first section", 10, 0, 4, [3]],
    ["lessons read before reach the third", 10, 7, 4, [3, 3, 3]],
    ["all were read before: none is empty", 12, 12, 7, [2, 2, 2, 2, 2, 2]],
    ["fewer lessons than sections", 2, 0, 7, [1]],
    ["no lessons", 0, 0, 7, []],
  ])("%s", (_, lessons, completed, sections, sizes) => {
    expect(sectionSizesFor(lessons, completed, sections)).toEqual(sizes);
  });

  test.each([
    ["the next one opens when all are complete", 6, 12, [3, 3], 4, [3, 3, 3]],
    ["an open one stays open", 2, 12, [3, 3], 4, [3, 3]],
    ["the last takes what has come to the path", 9, 14, [3, 3, 3, 3], 4, [3, 3, 3, 5]],
    ["a path that has become shorter still fits", 1, 4, [3, 0, 3, 3], 4, [3, 1]],
    ["twelve lessons fill seven sections", 12, 12, [2], 7, [2, 1, 1, 2, 2, 2, 2]],
  ])("%s", (_, completed, lessons, stored, sections, sizes) => {
    const complete = Array.from({ length: lessons }, (__, index) => index < completed);
    expect(fitSections(complete, stored, sections)).toEqual(sizes);
  });

  test("to come are told with the sizes that they will have", () => {
    expect(plannedSections(12, [2], 7)).toEqual([2, 1, 1, 2, 2, 2, 2]);
    expect(plannedSections(3, [1], 7)).toEqual([1, 1, 1]);
  });
});
