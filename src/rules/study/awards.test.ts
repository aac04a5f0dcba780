/*
 * Checks how figures such as hours, streaks and path sections turn into award progress, and how
 * that progress is listed, worded and stored. The evaluation cases go through one helper that lays
 * a few figures over empty ones and evaluates them at a fixed time, so a result holds just the
 * awards that changed. Feeding a result back in as the earlier progress shows what is kept and
 * what would be written again. The later cases build their progress by hand.
 */
import { expect, test } from "vitest";
import { awardProgress, type AwardProgress } from "../people/profiles.ts";
import { CATEGORIES } from "../texts/categories.ts";
import { finalSection, HSK_LEVELS } from "../words/hskLevels.ts";
import { AWARDS } from "./awardCatalogue.ts";
import {
  type AwardFigures,
  evaluateAwards,
  fillAwardTemplate,
  levelValue,
  mergeProgress,
  nextLevelFraction,
  nextLevelProgress,
  reachedLevel,
} from "./awards.ts";
import { sectionsOfPath, userStatistics } from "./statistics.ts";

const NOTHING: AwardFigures = {
  articlesCountByCategory: {},
  courses: 0,
  hours: 0,
  streak: 0,
  longestStreak: 0,
  sections: new Map(),
};
const NOW = 5000;
const after = (figures: Partial<AwardFigures>, before: Record<string, AwardProgress> = {}) =>
  evaluateAwards(before, { ...NOTHING, ...figures }, NOW);
const section = (key: string, studied: number, missing: number) => new Map([[key, { studied, missing }]]);

const MASTER = "0";
const BUSINESS = "2";
const GREAT_WALL = "23";
const FORBIDDEN_CITY = "24";
const TITAN = "67";
const CHAMPION = "68";
const EXPLORER = "69";
const HUNTER = "70";

test("all 71 awards can be reached, and stand in the order of the lists", () => {
  expect(AWARDS.map(({ id }) => Number(id)).toSorted((one, other) => one - other)).toEqual(
    Array.from({ length: 71 }, (_, id) => id),
  );
  // The catalogue isn't sorted by id: id 69 stands at index 23, and id 68 comes last.
  expect([23, 68, 69, 70].map((index) => AWARDS[index]?.id)).toEqual([EXPLORER, HUNTER, TITAN, CHAMPION]);
  const paths = HSK_LEVELS.flatMap((level) =>
    Array.from({ length: finalSection(level) }, (_, index) => `${level}_${index + 1}`),
  );
  // The running streak stays 0 here, since a longest streak of 1000 meets each level by itself.
  const everything = after({
    articlesCountByCategory: Object.fromEntries(CATEGORIES.map((category) => [category, 200])),
    hours: 300,
    longestStreak: 1000,
    sections: new Map(paths.map((path) => [path, { studied: 1, missing: 0 }])),
  });
  for (const { id, levelsConditions, nameTranslation } of AWARDS) {
    expect(everything[id]?.completed, nameTranslation).toEqual(levelsConditions.map(() => true));
  }
  // Figures back at zero change nothing, because a level once reached keeps its stored progress.
  expect(after({}, everything)).toEqual({});
});

// A row ends with the status: 0 not achieved, 1 almost, 2 achieved. With 4 of 10 articles, the 6
// missing are more than half, which gives 0; with 5 missing it is 1. Article counts run past the
// goal (12 of 10), while hours and streaks stop at it (25 hours give 10). An ended streak of 42
// still earns the level at 30, but towards 100 only the 2 running days count.
test.each<
  [
    string,
    Partial<AwardFigures>,
    id: string,
    level: number,
    [missing: number, studied: number, status: number],
  ]
>([
  ["far from ten articles", { articlesCountByCategory: { food: 4 } }, MASTER, 0, [6, 4, 0]],
  ["half way to ten", { articlesCountByCategory: { food: 4, business: 1 } }, MASTER, 0, [5, 5, 1]],
  ["two courses among ten", { articlesCountByCategory: { food: 8 }, courses: 2 }, MASTER, 0, [0, 10, 2]],
  ["more than ten", { articlesCountByCategory: { food: 12 } }, MASTER, 0, [0, 12, 2]],
  ["one topic", { articlesCountByCategory: { food: 12, business: 5 } }, BUSINESS, 0, [0, 5, 2]],
  ["topics", { articlesCountByCategory: { food: 12, business: 5 } }, EXPLORER, 0, [3, 2, 0]],
  ["hours", { hours: 25 }, TITAN, 1, [0, 10, 2]],
  ["a streak that goes on", { streak: 42, longestStreak: 42 }, CHAMPION, 2, [58, 42, 0]],
  ["a streak that ended", { streak: 2, longestStreak: 42 }, CHAMPION, 1, [0, 30, 2]],
  ["after a streak that ended", { streak: 2, longestStreak: 42 }, CHAMPION, 2, [98, 2, 0]],
  ["a section under way", { sections: section("1_1", 3, 2) }, GREAT_WALL, 0, [2, 3, 1]],
  ["a finished section", { sections: section("1_1", 5, 0) }, GREAT_WALL, 0, [0, 5, 2]],
])("counts %s", (_, figures, id, level, [missing, studied, status]) => {
  const progress = after(figures)[id];
  expect(progress?.progress[level]).toEqual({ missing, studied });
  expect([progress?.status[level], progress?.completed[level]]).toEqual([status, status === 2]);
});

