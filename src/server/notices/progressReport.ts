import { addDays, startOfMonth, startOfWeek, type Day } from "../../rules/calendar.ts";
import { dayProgress, countsOf } from "../../rules/study/dayProgress.ts";
import { textsOfMonth, wordsOfMonth } from "../../rules/study/months.ts";
import { DAILY_GOAL } from "../../rules/study/streak.ts";
import type { Documents } from "../documents/index.ts";
import { studiedByDay } from "../people/studied.ts";
import type { Notice } from "./notices.ts";

export type Span = "week" | "month";

/** The first day after the week or month in which a day lies. */
export const endOf = (span: Span, day: Day): Day =>
  span === "week" ? addDays(startOfWeek(day), 7) : startOfMonth(addDays(startOfMonth(day), 31));

/** What a learner did in the week or month before `end`. Null: there is nothing to tell. */
export function progressReport(
  documents: Pick<Documents, "read">,
  uid: string,
  span: Span,
  end: Day,
): Notice | null {
  const last = addDays(end, -1);
  const first = span === "week" ? startOfWeek(last) : startOfMonth(last);
  const isWithin = (day: Day) => day >= first && day <= last;
  const studied = (of: typeof wordsOfMonth | typeof textsOfMonth, named: string) => {
    const byDay = studiedByDay(documents, uid, { of, named, days: [first, last] });
    const days = Object.keys(byDay).filter(isWithin);
    return new Set(days.flatMap((day) => byDay[day]!)).size;
  };
  const counts = countsOf(dayProgress.in(documents, uid));
  const goalsMet = Object.keys(counts).filter(
    (day) => isWithin(day) && counts[day]!.studied >= DAILY_GOAL,
  ).length;
  const figures = [
    ["Words studied", studied(wordsOfMonth, "studied")],
    ["New among them", studied(wordsOfMonth, "new")],
    ["Lessons and articles completed", studied(textsOfMonth, "completed")],
    [`Days with ${DAILY_GOAL} words or more`, goalsMet],
  ] as const;
  const lines = figures.flatMap(([name, figure]) => (figure > 0 ? [`${name}: ${figure}`] : []));
  if (lines.length === 0) return null;
  return {
    title: `Your ${span} with Vexilo`,
    body: lines.join("\n\n"),
    address: "/user/statistics",
    campaign: { name: "report", key: span },
  };
}
