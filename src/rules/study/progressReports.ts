import { addDays, type Day, startOfMonth, startOfWeek } from "../calendar.ts";

/** What a report can tell of. So many days after its first one, the next of its kind has begun. */
const SPANS = {
  week: { startOf: startOfWeek, days: 7 },
  month: { startOf: startOfMonth, days: 31 },
} as const;
export type Span = keyof typeof SPANS;

/** Reports by mail come once their week or month is over. So many days of use earn one. */
export const PROGRESS_REPORTS = [
  { kind: "progress_report_week", span: "week", earnedBy: 3 },
  { kind: "progress_report_month", span: "month", earnedBy: 10 },
] as const;

/** The first day of the week or month in which a day lies. */
export const startOf = (span: Span, day: Day): Day => SPANS[span].startOf(day);

/** The first day after it. */
export const endOf = (span: Span, day: Day): Day =>
  startOf(span, addDays(startOf(span, day), SPANS[span].days));
