import { daysBetween, type Day, weekday } from "../../../rules/calendar.ts";
import { sum } from "../../../rules/lists.ts";

/** How somebody uses the app, by the clock on their own phone. */
export interface UsageFigures {
  readonly lifetimeSeconds: number;
  /** Seconds for each day on which the app was used. */
  readonly dailyAverage: number;
  readonly firstUsed: Day;
  readonly daysUsed: number;
  readonly daysActivePercent: number;
  /** Days without the app for each day with it. */
  readonly daysBetweenUsage: number;
  /** Seconds by weekday, Monday first. */
  readonly weekdayTotals: readonly number[];
  readonly hourTotals: readonly number[];
}

/**
 * `usage`: seconds by the local time at which they began, "2027-01-31T10:00:00" or with a blank in place of the T.
 * `today`: over there. Undefined when nothing was noted yet.
 */
export function usageFigures(usage: Readonly<Record<string, number>>, today: Day): UsageFigures | undefined {
  const entries = Object.entries(usage).map(([time, seconds]) => ({
    day: time.slice(0, 10),
    hour: Number(time.slice(11, 13)),
    seconds,
  }));
  const days = [...new Set(entries.map(({ day }) => day))].toSorted();
  const [firstUsed] = days;
  if (firstUsed === undefined) return undefined;
  const daysUsed = days.length;
  // A phone whose clock runs ahead has been used tomorrow.
  const span = Math.max(daysUsed, daysBetween(firstUsed, today) + 1);
  const totals = (count: number, placeOf: (entry: (typeof entries)[number]) => number) =>
    Array.from({ length: count }, (_, index) =>
      sum(entries.filter((entry) => placeOf(entry) === index).map(({ seconds }) => seconds)),
    );
  const lifetimeSeconds = sum(Object.values(usage));
  return {
    lifetimeSeconds,
    dailyAverage: Math.round(lifetimeSeconds / daysUsed),
    firstUsed,
    daysUsed,
    daysActivePercent: Math.round((daysUsed / span) * 100),
    daysBetweenUsage: Math.round(((span - daysUsed) / daysUsed) * 10) / 10,
    weekdayTotals: totals(7, ({ day }) => weekday(day) - 1),
    hourTotals: totals(24, ({ hour }) => hour),
  };
}

/** The first of the highest: "14-15". */
export function mostActiveHours({ hourTotals }: UsageFigures): string {
  const hour = hourTotals.indexOf(Math.max(...hourTotals));
  return [hour, (hour + 1) % 24].map((one) => String(one).padStart(2, "0")).join("-");
}

/** 0 is Monday. */
export const mostActiveDay = ({ weekdayTotals }: UsageFigures) =>
  weekdayTotals.indexOf(Math.max(...weekdayTotals));

/** "1d 1h 1m"; seconds only below an hour. */
export function formatUsageDuration(seconds: number): string {
  const [days, hours, minutes] = [86_400, 3600, 60].map((unit) => Math.floor(seconds / unit)) as [
    number,
    number,
    number,
  ];
  return [
    days > 0 && `${days}d`,
    hours > 0 && `${hours % 24}h`,
    minutes > 0 && `${minutes % 60}m`,
    hours === 0 && seconds > 0 && `${seconds % 60}s`,
  ]
    .filter(Boolean)
    .join(" ");
}

const FULL = 50;
const LOWEST = 5;

/** Heights of bars in pixels; every bar stays visible, and what comes next to the highest counts as highest. */
export function barsOf(totals: readonly number[]) {
  const most = Math.max(...totals);
  return totals.map((total) => {
    const height = most === 0 ? 0 : (Math.round((total / most) * 100) / 100) * FULL;
    const kind = height === FULL ? "top" : height > LOWEST ? "some" : "low";
    return { height: Math.max(height, LOWEST), kind } as const;
  });
}
