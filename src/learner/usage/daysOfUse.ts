import { autorun } from "mobx";
import { startOf, PROGRESS_REPORTS } from "../../rules/study/progressReports.ts";
import { userStatistics } from "../../rules/study/statistics.ts";
import type { Learner } from "../learner.ts";
import { statisticsState } from "../progress/statisticsState.ts";
import type { LearnerStore } from "../surroundings.ts";
import { usageClock } from "./usageClock.ts";

/** The cloud keeps each day on which somebody used the app. */
class DaysOfUse implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #stop: () => void;

  constructor(learner: Learner) {
    this.#learner = learner;
    // The next day may begin while the app is open.
    this.#stop = autorun(() => this.#look());
  }

  #look() {
    const { clock, cloud, uid } = this.#learner;
    const { value } = this.#learner.use(statisticsState);
    const { today } = clock;
    const isHere = this.#learner.use(usageClock).lastDay === today;
    if (!value || !isHere) return;
    const { daysUsed = [] } = value;
    if (daysUsed.includes(today)) return;
    const path = userStatistics.at(uid);
    cloud.write({ do: "merge", path, changes: [userStatistics.change("daysUsed", "union", [today])] });
    for (const { kind, span, earnedBy } of PROGRESS_REPORTS) {
      const used = daysUsed.filter((day) => startOf(span, day) === startOf(span, today)).length + 1;
      // Two phones in a tunnel may both miss the very day; asking again brings no second report.
      if (used >= earnedBy) cloud.act("announceMoment", kind);
    }
  }

  close() {
    this.#stop();
  }
}

export const daysOfUse = (learner: Learner) => new DaysOfUse(learner);
