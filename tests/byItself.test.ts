/**
 * Weeks go by, and the server does by itself what it has promised: people in all parts of the world open the app on some
 * days, and each mail comes once, to the right person, at the right hour there.
 */

import { expect, test, vi } from "vitest";
import type { Account } from "../src/cloud/account.ts";
import type { Data } from "../src/cloud/documents.ts";
import type { CloudClient } from "../src/learner/cloud/cloudClient.ts";
import { Learner } from "../src/learner/learner.ts";
import { statisticsState } from "../src/learner/progress/statisticsState.ts";
import { MemoryArea } from "../src/learner/testing/index.ts";
import { daysOfUse } from "../src/learner/usage/daysOfUse.ts";
import { visits } from "../src/learner/visits.ts";
import { type Day, dayOf } from "../src/rules/calendar.ts";
import { teacherClass } from "../src/rules/people/classes.ts";
import { noticeList } from "../src/rules/people/notice.ts";
import { userProfile } from "../src/rules/people/profiles.ts";
import { userSettings } from "../src/rules/people/settings.ts";
import { sharedRows, textRows } from "../src/rules/texts/textListEntry.ts";
import { privateText } from "../src/rules/texts/texts.ts";
import { DAY, HOUR, MINUTE } from "../src/rules/time.ts";
import { newWordProgress } from "../src/rules/words/wordProgress.ts";
import { reminderPlan } from "../src/server/collections/serverDocuments.ts";
import type { Mail } from "../src/server/mail/index.ts";
import { aPhone } from "./support/phone.ts";
import {
  callServer,
  databaseOfServer,
  documentsOfServer,
  eventually,
  followMail,
  restartServer,
} from "./support/server.ts";

const mails = vi.hoisted(() => [] as (Mail & { readonly sent: number })[]);
vi.mock("../src/server/mail/index.ts", async (importOriginal) => ({
  ...(await importOriginal<object>()),
  openMail: () => async (mail: Mail) => void mails.push({ ...mail, sent: Date.now() }),
}));

/** A Monday. */
const START = Date.parse("2027-03-01T00:00:00Z");
const END = Date.parse("2027-04-08T00:00:00Z");
/** The server rests from Sunday to Tuesday. */
const REST = { from: Date.parse("2027-04-04T20:00:00Z"), to: Date.parse("2027-04-06T20:00:00Z") };
const NOON = 12;

vi.useFakeTimers({ toFake: ["Date"], now: START });
vi.stubGlobal("navigator", { language: "en", userAgent: "" });

/** What the server does again and again. */
const jobs: (() => void)[] = [];
const { setInterval } = globalThis;
vi.stubGlobal("setInterval", (job: () => void, time: number) => {
  if (time >= MINUTE) jobs.push(job);
  return setInterval(job, time);
});

interface Life {
  readonly who: string;
  readonly zone: string;
  /** Days of March and April, "03-08", on which they open the app at noon, and learn ten words. */
  readonly learns: readonly string[];
  readonly settings?: Data;
  readonly isConfirmed?: false;
  /** "03-15 09h Your week with Vexilo" */
  readonly hears: readonly string[];
}

const ONLY_REPORTS = { daily_reminder: false, send_reminders: [false, false] };
const WEEK = ["03-09", "03-10", "03-11"];

