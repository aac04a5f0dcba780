import { addDays, dayOf } from "../../rules/calendar.ts";
import { wordsOfMonth } from "../../rules/study/months.ts";
import type { CloudFunction } from "../functionContext.ts";
import { mustTeach } from "../people/classMembers.ts";
import { studiedByDay } from "../people/studied.ts";

/** The last week began at most so many days ago, and where the student is, tomorrow may have come. */
const [FIRST, LAST] = [-14, 1];

export const daysOfStudent: CloudFunction<"daysOfStudent"> = ({ studentId }, context) => {
  mustTeach(studentId, context);
  const today = dayOf(context.now(), "UTC");
  const days = Array.from({ length: LAST - FIRST + 1 }, (_, n) => addDays(today, FIRST + n));
  // Of the months only these days: the others may be long, and the teacher would pay for them.
  const wordsIn = (named: "studied" | "leveled") => {
    const studied = studiedByDay(context.documents, studentId, { of: wordsOfMonth, named, days });
    return Object.fromEntries(days.flatMap((day) => (studied[day] ? [[day, studied[day]]] : [])));
  };
  return { wordsStudiedProgress: wordsIn("studied"), wordsLeveledProgress: wordsIn("leveled") };
};
