/**
 * People with two phones each go through ten days as life has them: tunnels, flights, a tablet that lay in a drawer.
 * After each night all figures of all phones and of the server are the same, and they are those of what was really done.
 *
 * Here are a few days of one person; `PEOPLE=3 DAYS=10 SEED=7 npx vitest run tests/tenDays.test.ts` is a long run.
 */

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Account } from "../src/cloud/account.ts";
import type { CloudClient } from "../src/learner/cloud/cloudClient.ts";
import { Learner } from "../src/learner/learner.ts";
import { characterProgressStore } from "../src/learner/progress/characterProgressStore.ts";
import { ownFigures } from "../src/learner/progress/ownFigures.ts";
import { statisticsState } from "../src/learner/progress/statisticsState.ts";
import { MemoryArea } from "../src/learner/testing/index.ts";
import { visits } from "../src/learner/visits.ts";
import { type Day, dayOf, startOfWeek } from "../src/rules/calendar.ts";
import { type Chance, pick } from "../src/rules/chance.ts";
import { sum } from "../src/rules/lists.ts";
import { teacherClass } from "../src/rules/people/classes.ts";
import { userProfile } from "../src/rules/people/profiles.ts";
import { NO_COUNTS } from "../src/rules/study/dayProgress.ts";
import { endOf } from "../src/rules/study/progressReports.ts";
import { latestActivity } from "../src/rules/study/statistics.ts";
import { aWord, seededChance, wander, type Ways } from "../src/rules/testing/index.ts";
import { HOUR, SECOND } from "../src/rules/time.ts";
import { SHOWN_LEVELS } from "../src/rules/words/wordSchedule.ts";
import { ownTeacher } from "../src/server/collections/serverDocuments.ts";
import type { FunctionContext } from "../src/server/functionContext.ts";
import { daysOfStudent } from "../src/server/functions/daysOfStudent.ts";
import { summaryOfStudent } from "../src/server/functions/summaryOfStudent.ts";
import { progressReport } from "../src/server/notices/progressReport.ts";
import { studyDaysOf } from "../src/server/people/daysOfPerson.ts";
import { Training } from "../src/subjects/exercises/session/training.ts";
import { LearningPathState } from "../src/subjects/texts/path/learningPathState.ts";
import { aPhone } from "./support/phone.ts";
import { aGuest, documentsOfServer, eventually, restartServer } from "./support/server.ts";

const { PEOPLE = "1", DAYS = "4", SEED = "1" } = process.env;
const START = Date.parse("2027-01-27T06:00:00Z");
const STEPS_A_DAY = 12;

const WORDS = Array.from({ length: 60 }, (_, n) => {
  const word = String.fromCodePoint(0x4e00 + n) + String.fromCodePoint(0x5000 + n);
  // Some words have no level.
  return aWord(word, "yī èr", `meaning ${n}`, { hskLevel: n % 10 === 0 ? 0 : 1 });
});
const TEXTS = Array.from({ length: 12 }, (_, n) => ({
  text: { textId: String(8031 + n), hskLevel: 1, learningTextType: "lesson" } as const,
  countable: new Set(WORDS.slice(5 * n, 5 * n + 5).map(({ word }) => word)),
}));
const CITIES = [
  "Asia/Shanghai",
  "America/Los_Angeles",
  "Europe/Berlin",
  "Pacific/Auckland",
  "Pacific/Honolulu",
];

// The server takes its clock when it starts, before each test.
vi.useFakeTimers({ toFake: ["Date"], now: START });
beforeEach(() => void vi.stubGlobal("navigator", { language: "en", userAgent: "" }));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});
const pass = (time: number) => void vi.setSystemTime(Date.now() + time);

/** What somebody really did on a phone, whatever it knows of the other one. */
class Deeds {
  readonly studied = new Map<Day, Set<string>>();
  readonly completed = new Set<string>();
  sessions = 0;

  note(word: string) {
    const day = dayOf(Date.now());
    this.studied.set(day, (this.studied.get(day) ?? new Set()).add(word));
  }

