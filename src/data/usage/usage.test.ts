/*
 * Follows time in front of the app from single stretches to stored totals, and from there to the
 * days of use that bring reports. The first test checks the arithmetic of half hours alone. The
 * other two move a clock of their own by changing `now`, and compare what the phone keeps with
 * what the cloud has received.
 */
import { expect, test } from "vitest";
import { MINUTE } from "../../content/time.ts";
import { statisticsState } from "../progress/statisticsState.ts";
import { aLearner } from "../testing/index.ts";
import { addUse } from "./halfHours.ts";
import { daysOfUse } from "./daysOfUse.ts";
import { usageClock } from "./usageClock.ts";

/**
 * Without a zone the time is read as local time, so midnight falls where the test expects it on
 * any machine.
 */
const at = (time: string) => new Date(`2027-01-31T${time}`).getTime();

test("a long stretch fills half hours, and a return after a break opens a new one", () => {
  // Seventy minutes: two full half hours of 1800 seconds and 600 seconds of the third.
  const morning = addUse({ "2027-01-31T10:00:00": 0 }, at("10:00:00"), at("11:10:00"));
  expect(morning).toEqual({
    "2027-01-31T10:00:00": 1800,
    "2027-01-31T10:30:00": 1800,
    "2027-01-31T11:00:00": 600,
  });
  // Still within the half hour from 11:00, so its 300 seconds join the 600 there.
  expect(addUse(morning, at("11:20:00"), at("11:25:00"))["2027-01-31T11:00:00"]).toBe(900);
  // Past that half hour, so a slot opens that is named after the moment of return.
  expect(addUse(morning, at("11:40:00"), at("11:41:00"))["2027-01-31T11:40:00"]).toBe(60);
});

test("use over midnight counts for each day once, and reaches the cloud at most every half hour", async () => {
  let now = at("23:50:00");
  const { learner, cloud, area } = aLearner({ now: () => now });
  const clock = learner.use(usageClock);
  now += 20 * MINUTE;
  await clock.pause();
  const usage = { "2027-01-31T23:50:00": 600, "2027-02-01T00:00:00": 600 };
  expect(cloud.documents.get("athena/ada")).toMatchObject({ usage });
  // The 31st was sent and is over, so the phone drops it; the running day stays.
  expect([...(await area("usage").all()).keys()]).toEqual(["counted", "2027-02-01"]);

  clock.resume();
  now += MINUTE;
  await clock.pause();
  // Only a minute has passed since the last sending, so the cloud keeps 600 while the phone
  // already holds 660.
  expect(cloud.documents.get("athena/ada")).toMatchObject({ usage });
  expect(await area("usage").get("2027-02-01")).toEqual({ "2027-02-01T00:00:00": 660 });

  // A page that closed can't know whether its last stretch was still counted: the next one tells it again.
  await clock.count([now - MINUTE, now]);
  // The repeated minute ended at the counted moment and added nothing; this stretch begins there
  // and adds its 30 seconds to the 660.
  await clock.count([now, now + 30_000]);
  expect(await area("usage").get("2027-02-01")).toEqual({ "2027-02-01T00:00:00": 690 });
});

test("each day in front of somebody is kept; the third of a week and the tenth of a month bring a report", async () => {
  const path = "users/ada/private/data_summary";
  const asked: string[] = [];
  // Wednesday. Two days of this week are known already, and six more of the month.
  let now = new Date("2027-01-27T23:50:00").getTime();
  // With the 27th, two days of the week become three and nine of the month become ten, so both
  // reports fall due at once.
  const known = ["01", "02", "03", "04", "05", "06", "07", "25", "26"].map((date) => `2027-01-${date}`);
  const { learner, cloud } = aLearner({
    now: () => now,
    documents: { [path]: { days_used: ["spoiled", ...known] } },
    answers: {
      announceMoment(kind) {
        asked.push(kind);
        return null;
      },
    },
  });
  const days = learner.use(daysOfUse);
  await learner.use(statisticsState).ready;
  const clock = learner.use(usageClock);
  // Skips the spoiled entry and the nine known days, which leaves the days added during the test.
  const used = () => (cloud.documents.get(path)!.days_used as string[]).slice(known.length + 1);
  expect(used()).toEqual(["2027-01-27"]);
  await expect.poll(() => asked).toEqual(["progress_report_week", "progress_report_month"]);

  await clock.pause();
  now += 20 * MINUTE;
  learner.clock.look();
  // It is ten past midnight on the 28th, but the clock is paused: a day with nobody in front does
  // not count.
  expect(used()).toEqual(["2027-01-27"]);
  clock.resume();
  // The clock's running stretch is not observable, so resuming alone triggers no look. The second
  // look finds the day already there and adds nothing.
  days.look();
  days.look();
  expect(used()).toEqual(["2027-01-27", "2027-01-28"]);
  // The 28th is the fourth day of the week and the eleventh of the month; only an exact third or
  // tenth asks for a report.
  expect(asked).toHaveLength(2);
});
