import { evaluateAwards } from "../../rules/study/awards.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { sectionsOfPath, sumCounts, usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { longestStreak, streakOn } from "../../rules/study/studyDays.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import type { Reaction } from "./reactions.ts";

/**
 * Awards follow from what the cloud knows of somebody's study. So it doesn't matter which phone earned them, when it
 * found a connection, or whether the app was closed meanwhile.
 */
export const awards: Reaction = {
  name: "awards",
  follows: ["users/{uid}/private/data_summary", "users/{uid}/private/progress", "athena/{uid}"],
  async react(documents, { uid = "" }) {
    const path = `users/${uid}`;
    const statistics = userStatistics.fromCloud(documents.read(`${path}/private/data_summary`));
    const { today, counts } = studyDaysOf(documents, uid);
    const { usage } = usageSummary.fromCloud(documents.read(`athena/${uid}`));
    const { awardsProgress } = userProfile.fromCloud(documents.read(path));
    const figures = {
      articlesCountByCategory: statistics.articlesCountByCategory ?? {},
      hours: Math.floor(sumCounts(usage) / 3600),
      streak: streakOn(today, counts).streak,
      longestStreak: longestStreak(counts),
      sections: sectionsOfPath(statistics),
    };
    const changed = Object.entries(evaluateAwards(awardsProgress, figures, documents.now));
    if (changed.length === 0) return;
    await documents.put({
      do: "merge",
      path,
      changes: changed.map(([id, progress]) => userProfile.change(["awardsProgress", id], "set", progress)),
    });
  },
};
