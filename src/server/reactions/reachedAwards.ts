/*
 * Collects a person's figures from several documents, has evaluateAwards compare them with the
 * progress in the profile, and stores only the awards that changed. The figures are computed again
 * in full at each run, so a run that is repeated or comes late does no harm to the result.
 */
import { userProfile } from "../../rules/people/profiles.ts";
import { evaluateAwards } from "../../rules/study/awards.ts";
import { dayProgress } from "../../rules/study/dayProgress.ts";
import { sectionsOfPath, sumCounts, usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { longestStreak, streakOn } from "../../rules/study/streak.ts";
import { COURSE_IDS, textProgress } from "../../rules/texts/textProgress.ts";
import { takingPauses } from "../limits/index.ts";
import { studyDaysOf } from "../people/daysOfPerson.ts";
import { placeOfProfile } from "../people/profileOfAccount.ts";
import type { Reaction } from "./reactions.ts";

/**
 * Awards follow from what the cloud knows of somebody's study. So it doesn't matter which phone earned them, when it
 * found a connection, or whether the app was closed meanwhile.
 */
export const reachedAwards: Reaction = {
  name: "awards",
  follows: [userStatistics, dayProgress, usageSummary],
  person: (_, { uid }) => uid,
  async react(documents, { uid = "" }) {
    // After ten years each of them takes some milliseconds.
    const pause = takingPauses();
    const statistics = userStatistics.in(documents, uid);
    const { today, counts } = studyDaysOf(documents, uid);
    await pause();
    // The usage is in seconds, and only full hours count: 3600 gives 1, and so does 7199.
    const hours = Math.floor(sumCounts(usageSummary.in(documents, uid).usage) / 3600);
    await pause();
    // Looked up after the last pause. From here to the put nothing is awaited, so the place and
    // the awards read from it are still current when the changes go there.
    const path = placeOfProfile(documents, uid);
    const { awardsProgress } = userProfile.fromCloud(documents.read(path));
    const figures = {
      articlesCountByCategory: statistics.articlesCountByCategory ?? {},
      courses: COURSE_IDS.filter((id) => textProgress.in(documents, uid, id)?.completion === 1).length,
      hours,
      streak: streakOn(today, counts).streak,
      longestStreak: longestStreak(counts),
      sections: sectionsOfPath(statistics),
    };
    const changed = Object.entries(evaluateAwards(awardsProgress, figures, documents.now));
    // Without this each change of a followed document would also write to the profile.
    if (changed.length === 0) return;
    await documents.put({
      do: "merge",
      path,
      changes: changed.map(([id, progress]) => userProfile.change(["awardsProgress", id], "set", progress)),
    });
  },
};