  /** With those of another phone. */
  join({ studied, completed, sessions }: Deeds) {
    for (const [day, words] of studied)
      this.studied.set(day, new Set([...(this.studied.get(day) ?? []), ...words]));
    for (const text of completed) this.completed.add(text);
    this.sessions += sessions;
  }
}

const TEACHER = { uid: "wei", role: "teacher", guest: false, verified: true };

const path = (learner: Learner) => new LearningPathState(learner, 1, { levels: undefined });

/** A phone on which the app is open. */
async function aDevice(guest: { uid: string; cookie: string }, chance: Chance) {
  const phone = aPhone(guest);
  const areas = new Map<string, MemoryArea<never>>();
  const reported: string[] = [];
  const account = { uid: guest.uid, isGuest: true, role: "user" } as Account;
  let cloud: CloudClient;
  let learner: Learner;
  const open = async () => {
    cloud = await phone.aTab();
    learner = new Learner(
      {
        uid: guest.uid,
        cloud,
        area: (name) => {
          areas.set(name, areas.get(name) ?? new MemoryArea());
          return areas.get(name)!;
        },
        now: () => cloud.now(),
        random: chance,
        reportError: (tag, error) => reported.push(`${tag}: ${String(error)}`),
      },
      account,
    );
    learner.use(statisticsState);
    learner.use(characterProgressStore);
    learner.use(visits);
    learner.use(path);
  };
  await open();
  return {
    reported,
    deeds: new Deeds(),
    /** In a drawer. */
    isAway: false,
    get learner() {
      return learner;
    },
    get isOnline() {
      return phone.state.connected;
    },
    goOffline: phone.goOffline,
    goOnline: () => phone.goOnline(cloud),
    async openAgain() {
      await learner.close();
      await open();
    },
  };
}
type TestDevice = Awaited<ReturnType<typeof aDevice>>;

/** One sitting: a lesson or some words, to the end, or until the app is closed amid it. */
async function practise({ learner, deeds, openAgain }: TestDevice, chance: Chance) {
  const trained = chance() < 0.5 ? pick(TEXTS, chance) : undefined;
  const from = trained ? WORDS.filter(({ word }) => trained.countable.has(word)) : WORDS;
  const words = from.toSorted(() => chance() - 0.5).slice(0, 6);
  const material = { words, pool: WORDS, recent: [], plan: { flashCards: true } };
  const training = new Training(learner, { material, ...(trained && { trained }) });
  const isClosed = chance() < 0.5;
  for (let turn = 0; training.exercise && !(isClosed && turn > 4); turn++) {
    const { word, isIntroduction } = training.exercise;
    pass(10 * SECOND);
    const isRight = chance() < 0.85;
    if (!isIntroduction) {
      training.answer(word, isRight);
      if (isRight) deeds.note(word.word);
    }
    training.next();
  }
  if (!training.exercise) deeds.sessions++;
  if (training.completesText) deeds.completed.add(trained!.text.textId);
  if (isClosed) await openAgain();
}

/** All that a phone shows of somebody's study. */
function shownBy({ learner }: TestDevice) {
  learner.clock.look();
  const { days, wordProgress, textProgress } = learner;
  const { sections, extras } = learner.use(path);
  const counts = Object.entries(days.counts ?? {}).filter(([, { studied }]) => studied > 0);
  const sorted = <Record>(records: Iterable<readonly [string, Record]> = []) =>
    Object.fromEntries([...records].toSorted(([one], [other]) => (one < other ? -1 : 1)));
  return {
    ...ownFigures(learner),
    days: sorted(counts),
    week: days.week,
    sessions: learner.use(statisticsState).totalExerciseSessions,
    words: sorted(wordProgress.all),
    texts: sorted(textProgress.all),
    characters: sorted(learner.use(characterProgressStore).all),
    path: sections.map(({ entries, ...section }) => ({ ...section, ids: entries.map(({ id }) => id) })),
    completedOnPath: sum([...sections, extras].map(({ completed }) => completed)),
  };
}

