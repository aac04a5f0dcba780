import { expect, test } from "vitest";
import { barsOf, formatUsageDuration, mostActiveDay, mostActiveHours, usageFigures } from "./figures.ts";
import { descriptionsIn } from "./languageSubtags.ts";
import { localeNames } from "./localeNames.ts";

test("usage counts calendar days on the person's own clock, in both forms of stored times", () => {
  const usage = {
    "2024-03-01T23:59:59": 400,
    "2024-03-02 00:00:00": 300,
    "2024-03-02T14:10:00": 300,
    "2024-03-04T23:30:00": 1,
  };
  const figures = usageFigures(usage, "2024-03-10")!;
  expect(figures).toMatchObject({
    lifetimeSeconds: 1001,
    dailyAverage: 334,
    firstUsed: "2024-03-01",
    daysUsed: 3,
    daysActivePercent: 30,
    daysBetweenUsage: 2.3,
  });
  // Friday has 400 seconds, Saturday 600.
  expect([mostActiveDay(figures), mostActiveHours(figures)]).toEqual([5, "23-00"]);
  expect(figures.hourTotals[14]).toBe(300);
});

test("yesterday and today are two days of two; a clock ahead and no use at all give no nonsense", () => {
  const usage = { "2024-03-01T23:00:00": 60, "2024-03-02T08:00:00": 60 };
  const active = { daysActivePercent: 100, daysBetweenUsage: 0 };
  expect(usageFigures(usage, "2024-03-02")).toMatchObject(active);
  expect(usageFigures(usage, "2024-02-28")).toMatchObject(active);
  expect(usageFigures({}, "2024-03-02")).toBeUndefined();
});

test.each([
  [0, ""],
  [45, "45s"],
  [60, "1m 0s"],
  [3600, "1h 0m"],
  [90_061, "1d 1h 1m"],
])("%i seconds are “%s”", (seconds, text) => expect(formatUsageDuration(seconds)).toBe(text));

test("bars compare with the highest, and none disappears", () => {
  expect(barsOf([1000, 997, 400, 80, 0])).toEqual([
    { height: 50, kind: "top" },
    { height: 50, kind: "top" },
    { height: 20, kind: "some" },
    { height: 5, kind: "low" },
    { height: 5, kind: "low" },
  ]);
  expect(barsOf([0, 0]).map(({ kind }) => kind)).toEqual(["low", "low"]);
});

test.each([
  ["en-US", "English", "United States"],
  ["zh_Hant_TW", "Chinese", "Taiwan"],
  ["es", "Spanish", "Spanish"],
  ["", undefined, undefined],
])("%s names its language and region", (locale, language, region) => {
  expect(localeNames(locale)).toEqual([language, region]);
});

test("of several names the first counts, whole", () => {
  const names = descriptionsIn([
    { Type: "language", Subtag: "es", Description: ["Spanish: all of it", "Castilian"] },
    { Type: "region", Subtag: "ES", Description: ["Spain"] },
    { Type: "redundant", Description: ["Anything"] },
  ]);
  expect(localeNames("es_ES", names)).toEqual(["Spanish: all of it", "Spain"]);
});
