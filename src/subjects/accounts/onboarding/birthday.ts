import type { DatePartsValue } from "../../../controls/index.ts";
import { dayOf, type Day } from "../../../rules/calendar.ts";

/** As people write them: "3", not "03". */
export const dateParts = (day: Day | undefined): DatePartsValue => {
  const [year = "", month = "", date = ""] = day?.split("-").map((part) => String(Number(part))) ?? [];
  return { day: date, month, year };
};

export const isNoDate = ({ day, month, year }: DatePartsValue) => day + month + year === "";

/** Only a day that the calendar has, up to today: 31 February is a slip, not 3 March. */
export function dayFrom({ day, month, year }: DatePartsValue, now: number): Day | null {
  const text = `${year.padStart(4, "0")}-${month.padStart(2, "0")}-${day.padStart(2, "0")}`;
  const date = new Date(`${text}T00:00:00Z`);
  const exists = !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text);
  return exists && text >= "1900-01-01" && text <= dayOf(now) ? text : null;
}