/** What the server tells the teacher, the support and the mail at the end of a week, in the words of the phone. */
async function toldOf({ uid }: Learner) {
  const documents = documentsOfServer();
  const context = { documents, now: Date.now, person: TEACHER } as unknown as FunctionContext;
  const { wordsStudiedProgress, wordsLeveledProgress } = await daysOfStudent({ studentId: uid }, context);
  const { totalWordsStudied, hskWordsStudiedMap } = await summaryOfStudent({ studentId: uid }, context);
  const today = studyDaysOf(documents, uid).today;
  const count = (words: Readonly<Record<Day, readonly string[]>>) => new Set(words[today]).size;
  const mail = progressReport(documents, uid, "week", endOf("week", today))?.body;
  return {
    today: { studied: count(wordsStudiedProgress), leveled: count(wordsLeveledProgress) },
    support: latestActivity.in(documents, uid).counts?.[today] ?? NO_COUNTS,
    byWordLevel: totalWordsStudied,
    byHskLevel: Array.from({ length: 8 }, (_, level) => hskWordsStudiedMap[level] ?? [0, 0, 0, 0, 0]),
    mailed: Number(/Words studied: (\d+)/.exec(mail ?? "")?.[1] ?? 0),
  };
}

/** The same, as the phone shows it. */
function toldBy({ learner: { days, wordProgress, clock } }: TestDevice, deeds: Deeds) {
  clock.look();
  const today = days.counts![clock.today]!;
  const byHskLevel = wordProgress.counts!.byHskLevel.map((row) => [...row]);
  const monday = startOfWeek(clock.today);
  const ofWeek = [...deeds.studied].flatMap(([day, studied]) => (day >= monday ? [...studied] : []));
  return {
    today,
    support: today,
    byWordLevel: SHOWN_LEVELS.map((level) => sum(byHskLevel.map((row) => row[level]!))),
    byHskLevel,
    mailed: new Set(ofWeek).size,
  };
}

/** From the moment it happens: nothing waits for the end of a session or of the day. */
async function expectOneAnswer(devices: readonly TestDevice[]) {
  if (devices.some((device) => !device.isOnline)) return;
  const done = new Deeds();
  for (const { deeds } of devices) done.join(deeds);
  await eventually(async () => {
    for (const device of devices) {
      expect([isKnown(device), device.learner.cloud.waiting]).toEqual([true, 0]);
      expect(await toldOf(device.learner)).toEqual(toldBy(device, done));
      expect(await friendsSee(device)).toEqual(ownFigures(device.learner));
    }
  });
}

async function friendsSee({ learner: { cloud, uid } }: TestDevice) {
  const {
    streak = 0,
    totalWordsStudied = 0,
    totalArticlesCompleted = 0,
  } = userProfile.fromCloud(await cloud.read(userProfile.at(uid)));
  return { streak, totalWordsStudied, totalArticlesCompleted };
}

const isKnown = ({ learner: { wordProgress, textProgress, days } }: TestDevice) =>
  wordProgress.all !== undefined && textProgress.all !== undefined && days.value !== undefined;

/** What somebody with these phones could do next. */
function waysOf(devices: readonly TestDevice[], chance: Chance): Ways {
  const word = () => pick(WORDS, chance)!.word;
  const each = devices.flatMap((device, index): [string, Ways[string]][] => {
    const { learner, isOnline, isAway, goOffline, goOnline, openAgain } = device;
    const name = ["phone", "tablet"][index]!;
    const characters = learner.use(characterProgressStore);
    return [
      [`practises on the ${name}`, isKnown(device) && (() => practise(device, chance))],
      [`goes on with the ${name}`, isKnown(device) && (() => practise(device, chance))],
      [`saves a word on the ${name}`, () => learner.wordProgress.setSaved(word(), chance() < 0.7)],
      [`meets a word on the ${name}`, () => learner.wordProgress.meet(word())],
      [`writes on the ${name}`, () => characters.written(word()[0]!, word(), chance() < 0.8)],
      [`enters a tunnel with the ${name}`, isOnline && goOffline],
      [`leaves the tunnel with the ${name}`, !isOnline && !isAway && goOnline],
      [`opens the app on the ${name} again`, openAgain],
    ];
  });
  const fly = () => {
    for (const { goOffline } of devices) goOffline();
    pass(6 * HOUR);
    vi.stubEnv("TZ", pick(CITIES, chance));
  };
  const [, tablet] = devices as [TestDevice, TestDevice];
  const forget = () => {
    tablet.isAway = true;
    tablet.goOffline();
  };
  return {
    ...Object.fromEntries(each),
    "lets hours pass": () => pass(Math.round(chance() * 3 * HOUR)),
    flies: fly,
    "forgets the tablet in a drawer": !tablet.isAway && forget,
  };
}

