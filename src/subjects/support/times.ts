import { dayOf, dayText } from "../../content/calendar.ts";

/** "22 Sep" in this year, otherwise "22 Sep 2025". */
export function shortDay(moment: number, now: number): string {
  const [day, year] = [dayText(dayOf(moment)), dayOf(now).slice(0, 4)];
  return day.endsWith(year) ? day.slice(0, -5) : day;
}

/** "31 December 2026" */
export const longDay = (moment: number) =>
  new Date(moment).toLocaleDateString("en-GB", { day: "numeric", month: "long", year: "numeric" });
