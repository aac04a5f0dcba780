import { addDays, dayOf } from "../../rules/calendar.ts";
import { wordsOfMonth } from "../../rules/study/months.ts";
import type { CloudFunction } from "../functionContext.ts";
import { mustTeach } from "../people/classMembers.ts";
import { studiedByDay } from "../people/studied.ts";

/** The last week began at most this many days ago, and where the student is, tomorrow may have come. */
const DAYS = [-14, 1];

export const daysOfStudent: CloudFunction<"daysOfStudent"> = ({ studentId }, context) => {
  mustTeach(studentId, context);
  const today = dayOf(context.now(), "UTC");
  const days = DAYS.map((distance) => addDays(today, distance));
  const wordsIn = (named: "studied" | "leveled") =>
    studiedByDay(context.documents, studentId, { of: wordsOfMonth, named, days });
  return { wordsStudiedProgress: wordsIn("studied"), wordsLeveledProgress: wordsIn("leveled") };
};