/** All that is not in a drawer finds its line, and the server starts again. */
async function night(devices: readonly TestDevice[]) {
  await restartServer();
  for (const { goOnline } of devices) goOnline();
  await eventually(() => {
    for (const { learner } of devices)
      expect([learner.cloud.online, learner.cloud.waiting]).toEqual([true, 0]);
  });
  const [first, ...others] = devices as [TestDevice, ...TestDevice[]];
  first.learner.use(path).build();
  await eventually(() => {
    for (const other of others) expect(shownBy(other)).toEqual(shownBy(first));
  });
  await eventually(async () => expect(await friendsSee(first)).toEqual(ownFigures(first.learner)));
  return shownBy(first);
}

/** Nothing that was done on any phone is missing, and nothing counts twice. */
function expectAllOf(devices: readonly TestDevice[], shown: ReturnType<typeof shownBy>) {
  const done = new Deeds();
  for (const { deeds } of devices) done.join(deeds);
  const studied = Object.entries(shown.days).map(([day, words]) => [day, words.studied]);
  expect(Object.fromEntries(studied)).toEqual(
    Object.fromEntries([...done.studied].map(([day, words]) => [day, words.size])),
  );
  expect(shown.sessions).toBe(done.sessions);
  const lessons = done.completed.size;
  expect(shown).toMatchObject({ totalArticlesCompleted: lessons, completedOnPath: lessons });
}

test(
  "after each night all phones and the server say the same, and it is what was done",
  { timeout: 600_000 },
  async () => {
    // The teacher has no account.
    documentsOfServer().isGone = () => false;
    for (let person = 0; person < Number(PEOPLE); person++) {
      const chance = seededChance(Number(SEED) + person);
      const guest = await aGuest();
      await documentsOfServer().put(
        { do: "set", path: teacherClass.at(TEACHER.uid, "c1"), data: { students: [guest.uid] } },
        {
          do: "set",
          path: ownTeacher.at(guest.uid, TEACHER.uid),
          data: { enrolled_classes: { "en-zh": ["c1"] } },
        },
      );
      const devices = [await aDevice(guest, chance), await aDevice(guest, chance)];
      let before: Record<Day, number> = {};
      for (let day = 0; day < Number(DAYS); day++) {
        const isLast = day === Number(DAYS) - 1;
        // The tablet comes out of its drawer after some days.
        if (isLast || chance() < 0.3) for (const device of devices) device.isAway = false;
        await wander(STEPS_A_DAY, chance, {
          ways: () => waysOf(devices, chance),
          check: () => expectOneAnswer(devices),
        });
        const here = devices.filter(({ isAway }) => !isAway);
        const shown = await night(here);
        const studied = Object.fromEntries(
          Object.entries(shown.days).map(([on, words]) => [on, words.studied]),
        );
        expect(Object.keys(before).filter((on) => before[on]! > studied[on]!)).toEqual([]);
        before = studied;
        if (here.length === devices.length) expectAllOf(devices, shown);
        pass(8 * HOUR);
      }
      // In a drawer some questions wait for their answer, which is noted.
      expect(devices.flatMap(({ reported }) => reported).filter((fault) => !fault.startsWith("ask"))).toEqual(
        [],
      );
      for (const { learner } of devices) await learner.close();
    }
  },
);
