import { addDays, dayOf, type Day } from "../../rules/calendar.ts";
import { MINUTE } from "../../rules/time.ts";

/** The moment at which clocks in that zone show this time on this day. */
export function momentAt(day: Day, time: string, timeZone: string): number {
  const asUtc = Date.parse(`${day}T${time}:00Z`);
  // The zone's distance from UTC, asked twice: it may change between the guess and the moment itself.
  const guess = asUtc - offsetAt(asUtc, timeZone);
  return asUtc - offsetAt(guess, timeZone);
}

/** The next time clocks there show this time. */
export function nextAt(time: string, now: number, timeZone: string): number {
  const today = dayOf(now, timeZone);
  const moment = momentAt(today, time, timeZone);
  return moment > now ? moment : momentAt(addDays(today, 1), time, timeZone);
}

function offsetAt(moment: number, timeZone: string): number {
  const parts = new Intl.DateTimeFormat("en", {
    timeZone,
    hourCycle: "h23",
    year: "numeric",
    month: "numeric",
    day: "numeric",
    hour: "numeric",
    minute: "numeric",
  }).formatToParts(moment);
  const part = (type: string) => Number(parts.find((one) => one.type === type)?.value);
  const wallClock = Date.UTC(part("year"), part("month") - 1, part("day"), part("hour"), part("minute"));
  return wallClock - Math.floor(moment / MINUTE) * MINUTE;
}