const LIVES: readonly Life[] = [
  ...[
    "Pacific/Kiritimati",
    "Asia/Kolkata",
    // The clocks change on the 14th.
    "America/Los_Angeles",
    "Pacific/Honolulu",
  ].map((zone) => ({
    who: `somebody in ${zone}`,
    zone,
    learns: WEEK,
    settings: ONLY_REPORTS,
    hears: ["03-15 09h Your week with Vexilo"],
  })),
  {
    who: "ten days of a month",
    zone: "Europe/Vienna",
    learns: ["03-02", "03-03", ...WEEK, "03-16", "03-22", "03-24", "03-27", "03-28"],
    settings: { ...ONLY_REPORTS, daily_reminder_time: "21:00" },
    hears: [
      "03-15 21h Your week with Vexilo",
      "03-29 21h Your week with Vexilo",
      "04-01 21h Your month with Vexilo",
    ],
  },
  {
    who: "a report that was due while the server rested",
    zone: "Asia/Shanghai",
    learns: ["03-31", "04-01", "04-02"],
    settings: ONLY_REPORTS,
    hears: ["04-07 04h Your week with Vexilo"],
  },
  {
    who: "a day, and never again",
    zone: "America/Los_Angeles",
    learns: ["03-08"],
    hears: [
      "03-09 09h Time for some Chinese",
      "03-09 19h Keep your streak of 1 day",
      ...["10", "11", "12", "13", "14", "15"].map((date) => `03-${date} 09h Time for some Chinese`),
      "03-18 09h Your words are waiting",
      "03-28 09h Your words are waiting",
    ],
  },
  {
    who: "no reports",
    zone: "Europe/Vienna",
    learns: WEEK,
    settings: { ...ONLY_REPORTS, send_study_report: false },
    hears: [],
  },
  { who: "an address of somebody else", zone: "Europe/Vienna", learns: WEEK, isConfirmed: false, hears: [] },
];

/** What was begun has come to its end. */
async function rest() {
  const documents = documentsOfServer();
  for (let turns = 0, { v } = documents; turns < 20; turns++) {
    await new Promise(setImmediate);
    if (documents.v !== v) [turns, v] = [0, documents.v];
  }
}

async function doJobs() {
  for (const job of jobs) job();
  await rest();
}

async function restart() {
  jobs.length = 0;
  await restartServer();
}

let people = 0;

async function signUp(isConfirmed = true) {
  const email = `p${people++}@example.org`;
  const { answer, cookie } = await callServer("signUp", { email, password: "correct horse" }, "");
  const account = answer as Account;
  const link = mails.find(({ to }) => to === email)!.button!.address;
  if (isConfirmed) await followMail(link, cookie);
  const { uid } = account;
  return { email, uid, account, phone: aPhone({ uid, cookie }) };
}

type Member = Awaited<ReturnType<typeof signUp>>;

async function aPerson(life: Life) {
  const person = await signUp(life.isConfirmed);
  const path = userSettings.at(person.uid);
  if (life.settings) await documentsOfServer().put({ do: "merge", path, data: life.settings });
  return { ...life, ...person };
}
type TestPerson = Awaited<ReturnType<typeof aPerson>>;

const localTime = (moment: number, timeZone: string) =>
  `${dayOf(moment, timeZone).slice(5)} ${new Date(moment).toLocaleTimeString("sv-SE", { timeZone }).slice(0, 2)}h`;

/** The app is open for a moment. */
async function learn({ uid, account, phone, zone }: TestPerson) {
  vi.stubEnv("TZ", zone);
  const cloud = await phone.aTab();
  const learner = new Learner(
    {
      uid,
      cloud,
      area: () => new MemoryArea() as never,
      now: Date.now,
      random: Math.random,
      reportError: (tag, error) => phone.reported.push(`${tag}: ${String(error)}`),
    },
    account,
  );
  learner.use(statisticsState);
  learner.use(daysOfUse);
  learner.use(visits);
  await eventually(() => expect(learner.days.value).toBeDefined());
  for (const word of "一二三四五六七八九十") {
    const before = newWordProgress(word, 1, Date.now());
    learner.days.noteAnswer(before, { ...before, userWordLevel: 0 }, true);
  }
  await eventually(() => {
    // The last thing that a phone says at its start.
    const { due } = documentsOfServer().read(reminderPlan.at(uid, "absence_reminder")) ?? {};
    expect([Number(due) > Date.now() + 9 * DAY, cloud.waiting]).toEqual([true, 0]);
  });
  await learner.close();
  vi.unstubAllEnvs();
}

