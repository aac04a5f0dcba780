import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { addDays, dayOf } from "../../rules/calendar.ts";
import { HOUR, pause } from "../../rules/time.ts";
import type { Accounts } from "../accounts/index.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { Ledger } from "../limits/index.ts";
import type { Mail } from "../mail/index.ts";
import { momentAt, nextAt } from "./localTime.ts";
import { Notices } from "./notices.ts";
import { isPushAddress, openPush, type PushResult } from "./push.ts";
import { Reminders } from "./reminders.ts";

const at = (text: string) => Date.parse(`${text}:00Z`);

/** A learner in Vienna (UTC+1 in winter) whose phone has one push registration. */
async function aServer({
  settings = {},
  /** Apps of the person are open, and somebody looks at one. */
  isOpen = false,
  isInView = true,
  deletedAt = null as number | null,
  emailVerified = true,
  pushed = "sent" as PushResult | Promise<PushResult>,
} = {}) {
  const clock = { now: at("2027-01-31T12:00") };
  const documents = new Documents(openDatabase(":memory:"), () => clock.now);
  const told: string[] = [];
  const mails: Mail[] = [];
  const mailServer = { isAway: false };
  const notices = new Notices({
    accounts: {
      get: () => ({ email: "mei@example.org", emailVerified, deletedAt }),
      payerOf: (uid: string) => ({ network: "school", crowd: "school", uid }),
    } as unknown as Accounts,
    documents,
    ledger: new Ledger(() => clock.now),
    now: () => clock.now,
    publicUrl: "https://vexilo.test",
    async sendMail(mail) {
      if (mailServer.isAway) throw new Error("away");
      mails.push(mail);
    },
    showNow: (_, notice, inView) =>
      isOpen && isInView === inView && told.push(`now: ${notice.title as string}`) > 0,
    push: {
      publicKey: "key",
      async send(token: string, { title }: Data) {
        told.push(`${token}: ${title as string}`);
        return pushed;
      },
    },
    reportError: () => {},
  });
  await documents.put(
    { do: "set", path: "athena/mei", data: { timezone: "Europe/Vienna" } },
    { do: "set", path: "users/mei/private/data", data: { send_reminders: [true, false], ...settings } },
    { do: "set", path: "users/mei/private/data_access", data: { tokens: ["phone"] } },
  );
  const reminders = new Reminders({ documents, notices, now: () => clock.now, reportError: () => {} });
  const passHours = async (hours: number) => {
    for (let hour = 0; hour < hours; hour++) {
      clock.now += HOUR;
      await reminders.sendDue();
    }
  };
  return { documents, notices, reminders, told, mails, mailServer, passHours, clock };
}

test("the daily reminder comes at the learner's own time, every day, until it is switched off", async () => {
  const { reminders, told, passHours, documents } = await aServer({
    settings: { daily_reminder_time: "08:30" },
  });
  await reminders.hear("mei", "daily_reminder");
  await reminders.hear("mei", "app_opened");
  await passHours(19);
  expect(told).toEqual([]);
  await passHours(1);
  expect(told).toEqual(["phone: Time for some Chinese"]);
  await passHours(24);
  expect(told).toHaveLength(2);
  await documents.put({ do: "merge", path: "users/mei/private/data", data: { daily_reminder: false } });
  await passHours(48);
  expect(told).toHaveLength(2);
});

test("a streak is called to mind only while it is in danger", async () => {
  const { reminders, told, passHours, documents, clock } = await aServer();
  const study = () => {
    const today = dayOf(clock.now, "Europe/Vienna");
    const days = [0, 1, 2, 3, 4].map((ago) => [addDays(today, -ago), [10, 0]]);
    const data = { day_progress: Object.fromEntries(days) };
    return documents.put({ do: "set", path: "users/mei/private/progress", data });
  };
  await study();
  await reminders.hear("mei", "streak_reminder");
  await passHours(29);
  expect(told).toEqual([]);
  await passHours(2);
  expect(told).toEqual(["phone: Keep your streak of 5 days"]);

  await reminders.hear("mei", "streak_reminder");
  await passHours(10);
  await study();
  await passHours(24);
  expect(told).toHaveLength(1);
});

