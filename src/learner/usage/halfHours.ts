import { addDays, dayOf, startOfDay, type Day } from "../../rules/calendar.ts";
import { MINUTE } from "../../rules/time.ts";

/** Seconds of use, by the local start of the half hour they fall in: "2027-01-31T10:00:00". */
export type HalfHours = Readonly<Record<string, number>>;

const HALF_HOUR = 30 * MINUTE;

const localText = (moment: number) => `${dayOf(moment)}T${new Date(moment).toTimeString().slice(0, 8)}`;

/** Adds a stretch of use within one day. A slot begins when somebody comes, and lasts half an hour. */
export function addUse(slots: HalfHours, from: number, to: number): HalfHours {
  const added = { ...slots };
  // Whoever flies west lives the same hours again: those of the day that lie ahead are none of now.
  const starts = Object.keys(slots).map((slot) => new Date(slot).getTime());
  let start = Math.max(...starts.filter((slot) => slot <= from));
  if (from >= start + HALF_HOUR) start = from;
  for (let at = from; at < to;) {
    const end = Math.min(to, start + HALF_HOUR);
    const key = localText(start);
    added[key] = (added[key] ?? 0) + Math.round((end - at) / 1000);
    at = end;
    if (at === start + HALF_HOUR) start = at;
  }
  return added;
}

/** The parts of a stretch by day: nobody's evening counts for the next morning. */
export function splitByDay(from: number, to: number): readonly (readonly [Day, from: number, to: number])[] {
  const parts: [Day, number, number][] = [];
  for (let at = from; at < to;) {
    const day = dayOf(at);
    const end = Math.min(to, startOfDay(addDays(day, 1)));
    parts.push([day, at, end]);
    at = end;
  }
  return parts;
}