test("each mail comes once, to the right person, at the right hour where they live", async () => {
  const people: TestPerson[] = [];
  for (const life of LIVES) people.push(await aPerson(life));
  mails.length = 0;
  const streaks = new Set<unknown>();
  const isOpen = ({ zone, learns }: TestPerson) =>
    learns.some((day: Day) => localTime(Date.now(), zone) === `${day} ${NOON}h`);
  for (let hour = START; hour < END; hour += HOUR) {
    if (hour === REST.from) hour = REST.to;
    vi.setSystemTime(hour);
    if (hour === REST.to || hour % (10 * DAY) === 0) await restart();
    await doJobs();
    for (const person of people.filter(isOpen)) await learn(person);
    for (const { uid } of people) streaks.add(documentsOfServer().read(userProfile.at(uid))?.streak);
  }
  const heard = people.map(({ who, email, zone }) => ({
    who,
    hears: mails
      .filter(({ to }) => to === email)
      .map(({ sent, subject }) => `${localTime(sent, zone)} ${subject}`),
  }));
  expect(heard).toEqual(LIVES.map(({ who, hears }) => ({ who, hears })));
  expect(people.flatMap(({ phone }) => phone.reported)).toEqual([]);
  // Friends see that a streak is over, though nobody has written anything.
  const last = people.map(({ uid }) => documentsOfServer().read(userProfile.at(uid))?.streak);
  expect([streaks.has(3), new Set(last)]).toEqual([true, new Set([0])]);
});

/** The app is open for one question. */
async function ask<Answer>({ phone }: Member, question: (cloud: CloudClient) => Promise<Answer>) {
  const cloud = await phone.aTab();
  const answer = await question(cloud);
  await cloud.close();
  return answer;
}

test("a lesson is there from its first day on and closes in time; of the end of the class each student hears once", async () => {
  const [wei, mei, li] = [await signUp(), await signUp(), await signUp()];
  databaseOfServer().exec(`UPDATE accounts SET role = 'teacher' WHERE uid = '${wei.uid}'`);
  const [classId, textId, name] = ["c1", "qwertzuiopasdfghjkly", "Tea"];
  const today = Math.ceil(Date.now() / DAY) * DAY;
  const dates = { startingDate: today + 16 * HOUR, deadline: today + 2 * DAY };
  const assign = (isNew: boolean, later = 0) =>
    ask(wei, (cloud) =>
      cloud.call("assignLesson", { classId, textId, ...dates, deadline: dates.deadline + later, isNew }),
    );
  await ask(wei, async (cloud) => {
    await cloud.call("openClass", { classId, name });
    const article = {
      title: "茶",
      text: "我喝茶。",
      category: "food",
      date: "2027-03-01",
      isDialogue: false,
    };
    await cloud.call("createArticle", { id: textId, ...article });
    await eventually(() =>
      expect(documentsOfServer().read(privateText.at(textId))).toMatchObject({ stable: true }),
    );
  });
  expect(await assign(true)).toEqual({ success: true });
  const { link } = teacherClass.fromCloud(documentsOfServer().read(teacherClass.at(wei.uid, classId)));
  for (const student of [mei, li])
    await ask(student, (cloud) => cloud.call("joinClass", { classId, teacherId: wei.uid, key: link }));

  const expectThere = (isThere: boolean) =>
    eventually(() => {
      const lists = [mei, li].map(({ uid }) =>
        textRows.fromCloud(documentsOfServer().read(sharedRows.at(uid))),
      );
      expect(lists.map(({ rows }) => textId in rows)).toEqual([isThere, isThere]);
    });
  for (const [moment, isThere, change] of [
    [dates.startingDate - HOUR, false, { success: true }],
    [dates.startingDate, true, { success: true }],
    // It can still be handed in.
    [dates.deadline + DAY, true, { success: false, error: "This lesson is closed" }],
  ] as const) {
    vi.setSystemTime(moment);
    await doJobs();
    await expectThere(isThere);
    expect(await assign(false, moment - today)).toEqual(change);
  }

  // The answer to the first call was lost.
  for (let time = 0; time < 2; time++) await ask(wei, (cloud) => cloud.call("deleteClass", { classId }));
  await expectThere(false);
  await restartServer();
  await doJobs();
  for (const { uid } of [mei, li]) {
    const { latest } = noticeList.fromCloud(documentsOfServer().read(noticeList.at(uid)));
    expect(latest.map(({ title, body }) => [title, body.split(",")[0]])).toEqual([
      [name, "This class has ended"],
    ]);
  }
});
