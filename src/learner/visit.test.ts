/*
 * Calls announceVisit three times over two days and compares the kinds that reached the server, in
 * their order; a second test compares build numbers.
 */
import { expect, test } from "vitest";
import { DAY } from "../rules/time.ts";
import { aLearner } from "./testing/index.ts";
import { buildNumber } from "../rules/version.ts";
import { announceVisit } from "./visit.ts";

test("each visit is announced, a reminder is asked for once a day", async () => {
  const asked: string[] = [];
  let now = Date.parse("2027-01-31T12:00:00");
  const announceMoment = (kind: string) => {
    asked.push(kind);
    return null;
  };
  const { learner } = aLearner({ now: () => now, answers: { announceMoment } });
  await announceVisit(learner);
  await announceVisit(learner);
  now += DAY;
  await announceVisit(learner);
  // The second visit falls on the same day and brings no reminder; the third, a day later, brings
  // one again.
  expect(asked.join(" ")).toBe("app_opened absence_reminder app_opened app_opened absence_reminder");
});

test("a later version has the higher build number", () => {
  expect(buildNumber("1.2.0")).toBeGreaterThan(buildNumber("1.1.999"));
});
