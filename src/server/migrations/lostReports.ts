import type { Day } from "../../rules/calendar.ts";
import { endOf, PROGRESS_REPORTS } from "../../rules/study/progressReports.ts";
import { userStatistics } from "../../rules/study/statistics.ts";
import { planReport } from "../notices/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import type { Reaction } from "../reactions/reactions.ts";

const FIRST_LOST: Day = "2027-01-02";

/**
 * Servers of 2 January 2027 lost all plans of reports. Whoever has earned some since then gets those of the week and the
 * month that are going on, and of the last ones that are over.
 */
export const lostReports: Reaction = {
  name: "lost-reports",
  follows: [userStatistics],
  concerns: () => false,
  async react(documents, { uid = "" }) {
    const { daysUsed = [] } = userStatistics.in(documents, uid);
    const { today } = studyDaysOf(documents, uid);
    for (const { kind, span, earnedBy } of PROGRESS_REPORTS) {
      const ends = daysUsed.map((day) => endOf(span, day)).toSorted();
      const earned = ends.filter((end, index) => end >= FIRST_LOST && ends[index - earnedBy + 1] === end);
      const due = [earned.findLast((end) => end <= today), earned.find((end) => end > today)];
      for (const end of due) if (end) await planReport(documents, uid, kind, end);
    }
  },
};
