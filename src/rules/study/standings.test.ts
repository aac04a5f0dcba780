/*
 * Checks where a learner stands among others: their statistics become figures, which are compared
 * with tables of each region. The regions are tried in the order given, so the order that the last
 * test expects, from the widest to the narrowest, decides which standing is shown.
 */
import { expect, test } from "vitest";
import { bestStanding, regionsOf, regionStandings, standingFigures } from "./standings.ts";
import { usageSummary, userStatistics } from "./statistics.ts";

const ignore = () => {};
const aRegion = (streak_pth: Record<string, number>, streak_top_100: number[] = []) =>
  regionStandings.fromCloud({ streak_pth, streak_top_100 }, ignore);
const usage = usageSummary.fromCloud({}, ignore);
const nobody = {
  statistics: userStatistics.fromCloud({}, ignore),
  usage,
  awardsProgress: {},
  streak: 0,
};

test("somebody stands in the first region in which they belong to the better part", () => {
  // A table maps a percentile to the figure it takes, so 20 at 75 means the top 25 percent. A
  // streak of 12 is only in the top 50 globally, which isn't enough, so Europe's 10 at 60 gives
  // the top 40. A streak of 400 lies between 500 and 320 in the global list, hence rank 2.
  const standing = (streak: number) =>
    bestStanding("streak", standingFigures({ ...nobody, streak }), 0, [
      ["global", aRegion({ 50: 7, 75: 20, 90: 30 }, [500, 320, 300])],
      ["europe", aRegion({ 40: 3, 60: 10 })],
      ["spain", aRegion({ 99: 1 })],
    ]);
  expect(standing(25)).toEqual({ region: "global", topPercent: 25 });
  expect(standing(400)).toEqual({ region: "global", topPercent: 10, rank: 2 });
  expect(standing(12)).toEqual({ region: "europe", topPercent: 40 });
  expect(standing(5)).toEqual({ region: "spain", topPercent: 1 });
  expect(standing(0)).toBeUndefined();
});

test("lessons of a level are compared with those of the same level", () => {
  const figures = standingFigures({ ...nobody, statistics: { articlesCompleted: { hsk2: 9 } } });
  const table = { articles_completed_levels_pth: { hsk2: { 80: 9 } } };
  const regions = [["global", regionStandings.fromCloud(table, ignore)]] as const;
  expect(bestStanding("articlesCompletedLevels", figures, 2, regions)?.topPercent).toBe(20);
  // There is neither a figure nor a table for HSK 3, so no standing comes out.
  expect(bestStanding("articlesCompletedLevels", figures, 3, regions)).toBeUndefined();
});

test("the place on the path is the furthest section in which something was completed", () => {
  // Section 3 of HSK 2 is further on, but its [0, 6] has nothing completed. Section 1 of HSK 2
  // counts, as the fifth place along the whole path.
  const weeks = { "2027_5": { hsk2: { 1: [5, 0], 3: [0, 6] } }, "2027_4": { hsk1: { 4: [2, 2] } } };
  const statistics = userStatistics.fromCloud({ learning_path_progress: weeks }, ignore);
  expect(standingFigures({ ...nobody, statistics }).learningPath).toBe(5);
});

test.each([
  ["Europe/Copenhagen", "Denmark", ["global", "europe", "denmark"]],
  ["America/Sao_Paulo", "Brazil", ["global", "america"]],
  ["Etc/UTC", undefined, ["global"]],
])("%s in %s lies in %j", (timezone, country, regions) => {
  expect(regionsOf({ ...usage, timezone, ...(country && { country }) })).toEqual(regions);
});
