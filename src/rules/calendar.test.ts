/*
 * Checks the calendar functions where days are easily miscounted: between time zones, around leap
 * days and clock changes, and at New Year.
 */
import { expect, test } from "vitest";
import {
  addDays,
  dayOf,
  dayText,
  daysBetween,
  momentText,
  startOfDay,
  weekday,
  weekKey,
} from "./calendar.ts";

test("a moment is another day elsewhere", () => {
  // Months count from 0, so this is 18:00 UTC on 31 December: 02:00 the next day in Shanghai,
  // 13:00 in Lima.
  const newYear = Date.UTC(2026, 11, 31, 18);
  expect(dayOf(newYear, "Asia/Shanghai")).toBe("2027-01-01");
  expect(dayOf(newYear, "America/Lima")).toBe("2026-12-31");
  expect(dayOf(startOfDay("2027-03-28"))).toBe("2027-03-28");
});

test("people read a day the same way everywhere", () => {
  expect(dayText("2026-09-01")).toBe("1\u00A0Sep\u00A02026");
  expect(dayText("2026-09-01", "E, d MMM")).toBe("Tue,\u00A01\u00A0Sep");
  expect(momentText(startOfDay("2026-09-01"))).toBe("1\u00A0Sep\u00A02026, 00:00");
});

test("days follow each other across months, leap days and changes of the clocks", () => {
  expect(addDays("2027-03-27", 2)).toBe("2027-03-29");
  expect(addDays("2028-03-01", -1)).toBe("2028-02-29");
  // 31 days of January, 28 of February and 29 of March.
  expect(daysBetween("2026-12-31", "2027-03-29")).toBe(88);
});

// Monday is 1 and Sunday 7. A Sunday that opens the year falls in week 0 of that year.
test.each([
  ["2024-01-01", 1, "2024-1"],
  ["2023-01-01", 7, "2023-0"],
  ["2026-12-31", 4, "2026-53"],
])("%s is weekday %i of week %s", (day, inWeek, week) => {
  expect(weekday(day)).toBe(inWeek);
  expect(weekKey(day)).toBe(week);
});
