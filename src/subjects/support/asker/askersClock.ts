import { type Day, dayOf, dayText } from "../../../rules/calendar.ts";
import { MINUTE } from "../../../rules/time.ts";

/** What a clock and a calendar show in a place at a moment. */
export interface LocalTime {
  /** "21:09" */
  readonly time: string;
  /** "Mar 1 2024" */
  readonly date: string;
  readonly isNight: boolean;
}

/** Without a zone: here. Undefined for a zone that the browser doesn't know. */
export function timeAt(moment: number, timeZone?: string): LocalTime | undefined {
  try {
    const time = new Intl.DateTimeFormat("en-GB", { timeZone, hour: "2-digit", minute: "2-digit" });
    const text = time.format(moment);
    const hour = Number(text.slice(0, 2));
    return { time: text, date: dayText(dayOf(moment, timeZone)), isNight: hour < 6 || hour >= 20 };
  } catch {
    return undefined;
  }
}

/** Today over there; for a zone that the browser doesn't know: here. */
export function dayAt(moment: number, timeZone?: string): Day {
  try {
    return dayOf(moment, timeZone);
  } catch {
    return dayOf(moment);
  }
}

/** "America/Argentina/Buenos_Aires" is "America / Argentina / Buenos Aires". */
export const zoneText = (zone: string) => zone.replaceAll("/", " / ").replaceAll("_", " ");

/** "3 days 4 hours", "2 hours 5 min"; nothing below a minute. */
export function elapsedText(milliseconds: number): string {
  const minutes = Math.floor(milliseconds / MINUTE);
  const hours = Math.floor(minutes / 60);
  const days = Math.floor(hours / 24);
  return [
    days > 0 && `${days} days`,
    hours > 0 && `${hours % 24} hours`,
    minutes > 0 && days === 0 && `${minutes % 60} min`,
  ]
    .filter(Boolean)
    .join(" ");
}
