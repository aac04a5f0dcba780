import { dayOf } from "../../rules/calendar.ts";
import { dayProgress, countsOf } from "../../rules/study/dayProgress.ts";
import { usageSummary } from "../../rules/study/statistics.ts";
import { streakOn } from "../../rules/study/streak.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";

/** Where somebody lives, as the app last told. */
export const timeZoneOf = (documents: ReadOnlyDocuments, uid: string) =>
  usageSummary.fromCloud(documents.readFields(usageSummary.at(uid), ["timezone"])).timezone ?? "UTC";

/** What a learner did each day, and which day it is now where they live. */
export function studyDaysOf(documents: ReadOnlyDocuments, uid: string) {
  const timeZone = timeZoneOf(documents, uid);
  return {
    counts: countsOf(dayProgress.in(documents, uid)),
    timeZone,
    today: dayOf(documents.now, timeZone),
  };
}

/** Worked out whenever it is told: a streak ends with time, and nobody writes that down. */
export function streakOf(documents: ReadOnlyDocuments, uid: string): number {
  const { today, counts } = studyDaysOf(documents, uid);
  return streakOn(today, counts).streak;
}
