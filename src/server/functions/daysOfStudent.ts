import { addDays, dayOf } from "../../content/calendar.ts";
import { isData, list, tellLog, text } from "../../content/kinds.ts";
import { mustTeach } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The last week began at most this many days ago, and where the student is, tomorrow may have come. */
const DAYS = [-14, 1];

const mapIn = (data: unknown, field: string) => {
  const map = isData(data) ? data[field] : undefined;
  return isData(map) ? map : {};
};

/** From the months that the learner's phone keeps: "hsk2", then "studied" or "leveled", then the day, "31". */
export const daysOfStudent: CloudFunction<"daysOfStudent"> = ({ studentId }, context) => {
  mustTeach(studentId, context);
  const today = dayOf(context.now(), "UTC");
  const months = new Set(DAYS.map((days) => addDays(today, days).slice(0, 7)));
  const wordsIn = (kind: "studied" | "leveled") => {
    const words: Record<string, string[]> = {};
    for (const month of months) {
      const path = `users/${studentId}/cn_user_progress_words/${month.replace("-", "_")}`;
      const counted = context.documents.read(path) ?? {};
      for (const level of Object.keys(counted)) {
        for (const [date, stored] of Object.entries(mapIn(counted[level], kind))) {
          const more = list(text).read(stored, "cloud", tellLog) ?? [];
          (words[`${month}-${date}`] ??= []).push(...more);
        }
      }
    }
    return words;
  };
  return { wordsStudiedProgress: wordsIn("studied"), wordsLeveledProgress: wordsIn("leveled") };
};
