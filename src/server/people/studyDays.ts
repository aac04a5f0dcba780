import { dayOf } from "../../content/calendar.ts";
import { dayProgress } from "../../content/dayProgress.ts";
import { usageSummary } from "../../content/statistics.ts";
import { streakOn } from "../../content/studyDays.ts";
import type { Documents } from "../documents/index.ts";

/** What a learner did each day, and which day it is now where they live. */
export function studyDaysOf(documents: Pick<Documents, "read" | "readFields" | "now">, uid: string) {
  const { counts } = dayProgress.fromCloud(documents.read(`users/${uid}/private/progress`));
  // The zone was checked when the app told it.
  const { timezone = "UTC" } = usageSummary.fromCloud(documents.readFields(`athena/${uid}`, ["timezone"]));
  return { counts, timeZone: timezone, today: dayOf(documents.now, timezone) };
}

/** Worked out whenever it is told: a streak ends with time, and nobody writes that down. */
export function streakOf(documents: Pick<Documents, "read" | "readFields" | "now">, uid: string): number {
  const { today, counts } = studyDaysOf(documents, uid);
  return streakOn(today, counts).streak;
}