test("who tries a notice reads what it would say to them", async () => {
  const { reminders } = await aServer();
  const titles = ["streak_reminder", "abscence_week", "welcome"].map(
    (kind) => reminders.exampleOf("mei", kind)?.title,
  );
  expect(titles).toEqual(["Keep your streak of 1 day", "Your words are waiting", undefined]);
});

test("somebody who stays away hears of us for a week and three times more, then no longer", async () => {
  const { reminders, told, passHours } = await aServer();
  await reminders.hear("mei", "app_opened");
  await reminders.hear("mei", "absence_reminder");
  await passHours(24 * 60);
  expect(told.filter((notice) => notice.includes("Time for some Chinese"))).toHaveLength(7);
  expect(told.filter((notice) => notice.includes("Your words are waiting"))).toHaveLength(3);
});

test("a server that was away at the hour of a reminder sends none in the night", async () => {
  const { reminders, told, passHours, clock } = await aServer();
  await reminders.hear("mei", "daily_reminder");
  clock.now += 31 * HOUR;
  await passHours(1);
  expect(told).toEqual([]);
  await passHours(24);
  expect(told).toHaveLength(1);
});

test("open apps show it themselves; a registration that ended is forgotten, and a mail goes instead", async () => {
  const open = await aServer({ isOpen: true });
  await open.reminders.hear("mei", "daily_reminder");
  await open.passHours(24);
  expect(open.told).toEqual(["now: Time for some Chinese"]);
  expect(open.documents.read("users/mei/private/notices")).toMatchObject({
    latest: [{ title: "Time for some Chinese", address: "/practice/review" }],
  });

  const ended = await aServer({ pushed: "gone", settings: { send_reminders: [true, true] } });
  await ended.reminders.hear("mei", "daily_reminder");
  await ended.passHours(24);
  await vi.waitFor(() => expect(ended.mails).toHaveLength(1));
  expect(ended.documents.read("users/mei/private/data_access")).toEqual({ tokens: [] });
});

test("a push service that says nothing keeps nobody else's reminder back", async () => {
  const { reminders, told, passHours, documents } = await aServer({ pushed: new Promise(() => {}) });
  const others = Array.from({ length: 30 }, (_, n) => `${n}`);
  for (const uid of [...others, "mei"]) {
    await documents.put({ do: "set", path: `users/${uid}/private/data_access`, data: { tokens: [uid] } });
    await reminders.hear(uid, "daily_reminder");
  }
  await passHours(24);
  await vi.waitFor(() => expect(told).toContain("mei: Time for some Chinese"));
});

test("a tab forgotten in the background keeps nothing from the phone; who deletes the account hears nothing", async () => {
  const notice = { title: "Answer", body: "", address: "/" };
  const hear = async (person: Parameters<typeof aServer>[0]) => {
    const { notices, told, mails } = await aServer(person);
    await notices.notify("mei", notice, [true, true]);
    return [told, mails.length];
  };
  const background = { isOpen: true, isInView: false };
  expect(await hear(background)).toEqual([["phone: Answer"], 0]);
  expect(await hear({ ...background, pushed: "gone" })).toEqual([["phone: Answer", "now: Answer"], 1]);
  expect(await hear({ isOpen: true, deletedAt: 1 })).toEqual([[], 0]);
});

test("no text that somebody sends silences what comes after it", async () => {
  const { documents, notices, told } = await aServer();
  const path = "users/mei/private/notices";
  const long = { title: "茶".repeat(400_000), body: "🍵".repeat(250_000), address: "/", date: 1 };
  // As it was once kept.
  await documents.put({ do: "set", path, data: { latest: [long] } });
  await notices.notify("mei", long, [true, false]);
  await notices.notify("mei", { title: "Answer from support", body: "", address: "/support" }, [true, false]);
  expect(told.at(-1)).toBe("phone: Answer from support");
  const kept = JSON.stringify(documents.read(path));
  expect([kept.length < 2000, kept.isWellFormed()]).toEqual([true, true]);
});

