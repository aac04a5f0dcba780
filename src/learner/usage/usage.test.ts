/*
 * Drives the usage clock, the half-hour slots and the days of use with a time that the tests set
 * by hand. Apart from the first test, which calls addUse alone, each one changes now and then
 * gives a sign, pauses, resumes or lets the learner's clock look. What was counted is read back
 * from the phone's usage area or from the documents in the cloud.
 */
import { expect, test } from "vitest";
import { DAY, MINUTE } from "../../rules/time.ts";
import { statisticsState } from "../progress/statisticsState.ts";
import { aLearner } from "../testing/index.ts";
import { daysOfUse } from "./daysOfUse.ts";
import { addUse } from "./halfHours.ts";
import { usageClock } from "./usageClock.ts";

/**
 * Without a zone the text is read as local time, just as the keys of the slots are written.
 */
const at = (time: string) => new Date(`2027-01-31T${time}`).getTime();

test("a long stretch fills half hours, and a return after a break opens a new one", () => {
  const morning = addUse({ "2027-01-31T10:00:00": 0 }, at("10:00:00"), at("11:10:00"));
  expect(morning).toEqual({
    "2027-01-31T10:00:00": 1800,
    "2027-01-31T10:30:00": 1800,
    "2027-01-31T11:00:00": 600,
  });
  // The slot of 11:00 is open until 11:30, so these five minutes still go into it: 600 + 300.
  expect(addUse(morning, at("11:20:00"), at("11:25:00"))["2027-01-31T11:00:00"]).toBe(900);
  // 11:40 lies past that end, so a slot begins at the very minute of the return, not at 11:30.
  expect(addUse(morning, at("11:40:00"), at("11:41:00"))["2027-01-31T11:40:00"]).toBe(60);
});

test("use over midnight counts for each day once, and reaches the cloud at most every half hour", async () => {
  let now = at("23:50:00");
  const { learner, cloud, area } = aLearner({ now: () => now });
  const clock = learner.use(usageClock);
  // Taps four minutes apart stay below the five after which the clock rests, so 23:50 to 00:10 is
  // one stretch, cut at midnight into 600 and 600 seconds.
  for (let tap = 0; tap < 5; tap++) {
    now += 4 * MINUTE;
    clock.noteSign();
  }
  await clock.pause();
  const usage = { "2027-01-31T23:50:00": 600, "2027-02-01T00:00:00": 600 };
  expect(cloud.documents.get("athena/ada")).toMatchObject({ usage });
  // Yesterday's slots leave the phone after they were sent. Today's stay, since their totals still
  // grow.
  expect([...(await area("usage").all()).keys()]).toEqual(["counted", "2027-02-01"]);

  clock.resume();
  now += MINUTE;
  await clock.pause();
  // The last sending was a minute ago, less than half an hour, so the cloud still has 600 while
  // the phone has 660.
  expect(cloud.documents.get("athena/ada")).toMatchObject({ usage });
  expect(await area("usage").get("2027-02-01")).toEqual({ "2027-02-01T00:00:00": 660 });

  // A page that closed can't know whether its last stretch was still counted: the next one tells it again.
  await clock.count([now - MINUTE, now]);
  await clock.count([now, now + 30_000]);
  // Nor does it know the server's clock yet, and its own may be a little behind.
  await clock.count([now, now + 30_000]);
  // The first stretch ends where counting had stopped and adds nothing, the second adds 30
  // seconds, and the third ends at the moment stored by the second: 660 + 30.
  expect(await area("usage").get("2027-02-01")).toEqual({ "2027-02-01T00:00:00": 690 });
});

