import { lastSegment } from "../../cloud/documents.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { STATS_REGIONS, type StatsRegion } from "../../rules/records/codes.ts";
import {
  FIGURES,
  regionsOf,
  regionStandings,
  standingFigures,
  type StandingFigures,
} from "../../rules/study/standings.ts";
import { type UsageSummary, usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { streakOn } from "../../rules/study/streak.ts";
import { DAY, SECOND } from "../../rules/time.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import type { Documents } from "../documents/index.ts";
import { eachAlone, takingPauses } from "../limits/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";

/** Among fewer learners a place says little, and may tell who it is. */
const FEWEST = 20;
/** With one of these: the list of all learners at once would hold up the others. */
const IDS_BEGIN = Array.from("-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz");

/** When a learner's account was made, if its address is confirmed: anybody can make a hundred others. */
type ConfirmedSince = (uid: string) => number | undefined;

/** Once a day tells how the figures of all learners are spread, in the world and in each region. */
export async function renewStandings(
  documents: Documents,
  confirmedSince: ConfirmedSince,
  closing: AbortSignal,
) {
  // The clock may have been years ahead the last time.
  if (Math.abs(documents.now - Number(documents.remembered("standings") ?? 0)) < DAY) return;
  void documents.remember("standings", documents.now);
  await computeStandings(documents, confirmedSince, closing);
}

/** Until the server stops. */
function* pathsOfLearners(documents: Documents, closing?: AbortSignal) {
  for (const beginning of IDS_BEGIN) {
    for (const path of documents.pathsFrom(usageSummary.at(beginning))) {
      if (closing?.aborted) return;
      yield path;
    }
  }
}

export async function computeStandings(
  documents: Documents,
  confirmedSince: ConfirmedSince,
  closing?: AbortSignal,
) {
  const learners = new Map<StatsRegion, StandingFigures[]>(STATS_REGIONS.map((region) => [region, []]));
  try {
    await eachAlone(pathsOfLearners(documents, closing), (path) => {
      const uid = lastSegment(path);
      const since = confirmedSince(uid);
      if (since === undefined) return;
      const usage = usageSummary.fromCloud(documents.readFields(path, usageSummary.cloudNames));
      const figures = standingFiguresOf(documents, uid, usage, documents.now - since);
      if (figures && figures.wordsStudied > 0)
        for (const region of regionsOf(usage)) learners.get(region)!.push(figures);
    });
  } finally {
    await tellStandings(documents, learners, closing);
  }
}

async function tellStandings(
  documents: Documents,
  learners: ReadonlyMap<StatsRegion, readonly StandingFigures[]>,
  closing?: AbortSignal,
) {
  const pause = takingPauses();
  for (const [region, figures] of learners) {
    const path = regionStandings.at(region);
    const standings = figures.length < FEWEST ? null : await standingsOf(figures, pause);
    if (closing?.aborted) return;
    if (standings) await documents.put({ do: "set", path, data: regionStandings.toCloud(standings) });
    else if (documents.read(path)) await documents.put({ do: "delete", path });
  }
}

/** In less time nobody can go through one. */
const SHORTEST_SESSION = 5 * SECOND;

/** Undefined for somebody who tells of more than was possible in the time since the account was made. */
function standingFiguresOf(
  documents: Documents,
  uid: string,
  usage: UsageSummary,
  passed: number,
): StandingFigures | undefined {
  const statistics = userStatistics.fromCloud(
    documents.readFields(userStatistics.at(uid), userStatistics.cloudNames),
  );
  const { awardsProgress } = userProfile.fromCloud(
    documents.readFields(userProfile.at(uid), [userProfile.nameOf("awardsProgress")]),
  );
  const { today, counts } = studyDaysOf(documents, uid);
  const { streak } = streakOn(today, counts);
  const figures = standingFigures({ statistics, usage, awardsProgress, streak });
  const isPossible =
    // An hour over midnight lies in two days, and whoever flies meets one more.
    Object.keys(counts).length <= passed / DAY + 3 &&
    figures.timeSpent * SECOND <= passed &&
    figures.exercisesCompleted * SHORTEST_SESSION <= passed;
  return isPossible ? figures : undefined;
}

async function standingsOf(learners: readonly StandingFigures[], pause: () => Promise<void>) {
  const tables: Record<string, unknown> = {};
  for (const figure of FIGURES) {
    const { percentiles, top100 } = tableOf(learners.map((learner) => learner[figure]));
    tables[`${figure}Percentiles`] = percentiles;
    tables[`${figure}Top100`] = top100;
    await pause();
  }
  const percentilesOfLevels: Record<string, Readonly<Record<string, number>>> = {};
  const top100OfLevels: Record<string, readonly number[]> = {};
  for (const level of HSK_LEVELS.map((number) => `hsk${number}`)) {
    const completed = learners.flatMap(({ articlesCompletedLevels }) => articlesCompletedLevels[level] ?? []);
    if (completed.length < FEWEST) continue;
    const { percentiles, top100 } = tableOf(completed);
    percentilesOfLevels[level] = percentiles;
    top100OfLevels[level] = top100;
    await pause();
  }
  return {
    ...regionStandings.fromCloud(null),
    ...tables,
    articlesCompletedLevelsPercentiles: percentilesOfLevels,
    articlesCompletedLevelsTop100: top100OfLevels,
  };
}

/** A figure reaches a percentile when so many learners have less: if most have none, none is no achievement. */
function tableOf(figures: readonly number[]) {
  const sorted = Float64Array.from(figures).sort();
  const percentiles: Record<string, number> = {};
  let next = 1;
  sorted.forEach((figure, before) => {
    if (figure === sorted[before - 1]) return;
    for (; next < 100 && before >= (next * sorted.length) / 100; next++) percentiles[next] = figure;
  });
  return { percentiles, top100: Array.from(sorted.slice(-100)).toReversed() };
}
