import { dayOf, dayText } from "../../content/calendar.ts";

/** "22 Sep" in this year, otherwise "22 Sep 2025". */
export function shortDay(moment: number, now: number): string {
  const [day, year] = [dayText(dayOf(moment)), dayOf(now).slice(0, 4)];
  return day.endsWith(year) ? day.slice(0, -5) : day;
}

/** "09:12" on the reader's clock. */
export function timeOfDay(moment: number): string {
  const date = new Date(moment);
  return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, "0")).join(":");
}

/** "31 December 2026" */
export const longDay = (moment: number) =>
  new Date(moment).toLocaleDateString("en-GB", { day: "numeric", month: "long", year: "numeric" });