test("an answer waits for a mail server that is away, comes once, and not any more after a day", async () => {
  const { documents, notices, mails, mailServer, clock } = await aServer({ pushed: "failed" });
  const answerWhileAway = async () => {
    mailServer.isAway = true;
    notices.notifySoon("mei", { title: "Answer from support", body: "", address: "/support" }, [true, true]);
    await pause(100);
  };
  await answerWhileAway();
  expect(documents.pathsFrom("untold/")).toHaveLength(1);
  mailServer.isAway = false;
  await vi.waitFor(() => expect(documents.pathsFrom("untold/")).toEqual([]), 5000);
  expect(mails.map(({ subject }) => subject)).toEqual(["Answer from support"]);
  expect(documents.read("users/mei/private/notices")?.latest).toHaveLength(1);

  await answerWhileAway();
  clock.now += 24 * HOUR;
  mailServer.isAway = false;
  await vi.waitFor(() => expect(documents.pathsFrom("untold/")).toEqual([]), 5000);
  expect(mails).toHaveLength(1);
});

test("strangers are heard of ten times a day, people whom one follows fifty times", async () => {
  const { documents, notices, told, clock } = await aServer();
  await documents.put({ do: "set", path: "users/mei", data: { following: ["bo"] } });
  const heard = async (from: string, times = 12) => {
    told.length = 0;
    const notice = { title: from, body: "", address: "/" };
    for (let n = 0; n < times; n++) notices.notifyOf(from, "mei", notice);
    // Saved after them.
    await documents.put({ do: "merge", path: "users/mei", data: {} });
    await vi.waitFor(() => expect(documents.pathsFrom("untold/")).toEqual([]), 60_000);
    return told.length;
  };
  expect([await heard("eve"), await heard("bo"), await heard("eve")]).toEqual([10, 12, 0]);
  expect(await heard("bo", 60)).toBe(38);
  clock.now += 24 * HOUR;
  expect(await heard("eve")).toBe(10);
});

/** What the phone keeps of a month in which these words were studied: `{ "04": "你好" }`. */
const wordsOn = (days: Record<string, string>) => ({
  hsk1: {
    studied: Object.fromEntries(Object.entries(days).map(([date, words]) => [date, Array.from(words)])),
  },
});

test("each week and month in which there is something to tell brings one report, and it tells of no other", async () => {
  const { reminders, mails, clock, documents, passHours } = await aServer();
  await documents.put(
    { do: "set", path: "users/mei/cn_user_progress_words/2027_01", data: wordsOn({ 24: "水", 31: "你好" }) },
    {
      do: "set",
      path: "users/mei/cn_user_progress_words/2027_02",
      data: wordsOn({ "04": "好茶", 28: "大" }),
    },
    {
      do: "set",
      path: "users/mei/cn_user_progress_articles/2027_02",
      data: { hsk1: { completed: { "01": ["8031", "8032"] } } },
    },
    { do: "set", path: "users/mei/private/progress", data: { day_progress: { "2027-02-07": [12, 0] } } },
  );
  const texts = () =>
    mails.splice(0).map(({ subject, text }) => `${subject}: ${text.split("\n\nYou can")[0]}`);
  // Sunday: the third day of use of this week. Wednesday: that of the next one.
  for (let time = 0; time < 3; time++) await reminders.hear("mei", "progress_report_week");
  await passHours(18);
  expect(texts()).toEqual([]);
  await passHours(3);
  expect(texts()).toEqual(["Your week with Vexilo: Words studied: 2"]);
  clock.now = at("2027-02-03T12:00");
  await reminders.hear("mei", "progress_report_week");
  await reminders.hear("mei", "progress_report_month");
  // A server that was away sends it when it is back.
  clock.now = at("2027-02-08T23:00");
  await passHours(1);
  expect(texts()).toEqual([
    "Your week with Vexilo: Words studied: 2\n\nLessons and articles completed: 2\n\nDays with 10 words or more: 1",
  ]);
  await reminders.hear("mei", "progress_report_week");
  await passHours(24 * 21);
  expect(texts()).toEqual([
    "Your month with Vexilo: Words studied: 3\n\nLessons and articles completed: 2\n\nDays with 10 words or more: 1",
  ]);
});

