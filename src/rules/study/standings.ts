/** How a learner stands among the others: in the world, and in the region where they are. */

import type { AwardProgress } from "../people/profiles.ts";
import { STATS_REGIONS, type StatsRegion } from "../records/codes.ts";
import { list, mapOf, type Of, whole } from "../records/kinds.ts";
import { field, recordAt } from "../records/record.ts";
import { finalSection, HSK_LEVELS } from "../words/hskLevels.ts";
import { sectionsOfPath, sumCounts, sumWords, type UsageSummary, type UserStatistics } from "./statistics.ts";

/** By percentile, as text: the lowest figure that reaches it. */
const percentiles = mapOf(whole);
/** The figures of the hundred best, best first. */
const top100 = list(whole);

/**
 * What the server computes of a region's learners. The keys of levels are "hsk1" to "hsk7".
 * Whoever reads or writes a field here puts its name together from one of `FIGURES` and "Percentiles" or "Top100".
 */
export const regionStandings = recordAt("stats/{region}", "RegionStandings", {
  streakPercentiles: field("streak_pth", percentiles, {}),
  streakTop100: field("streak_top_100", top100, []),
  wordsStudiedPercentiles: field("words_studied_pth", percentiles, {}),
  wordsStudiedTop100: field("words_studied_top_100", top100, []),
  exercisesCompletedPercentiles: field("exercises_completed_pth", percentiles, {}),
  exercisesCompletedTop100: field("exercises_completed_top_100", top100, []),
  articlesCompletedPercentiles: field("articles_completed_pth", percentiles, {}),
  articlesCompletedTop100: field("articles_completed_top_100", top100, []),
  articlesCompletedLevelsPercentiles: field("articles_completed_levels_pth", mapOf(percentiles), {}),
  articlesCompletedLevelsTop100: field("articles_completed_levels_top_100", mapOf(top100), {}),
  learningPathPercentiles: field("learning_path_pth", percentiles, {}),
  learningPathTop100: field("learning_path_top_100", top100, []),
  timeSpentPercentiles: field("time_spent_pth", percentiles, {}),
  timeSpentTop100: field("time_spent_top_100", top100, []),
  unlockedAwardsPercentiles: field("unlocked_awards_pth", percentiles, {}),
  unlockedAwardsTop100: field("unlocked_awards_top_100", top100, []),
});
interface RegionStandings extends Of<typeof regionStandings> {}

/** What everybody has one figure of. */
export const FIGURES = [
  "streak",
  "wordsStudied",
  "exercisesCompleted",
  "articlesCompleted",
  "learningPath",
  "timeSpent",
  "unlockedAwards",
] as const;
type Figure = (typeof FIGURES)[number];

export interface StandingFigures extends Readonly<Record<Figure, number>> {
  readonly articlesCompletedLevels: Readonly<Record<string, number>>;
}

interface Studies {
  readonly statistics: UserStatistics;
  readonly usage: UsageSummary;
  readonly awardsProgress: Readonly<Record<string, AwardProgress>>;
  readonly streak: number;
}

export const standingFigures = ({ statistics, usage, awardsProgress, streak }: Studies): StandingFigures => ({
  streak,
  wordsStudied: sumWords(statistics.wordsStudied),
  exercisesCompleted: sumCounts(statistics.exerciseSessionsCompleted),
  articlesCompleted: sumCounts(statistics.articlesCompleted),
  articlesCompletedLevels: statistics.articlesCompleted ?? {},
  learningPath: placeOnPath(statistics),
  timeSpent: sumCounts(usage.usage),
  unlockedAwards: unlockedAwards(awardsProgress),
});

/** Each level of an award counts. */
export const unlockedAwards = (awardsProgress: Readonly<Record<string, AwardProgress>>) =>
  Object.values(awardsProgress)
    .flatMap(({ completed }) => completed)
    .filter((done) => done === true).length;

const PATH = HSK_LEVELS.flatMap((level) =>
  Array.from({ length: finalSection(level) }, (_, before) => `${level}_${before + 1}`),
);

/** The furthest section of all levels in which something was completed, from 1 to 44; 0 for none. */
function placeOnPath(statistics: UserStatistics): number {
  const begunSections = [...sectionsOfPath(statistics)].filter(([, { studied }]) => studied > 0);
  return Math.max(0, ...begunSections.map(([section]) => PATH.indexOf(section) + 1));
}

const regionNamed = (name: string | undefined) =>
  STATS_REGIONS.find((region) => region === name?.toLowerCase());

/** The regions that somebody belongs to: the world, that of the time zone, and the country. */
export function regionsOf({ timezone, country }: UsageSummary): readonly StatsRegion[] {
  const regions = ["global" as const, regionNamed(timezone?.split("/")[0]), regionNamed(country)];
  return regions.filter((region) => region !== undefined);
}

export interface LeaderboardStanding {
  readonly region: StatsRegion;
  /** Place in the region, for the hundred best. */
  readonly rank?: number;
  /** The share of learners that the person is among: 3 for the top 3 %. */
  readonly topPercent: number;
}

/** From here on somebody belongs to the better part, which is worth telling. */
const WORTH_TELLING = 60;

/** The first of the regions in which a figure belongs to the better part. */
export function bestStanding(
  ranked: Figure | "articlesCompletedLevels",
  figures: StandingFigures,
  hskLevel: number,
  regions: readonly (readonly [StatsRegion, RegionStandings])[],
): LeaderboardStanding | undefined {
  const level = `hsk${hskLevel}`;
  const isByLevel = ranked === "articlesCompletedLevels";
  const figure = isByLevel ? figures[ranked][level] : figures[ranked];
  if (figure === undefined) return undefined;
  for (const [region, standings] of regions) {
    const [thresholds = {}, best = []] = isByLevel
      ? [standings[`${ranked}Percentiles`][level], standings[`${ranked}Top100`][level]]
      : [standings[`${ranked}Percentiles`], standings[`${ranked}Top100`]];
    const percentile = percentileFor(thresholds, figure);
    if (percentile < WORTH_TELLING) continue;
    const rank = best.findIndex((other) => other <= figure) + 1;
    return { region, topPercent: 100 - percentile, ...(rank > 0 && { rank }) };
  }
  return undefined;
}

const percentileFor = (thresholds: Readonly<Record<string, number>>, figure: number) =>
  Math.max(
    0,
    ...Object.entries(thresholds)
      .filter(([, threshold]) => threshold <= figure)
      .map(([percentile]) => Number(percentile)),
  );
