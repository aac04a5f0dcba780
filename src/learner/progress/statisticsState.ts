import { computed, makeObservable } from "mobx";
import { sumCounts, userStatistics, type UserStatistics } from "../../rules/study/statistics.ts";
import { FollowedRecord } from "../followedRecord.ts";
import type { Known } from "../knowledge.ts";
import type { Learner } from "../learner.ts";
import type { Surroundings } from "../surroundings.ts";

/** What the cloud sums up of a learner's study, for statistics and awards: `learner.use(statisticsState)`. */
class StatisticsState extends FollowedRecord<UserStatistics> {
  constructor(surroundings: Surroundings) {
    super(surroundings, userStatistics.at(surroundings.uid), userStatistics);
    makeObservable(this, { totalExerciseSessions: computed });
  }

  get totalExerciseSessions(): Known<number> {
    return this.value && sumCounts(this.value.exerciseSessionsCompleted);
  }
}

export const statisticsState = ({ surroundings }: Learner) => new StatisticsState(surroundings);
