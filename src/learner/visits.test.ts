import { afterEach, expect, test, vi } from "vitest";
import { buildNumber } from "../rules/version.ts";
import { HOUR } from "../rules/time.ts";
import { aLearner } from "./testing/index.ts";
import { usageClock } from "./usage/usageClock.ts";
import { visits } from "./visits.ts";

afterEach(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

test("whoever comes back to the open app is a visitor each day, in the time zone where they are", async () => {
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
    await new Promise((resolve) => setTimeout(resolve));
    return told.splice(0).join(" ");
  };
  learner.use(visits);
  expect(await after(0)).toBe("Europe/Berlin app_opened absence_reminder");
  expect(await after(3)).toBe("");
  expect(await after(24, { isThere: false })).toBe("");
  expect(await after(2)).toBe("Europe/Berlin app_opened absence_reminder");
  vi.stubEnv("TZ", "America/New_York");
  expect(await after(2)).toBe("America/New_York app_opened");
  await learner.close();
});

test("a later version has the higher build number", () => {
  expect(buildNumber("1.2.0")).toBeGreaterThan(buildNumber("1.1.999"));
});
