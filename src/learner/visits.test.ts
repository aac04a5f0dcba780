/*
 * Checks when visits tells the server about the person, and what deviceIn reads from a browser's
 * user agent. In the first test the hours, the signs of use and the time zone change step by step,
 * and each step returns only what was told since the one before.
 */
import { afterEach, expect, test, vi } from "vitest";
import { HOUR } from "../rules/time.ts";
import { buildNumber } from "../rules/version.ts";
import { aLearner } from "./testing/index.ts";
import { usageClock } from "./usage/usageClock.ts";
import { deviceIn, visits } from "./visits.ts";

afterEach(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

test("whoever comes back to the open app is a visitor each day, in the time zone where they are", async () => {
  // There is no userAgentData here, so the device is read from the user agent.
  vi.stubGlobal("navigator", { language: "de", userAgent: "" });
  vi.stubEnv("TZ", "Europe/Berlin");
  let now = Date.parse("2027-01-31T12:00:00Z");
  const told: string[] = [];
  const { learner } = aLearner({
    now: () => now,
    answers: {
      announceMoment: (kind) => (told.push(kind), null),
      introduceDevice: ({ time_zone: zone }) => (told.push(zone), [true, true]),
    },
  });
  const after = async (hours: number, { isThere = true } = {}) => {
    now += hours * HOUR;
    learner.clock.look();
    if (isThere) learner.use(usageClock).noteSign();
    // The reaction doesn't wait for its calls; a timer lets their chain of promises finish first.
    await new Promise((resolve) => setTimeout(resolve));
    return told.splice(0).join(" ");
  };
  learner.use(visits);
  expect(await after(0)).toBe("Europe/Berlin app_opened absence_reminder");
  expect(await after(3)).toBe("");
  // The day has changed, but without a sign lastDay stays the same and nothing is told.
  expect(await after(24, { isThere: false })).toBe("");
  expect(await after(2)).toBe("Europe/Berlin app_opened absence_reminder");
  vi.stubEnv("TZ", "America/New_York");
  // In New York it is still the same day, the 1st of February, so the new zone is told but no
  // second reminder is asked for.
  expect(await after(2)).toBe("America/New_York app_opened");
  await learner.close();
});

test("a later version has the higher build number", () => {
  expect(buildNumber("1.2.0")).toBeGreaterThan(buildNumber("1.1.999"));
});

test.each([
  [
    "Safari iPhone OS 17.4 17.4",
    "(iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Mobile/15E148 Safari/604.1",
  ],
  [
    "WebKit iPhone OS 18.6 605.1.15",
    "(iPhone; CPU iPhone OS 18_6 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148",
  ],
  ["Firefox Android 15 143.0", "(Android 15; Mobile; rv:143.0) Gecko/143.0 Firefox/143.0"],
  ["Firefox X11 143.0", "(X11; Linux x86_64; rv:143.0) Gecko/20100101 Firefox/143.0"],
])("support reads %s", (words, userAgent) => {
  // Without a Version the search falls through to WebKit, and without a known system the first
  // word in the brackets stands in, as with X11.
  const { manufacturer, system_name: system, device_version: version } = deviceIn(`Mozilla/5.0 ${userAgent}`);
  expect([manufacturer, system, version].join(" ")).toBe(words);
});