test("an award begins with the first thing that counts for it, and keeps what was reached", () => {
  expect(after({ sections: section("1_1", 0, 0) })).toEqual({});
  const first = after({ hours: 12 });
  expect(Object.keys(first)).toEqual([TITAN]);
  expect(first[TITAN]?.completedAt).toEqual([NOW, NOW]);
  const old = { [TITAN]: { ...first[TITAN]!, completedAt: [1, 2] } };
  expect(after({ hours: 12 }, old)).toEqual({});
  // The third level gets NOW, the first two keep their dates, and levels not reached have no date
  // at all.
  const later = after({ hours: 50 }, old)[TITAN];
  expect([later?.completed, later?.completedAt]).toEqual([
    [true, true, true, false, false],
    [1, 2, NOW],
  ]);
  // Progress towards the third level falls from 12 hours to 0, so the award is still returned, but
  // its two levels stay.
  expect(after({ hours: 0 }, old)[TITAN]?.completed).toEqual(old[TITAN].completed);
});

test("the end of a level counts at once for anyone who seeks new horizons", () => {
  // Section 7 closes HSK 5. The award for that is evaluated earlier in the same run, so the one
  // that counts finished levels already finds it.
  const { [HUNTER]: hunter } = after({ sections: section("5_7", 4, 0) });
  expect(hunter?.completed).toEqual([true, false, false, false]);
});

test("a section is finished in whichever week that was", () => {
  // Section 1 was finished in week 5, and the [0, 6] of week 12 doesn't undo that. Section 2 still
  // has 4 missing, and its unreadable entry is passed over.
  const weeks = { "2027_5": { hsk1: { 1: [5, 0], 2: [1, 4] } }, "2027_12": { hsk1: { 1: [0, 6], 2: "?" } } };
  const statistics = userStatistics.fromCloud({ learning_path_progress: weeks }, () => {});
  const found = after({ sections: sectionsOfPath(statistics) });
  expect([reachedLevel(found[GREAT_WALL]!), reachedLevel(found[FORBIDDEN_CITY]!)]).toEqual([0, -1]);
  // What hasn't changed is not written again.
  const stored = Object.entries(found).map(([id, progress]) => {
    return [id, awardProgress.fromCloud(awardProgress.toCloud(progress), () => {})] as const;
  });
  expect(after({ sections: sectionsOfPath(statistics) }, Object.fromEntries(stored))).toEqual({});
});

const reached = (completed: boolean[], completedAt: number[] = []): AwardProgress => ({
  completed,
  completedAt,
  progress: [],
  status: [],
  lastUpdated: 0,
});

test("of the learning path only what lies ahead is offered", () => {
  expect(mergeProgress({})).toEqual({ withProgress: [], notStarted: AWARDS });
  const begun = mergeProgress({ 30: reached([false]) });
  expect(begun.withProgress.map(({ id }) => id)).toEqual(["30"]);
  // Award 35 has the latest date, 7, so the unfinished 30 before it is dropped while 36 stays. It
  // is also the first one finished, which keeps 34 from being offered. The unknown id is ignored,
  // as the lists are built from the catalogue.
  const lists = mergeProgress({
    30: reached([false]),
    35: reached([true], [7]),
    36: reached([false]),
    nobody: reached([]),
  });
  const ids = lists.notStarted.map(({ id }) => id);
  expect(lists.withProgress.map(({ id }) => id)).toEqual(["35", "36"]);
  expect(ids).not.toContain("34");
  expect(ids).toContain("37");
});

test("the way to the next level begins at the last one", () => {
  const champion = AWARDS.at(-1)!;
  const progress = Array.from({ length: 3 }, () => ({ missing: 58, studied: 42 }));
  // The progress must come after the spread, which brings an empty list of its own.
  const award = { ...champion, ...reached([true, true, false]), progress };
  expect([reachedLevel(award), nextLevelProgress(award).studied]).toEqual([1, 42]);
  // The reached level asks for 30 days and the next for 100, so 42 days are 12 of the 70 between
  // them.
  expect(nextLevelFraction(award)).toBeCloseTo(12 / 70);
  expect(nextLevelProgress(champion)).toEqual({ missing: 10, studied: 0 });
  expect([nextLevelFraction(champion), levelValue(champion, 10)]).toEqual([0, 0]);
  expect(fillAwardTemplate("{req_value}: {topics_read}", 3, ["business", "food", "travel"])).toBe(
    "3: 'business', 'food', and 'travel'",
  );
  // The number goes in before the plural is mended, so "1 hours" can lose its s.
  expect(fillAwardTemplate("Study for {req_value} hours", 1, [])).toBe("Study for 1 hour");
});

test("older progress reads, and a spoiled date or count costs only itself", () => {
  const stored = {
    status: [2, "?"],
    progress: [[3, 7], { missing: 1, studied: 2 }, "?"],
    completed: [true, "?", true],
    completed_at: ["2027-01-31T00:00:00Z", "soon", 8],
    last_updated: 9,
  };
  const read = awardProgress.fromCloud(stored, () => {});
  // Unreadable entries become null instead of vanishing, so the others keep their index. The older
  // pair [3, 7] holds what is missing first.
  expect(read).toEqual({
    status: [2, null],
    progress: [{ missing: 3, studied: 7 }, { missing: 1, studied: 2 }, null],
    completed: [true, null, true],
    completedAt: [Date.parse("2027-01-31"), null, 8],
    lastUpdated: 9,
  });
  expect(awardProgress.fromPhone(awardProgress.toPhone(read), () => {})).toEqual(read);
});