test("a phone whose clock was ahead counts on once it is set right, while the app is open and after it", async () => {
  let now = at("18:00:00");
  const { learner, area } = aLearner({ now: () => now });
  const clock = learner.use(usageClock);
  const use = async () => {
    clock.noteSign();
    now += MINUTE;
    await clock.pause();
  };
  await use();
  clock.resume();
  now = at("12:00:00");
  // The last sign, at 18:01, now lies six hours ahead; the distance counts in both directions.
  expect(clock.isSomebodyThere).toBe(false);
  await use();
  clock.resume();
  await use();
  // The stored moment, 18:01, is more than five minutes ahead of noon and is ignored; otherwise
  // nothing would count until the evening. Both minutes after noon share one slot.
  expect(await area("usage").get("2027-01-31")).toEqual({
    "2027-01-31T18:00:00": 60,
    "2027-01-31T12:00:00": 120,
  });
});

test("an app that is left open rests until somebody taps again, and the days between are none of use", async () => {
  const friday = new Date("2027-01-29T18:00:00").getTime();
  let now = friday;
  const { learner, cloud } = aLearner({ now: () => now });
  learner.use(daysOfUse);
  await learner.use(statisticsState).ready;
  const clock = learner.use(usageClock);
  const pass = (minutes: number) => {
    now += minutes * MINUTE;
    learner.clock.look();
  };
  // Reading takes its time; the last tap is at 18:10.
  for (const minutes of [4, 2, 4]) {
    pass(minutes);
    clock.noteSign();
  }
  expect(clock.isSomebodyThere).toBe(true);
  pass(24 * 60);
  expect(clock.isSomebodyThere).toBe(false);
  // 24 and 38 hours after Friday 18:10 it is Monday 08:10.
  pass(38 * 60);
  // This tap ends the old stretch at its last sign, 18:10, and begins a new one, so Friday gets
  // 600 seconds and the weekend none.
  clock.noteSign();
  pass(3);
  await clock.pause();
  expect(cloud.documents.get("athena/ada")!.usage).toEqual({
    "2027-01-29T18:00:00": 600,
    "2027-02-01T08:10:00": 180,
  });
  expect(cloud.documents.get("users/ada/private/data_summary")?.days_used).toEqual([
    "2027-01-29",
    "2027-02-01",
  ]);
});

test("each day of use is kept; from the third of a week and the tenth of a month on a report is asked for", async () => {
  const path = "users/ada/private/data_summary";
  const asked: string[] = [];
  // Friday, the first of a month: two days of this week lie in the old year.
  let now = new Date("2027-01-01T23:50:00").getTime();
  // The 27th is a Sunday and belongs to the week before. The 28th, the 31st and today make three
  // days, enough for the weekly report.
  const known = ["2026-12-27", "2026-12-28", "2026-12-31"];
  const { learner, cloud } = aLearner({
    now: () => now,
    documents: { [path]: { days_used: ["spoiled", ...known] } },
    answers: {
      announceMoment(kind) {
        asked.push(kind.replace("progress_report_", ""));
        return null;
      },
    },
  });
  learner.use(daysOfUse);
  await learner.use(statisticsState).ready;
  const clock = learner.use(usageClock);
  const used = () => (cloud.documents.get(path)!.days_used as string[]).slice(known.length + 1);
  expect([used(), asked]).toEqual([["2027-01-01"], ["week"]]);

  await clock.pause();
  now += 20 * MINUTE;
  learner.clock.look();
  expect(used()).toEqual(["2027-01-01"]);
  clock.resume();
  // Midnight alone adds no day, as the last sign was on the 1st; resuming counts as a sign.
  expect(used()).toEqual(["2027-01-01", "2027-01-02"]);
  for (let day = 3; day <= 11; day++) {
    now += DAY;
    learner.clock.look();
    clock.noteSign();
  }
  expect(used()).toHaveLength(11);
  // Weekly reports come on the 1st to 3rd and, after a new week starts on the 4th, on the 6th to
  // 10th: eight. The 10th and 11th bring the monthly ones.
  expect(asked).toEqual(["week", "week", "week", "week", "week", "week", "week", "week", "month", "month"]);
});
