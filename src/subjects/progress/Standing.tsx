import { observer } from "mobx-react-lite";
import { LeaderboardStandingBadge } from "../../controls/index.ts";
import { FollowedRecord } from "../../learner/followedRecord.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { statisticsState } from "../../learner/progress/statisticsState.ts";
import { STATS_REGIONS } from "../../rules/records/codes.ts";
import { bestStanding, regionsOf, regionStandings, standingFigures } from "../../rules/study/standings.ts";
import { usageSummary } from "../../rules/study/statistics.ts";
import { ownProfile } from "../accounts/index.ts";

const usage = ({ uid, surroundings }: Learner) =>
  new FollowedRecord(surroundings, usageSummary.at(uid), usageSummary);

const inRegion = new Map(
  STATS_REGIONS.map((region) => [
    region,
    ({ surroundings }: Learner) =>
      new FollowedRecord(surroundings, regionStandings.at(region), regionStandings),
  ]),
);

/** Tells learners in the better part of their region where they stand. The others see nothing. */
export const Standing = observer(function Standing({ of }: { of: Parameters<typeof bestStanding>[0] }) {
  const learner = useLearner();
  const summary = learner.use(usage).value;
  const statistics = learner.use(statisticsState).value;
  const profile = learner.use(ownProfile).value;
  const { streak } = learner.days;
  if (!summary || !statistics || !profile || streak === undefined) return null;
  const { awardsProgress } = profile;
  const figures = standingFigures({ usage: summary, statistics, awardsProgress, streak });
  const tables = regionsOf(summary).flatMap((region) => {
    const standings = learner.use(inRegion.get(region)!).value;
    return standings ? [[region, standings] as const] : [];
  });
  const standing = bestStanding(of, figures, learner.settings.hskLevel, tables);
  return standing ? <LeaderboardStandingBadge {...standing} /> : null;
});
