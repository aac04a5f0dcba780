import { autorun, when } from "mobx";
import { type Day, weekKey } from "../../content/calendar.ts";
import { userStatistics } from "../../content/statistics.ts";
import type { Learner } from "../learner.ts";
import { statisticsState } from "../progress/statisticsState.ts";
import type { LearnerStore } from "../surroundings.ts";
import { usageClock } from "./usageClock.ts";

/** So many days of use in a week or a month earn a report by mail. */
const REPORTS = [
  { kind: "progress_report_week", earnedBy: 3, spanOf: weekKey },
  { kind: "progress_report_month", earnedBy: 10, spanOf: (day: Day) => day.slice(0, 7) },
];

/** The cloud keeps each day on which the app was in front of somebody. */
class DaysOfUse implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #stop: () => void;

  constructor(learner: Learner) {
    this.#learner = learner;
    // The next day may begin while the app is open.
    this.#stop = autorun(this.look);
  }

  look = () => {
    const { clock, cloud, uid, surroundings } = this.#learner;
    const { knowledge, value } = this.#learner.use(statisticsState);
    const { daysUsed = [] } = value;
    const { today } = clock;
    const isInFront = this.#learner.use(usageClock).running !== undefined;
    if (knowledge !== "known" || daysUsed.includes(today) || !isInFront) return;
    const path = `users/${uid}/private/data_summary`;
    cloud.write({ do: "merge", path, changes: [userStatistics.change("daysUsed", "union", [today])] });
    for (const { kind, earnedBy, spanOf } of REPORTS) {
      const used = daysUsed.filter((day) => spanOf(day) === spanOf(today)).length + 1;
      if (used !== earnedBy) continue;
      // Somebody may study in a tunnel on that day.
      when(() => cloud.online)
        .then(() => cloud.call("announceMoment", kind))
        .catch((error: unknown) => surroundings.reportError("v72v9s", error));
    }
  };

  close() {
    this.#stop();
  }
}

export const daysOfUse = (learner: Learner) => new DaysOfUse(learner);
