import { DAY } from "./time.ts";

/**
 * Days of the calendar are text: "2027-01-31" is the same day in Chengdu and in Lima. Only `dayOf` knows time
 * zones. Arithmetic goes by UTC, where every day has 24 hours, so changes of the clocks don't matter.
 */
export type Day = string;

const MONDAY = Date.UTC(2024, 0, 1);

const numberOf = (day: Day) => Math.round(Date.parse(day) / DAY);
const dayNumbered = (number: number): Day => new Date(number * DAY).toISOString().slice(0, 10);
const two = (number: number) => String(number).padStart(2, "0");

/** The day on which a moment falls: here, or in a time zone such as "Asia/Shanghai". */
export function dayOf(moment: number, timeZone?: string): Day {
  const date = new Date(moment);
  // The Swedish way to write a date is ours.
  if (timeZone) return date.toLocaleDateString("sv-SE", { timeZone });
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
}

/** The moment at which a day begins here. */
export function startOfDay(day: Day): number {
  const [year = 0, month = 1, date = 1] = day.split("-").map(Number);
  return new Date(year, month - 1, date).getTime();
}

/** "09:12" */
export const timeText = (moment: number) => new Date(moment).toTimeString().slice(0, 5);

const MONTHS = "Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec".split(" ");

/** One way to write a date. Where the year is plain it may be left out, and what people plan names the day of the week. */
type DayPattern = "d MMM y" | "d MMM" | "E, d MMM" | "E, d MMM y";

/**
 * "31 Jan 2027". All dates of the app are written here: the browser's own formatter takes a millisecond for each, which long
 * lists feel.
 */
export function dayText(date: Day | number, pattern: DayPattern = "d MMM y"): string {
  const day = typeof date === "number" ? dayOf(date) : date;
  const [year, month = 1, dayOfMonth] = day.split("-").map(Number);
  const parts: Readonly<Record<string, () => unknown>> = {
    E: () => weekdayText(day).slice(0, 3),
    d: () => dayOfMonth,
    MMM: () => MONTHS[month - 1],
    y: () => year,
    // No line ends inside a date.
    " ": () => "\u00A0",
  };
  return pattern.replace(/MMM|[Edy ]/g, (part) => String(parts[part]!()));
}

/** "31 Jan 2027, 09:12". Lines may end before the time. */
export const momentText = (moment: number, pattern?: DayPattern) =>
  `${dayText(moment, pattern)}, ${timeText(moment)}`;

export const WEEKDAYS = [
  "Monday",
  "Tuesday",
  "Wednesday",
  "Thursday",
  "Friday",
  "Saturday",
  "Sunday",
] as const;
/** "Monday" */
export const weekdayText = (day: Day) => WEEKDAYS[weekday(day) - 1]!;

export const addDays = (day: Day, days: number) => dayNumbered(numberOf(day) + days);

/** 1 from one day to the next. */
export const daysBetween = (from: Day, to: Day) => numberOf(to) - numberOf(from);

/** Each day from one to another, with both. */
export const daysFromTo = (from: Day, to: Day): Day[] =>
  Array.from({ length: daysBetween(from, to) + 1 }, (_, index) => addDays(from, index));

/** Monday is 1, Sunday 7. */
export const weekday = (day: Day) => ((((numberOf(day) - MONDAY / DAY) % 7) + 7) % 7) + 1;

/** The Monday of the week. */
export const startOfWeek = (day: Day) => addDays(day, 1 - weekday(day));

export const startOfMonth = (day: Day): Day => `${day.slice(0, 7)}-01`;

/** 0 to 53: the first days of a year can lie in week 0, where other calendars count on from the old year. */
function weekOfYear(day: Day) {
  const dayOfYear = daysBetween(`${day.slice(0, 4)}-01-01`, day) + 1;
  return Math.floor((dayOfYear - weekday(day) + 10) / 7);
}

/** Names a week in statistics: "2027-5". */
export const weekKey = (day: Day) => `${day.slice(0, 4)}-${weekOfYear(day)}`;