test("a report waits for a mail server that is away, and comes once; what never works has an end", async () => {
  const hear = async (hoursAway: number) => {
    const { reminders, mails, mailServer, documents, passHours } = await aServer();
    const path = "users/mei/cn_user_progress_words/2027_01";
    await documents.put({ do: "set", path, data: wordsOn({ 31: "你好" }) });
    await reminders.hear("mei", "progress_report_week");
    mailServer.isAway = true;
    await passHours(hoursAway);
    mailServer.isAway = false;
    await passHours(48);
    return [mails.length, documents.pathsFrom("reminders/").length];
  };
  expect([await hear(24), await hear(72)]).toEqual([
    [1, 0],
    [0, 0],
  ]);
});

test("whoever flies back into a week of which the report was told hears of it once", async () => {
  const { reminders, mails, documents, passHours } = await aServer();
  const path = "users/mei/cn_user_progress_words/2027_01";
  await documents.put({ do: "set", path, data: wordsOn({ 31: "你好" }) });
  await reminders.hear("mei", "progress_report_week");
  await passHours(21);
  // There it is still Sunday.
  await documents.put({ do: "set", path: "athena/mei", data: { timezone: "Pacific/Honolulu" } });
  await reminders.hear("mei", "progress_report_week");
  await passHours(48);
  expect(mails).toHaveLength(1);
});

test("reports go to confirmed addresses of people who want them", async () => {
  for (const wishes of [{ emailVerified: false }, { settings: { send_study_report: false } }]) {
    const { reminders, mails, documents, passHours } = await aServer(wishes);
    const path = "users/mei/cn_user_progress_words/2027_01";
    await documents.put({ do: "set", path, data: wordsOn({ 31: "你好" }) });
    await reminders.hear("mei", "progress_report_week");
    await passHours(48);
    expect(mails).toEqual([]);
  }
});

test.each([
  ["2027-01-31", "09:00", "Europe/Vienna", "2027-01-31T08:00"],
  ["2027-07-01", "09:00", "Europe/Vienna", "2027-07-01T07:00"],
  ["2027-03-28", "09:00", "Europe/Vienna", "2027-03-28T07:00"],
  ["2027-01-31", "00:30", "Asia/Kolkata", "2027-01-30T19:00"],
  ["2027-01-31", "09:00", "America/Los_Angeles", "2027-01-31T17:00"],
])("%s %s in %s is %s UTC", (day, time, zone, moment) => {
  expect(momentAt(day, time, zone)).toBe(at(moment));
  expect(nextAt(time, at(moment) - 1, zone)).toBe(at(moment));
  expect(nextAt(time, at(moment), zone)).toBeGreaterThan(at(moment) + 22 * HOUR);
});

test("notices go to push services only, signed with keys that stay", async () => {
  expect(isPushAddress("https://fcm.googleapis.com/fcm/send/x")).toBe(true);
  expect(isPushAddress("https://web.push.apple.com/x")).toBe(true);
  for (const address of [
    "http://fcm.googleapis.com/x",
    "https://fcm.googleapis.com.evil.test/x",
    "https://fcm.googleapis.com:8443/x",
    "https://169.254.169.254/",
    7,
  ]) {
    expect(isPushAddress(address), String(address)).toBe(false);
  }
  const folder = mkdtempSync(join(tmpdir(), "push-"));
  const send = vi.fn<() => Promise<number>>(async () => 410);
  const open = () => openPush(join(folder, "keys.json"), "mailto:a@b.cc", send);
  const push = open();
  expect(open().publicKey).toBe(push.publicKey);
  const tell = (p256dh = push.publicKey, endpoint = "https://fcm.googleapis.com/x") =>
    push.send(JSON.stringify({ endpoint, keys: { p256dh, auth: "a".repeat(22) } }), { title: "Hello" });
  expect([await tell(), await tell(undefined, "http://localhost/")]).toEqual(["gone", "gone"]);
  expect(send).toHaveBeenCalledOnce();
  // Who makes up keys stops nobody else's notices.
  send.mockResolvedValue(201);
  expect([await tell("a"), await tell()]).toEqual(["gone", "sent"]);
  // A service that doesn't answer is left alone for a while.
  send.mockRejectedValue(new Error("Timeout"));
  expect([await tell(), await tell()]).toEqual(["failed", "failed"]);
  expect(send).toHaveBeenCalledTimes(3);
  rmSync(folder, { recursive: true });
});
