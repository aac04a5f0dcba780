import { addDays, type Day, startOfMonth, startOfWeek } from "../calendar.ts";

export type Span = "week" | "month";

/** Reports by mail tell of a week or a month, once it is over. So many days of use earn one. */
export const PROGRESS_REPORTS = [
  { kind: "progress_report_week", span: "week", earnedBy: 3 },
  { kind: "progress_report_month", span: "month", earnedBy: 10 },
] as const;

/** The first day of the week or month in which a day lies. */
export const startOf = (span: Span, day: Day): Day =>
  span === "week" ? startOfWeek(day) : startOfMonth(day);

/** The first day after it. */
export const endOf = (span: Span, day: Day): Day =>
  span === "week" ? addDays(startOfWeek(day), 7) : startOfMonth(addDays(startOfMonth(day), 31));
