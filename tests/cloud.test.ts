import { expect, test } from "vitest";
import type { Data } from "../src/cloud/documents.ts";
import { ask } from "../src/learner/asking.ts";
import { Clock } from "../src/learner/clock.ts";
import type { Delivery, SeenDocuments } from "../src/learner/cloud/cloud.ts";
import type { CloudClient } from "../src/learner/cloud/cloudClient.ts";
import { WordProgressStore } from "../src/learner/progress/wordProgressStore.ts";
import { MemoryArea } from "../src/learner/testing/index.ts";
import { pause } from "../src/rules/time.ts";
import { characterProgress } from "../src/rules/words/characterProgress.ts";
import { answerWord } from "../src/rules/words/wordSchedule.ts";
import { aPhone } from "./support/phone.ts";
import { aGuest, deleteOnServer, documentsOfServer, eventually, restartServer } from "./support/server.ts";

/** Where somebody counts, as far as these tests care. */
const counter = (uid: string) => characterProgress.at(uid, "好");
const raise = characterProgress.change("timesCorrect", "inc", 1);

/** What a screen would show. */
function seen(tab: CloudClient, path: string) {
  const shown: { data?: Data | null; fromServer?: boolean; all: unknown[] } = { all: [] };
  tab.follow(path, {
    changed: (news) => {
      Object.assign(shown, news);
      shown.all.push(news.data?.timesCorrect);
    },
  });
  return shown;
}

test("a write shows at once, reaches the server once, and the other phone hears of it", async () => {
  const guest = await aGuest();
  const [phone, tablet] = [aPhone(guest), aPhone(guest)];
  const here = await phone.aTab();
  const there = await tablet.aTab();
  const path = counter(guest.uid);
  const shownThere = seen(there, path);
  const shownHere = seen(here, path);
  await eventually(() => expect([shownHere.data, shownThere.data]).toEqual([null, null]));

  const delivery = here.write({ do: "merge", path, changes: [raise] });
  expect(shownHere.data).toMatchObject({ timesCorrect: 1 });
  await delivery.delivered;
  await eventually(() => expect(shownThere.data).toMatchObject({ timesCorrect: 1 }));
  // No moment in which the server's answer and our own copy were added up.
  await eventually(() => expect(here.waiting).toBe(0));
  expect(new Set(shownHere.all)).toEqual(new Set([undefined, 1]));

  await expect(here.write({ do: "set", path: "stats/global", data: {} }).delivered).rejects.toThrow(
    "permission-denied",
  );
  await Promise.all([here.close(), there.close()]);
});

test("offline the phone answers from its copy, also after a restart, and delivers later", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const path = counter(guest.uid);
  const words = { collection: "learning_words", where: [["user_id", "==", guest.uid]] } as const;
  const word = (text: string) => `learning_words/${guest.uid} | ${text}`;
  const first = await phone.aTab();
  let known: SeenDocuments | undefined;
  first.followAll(words, { changed: (news) => (known = news) });
  const shownFirst = seen(first, path);
  await first.write(
    { do: "set", path, data: { timesCorrect: 1 } },
    { do: "set", path: word("a"), data: { level: 1 } },
  ).delivered;
  await eventually(() => {
    expect(known).toMatchObject({ fromServer: true, documents: { size: 1 } });
    expect(shownFirst).toMatchObject({ fromServer: true });
  });
  phone.goOffline();
  await eventually(() => expect(first.online).toBe(false));
  first.write({ do: "merge", path, changes: [raise] });
  await first.write({ do: "set", path: word("b"), data: { user_id: guest.uid } }).kept;
  await first.close();

  const second = await phone.aTab();
  expect(second.waiting).toBe(2);
  let list: SeenDocuments | undefined;
  second.followAll(words, { changed: (news) => (list = news) });
  const shown = seen(second, path);
  await eventually(() => expect(shown).toMatchObject({ data: { timesCorrect: 2 }, fromServer: false }));
  expect([...list!.documents.keys()]).toEqual([word("a"), word("b")]);
  expect(list!.fromServer).toBe(false);
  expect(await second.read(path)).toMatchObject({ timesCorrect: 2 });
  expect(await second.find(words)).toHaveLength(2);

  phone.goOnline(second);
  await eventually(() => expect(second.waiting).toBe(0));
  await eventually(() => expect(list!.fromServer).toBe(true));
  expect(shown.data).toMatchObject({ timesCorrect: 2 });
  expect(phone.reported).toEqual([]);
  await second.close();
});

test("an answer from a tunnel and a star set meanwhile both count, also for a word new to one phone", async () => {
  const guest = await aGuest();
  const [phone, tablet] = [aPhone(guest), aPhone(guest)];
  const tabs = [await phone.aTab(), await tablet.aTab()] as const;
  const [here, there] = tabs.map(
    (cloud) =>
      new WordProgressStore(
        {
          uid: guest.uid,
          cloud,
          area: () => new MemoryArea<never>(),
          now: () => cloud.now(),
          random: Math.random,
          reportError: (tag) => expect.fail(tag),
          ask,
        },
        new Clock(Date.now),
      ),
  ) as [WordProgressStore, WordProgressStore];
  const practise = (store: WordProgressStore, word: string) =>
    store.save(
      answerWord(
        store.records.get(word),
        { word, hskLevel: 1, exercise: "flashCard", isCorrect: true },
        Date.now(),
      ),
    );
  await Promise.all([here.ready, there.ready]);
  await practise(here, "好").delivered;
  await eventually(() => expect(there.records.get("好")).toBeDefined());

  phone.goOffline();
  await eventually(() => expect(tabs[0].online).toBe(false));
  await there.setSaved("好", true).delivered;
  practise(here, "好");
  await practise(there, "人").delivered;
  here.setSaved("人", true);
  phone.goOnline(tabs[0]);
  for (const store of [here, there]) {
    await eventually(() => {
      expect(store.records.get("好")).toMatchObject({ saved: true, exercisesCorrect: { flashCard: 2 } });
      expect(store.records.get("人")).toMatchObject({ saved: true, userWordLevel: 0, correctAtLevel: [1] });
    });
  }
  for (const store of [here, there]) store.close();
  await Promise.all(tabs.map((tab) => tab.close()));
});

/** Counts on a line that loses what the phone says, or what the server answers. It has come just as far as that. */
async function lose(
  phone: ReturnType<typeof aPhone>,
  lost: "questions" | "answers",
  path: string,
  count: () => Delivery,
) {
  const writes = () => phone.said.filter(([kind]) => kind === "write").length;
  const counted = () => documentsOfServer().read(path)?.timesCorrect;
  const before = [writes(), counted()];
  phone.state.lost = lost;
  const delivery = count();
  const hasCome = () => writes() !== before[0] && (lost === "questions" || counted() !== before[1]);
  await eventually(() => expect(hasCome()).toBe(true));
  return delivery;
}

test("what is taken back never happens, and when it was too late the phone says so", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const here = await phone.aTab();
  const path = counter(guest.uid);
  const count = () => here.write({ do: "merge", path, changes: [raise] });
  await count().delivered;

  const outcomes = { questions: "cancelled", answers: "done" };
  for (const [lost, outcome] of Object.entries(outcomes)) {
    const { delivered, cancel } = await lose(phone, lost as keyof typeof outcomes, path, count);
    phone.state.lost = undefined;
    cancel();
    const said = delivered.then(
      () => "done",
      (error: Error) => error.message,
    );
    expect(await said, lost).toBe(outcome);
  }
  phone.goOffline();
  await eventually(() => expect(here.online).toBe(false));
  const { delivered, cancel } = count();
  cancel();
  await expect(delivered).rejects.toThrow("cancelled");
  expect(here.waiting).toBe(0);
  phone.goOnline(here);
  await count().delivered;
  expect(await here.read(path)).toMatchObject({ timesCorrect: 3 });
  await here.close();
});

test.each([
  ["questions", true],
  ["answers", false],
] as const)(
  "what was taken back on a line that lost its %s isn't done again after a restart, and the phone says whether that came in time",
  async (lost, wasInTime) => {
    const guest = await aGuest();
    const phone = aPhone(guest);
    const first = await phone.aTab();
    const path = counter(guest.uid);
    const count = (tab: CloudClient) => tab.write({ do: "merge", path, changes: [raise] });
    await count(first).delivered;
    const { cancel } = await lose(phone, lost, path, () => count(first));
    phone.goOffline();
    cancel();
    await first.close();

    phone.state.lost = undefined;
    phone.goOnline();
    const second = await phone.aTab();
    await eventually(() => expect(phone.tookBack).toEqual([wasInTime]));
    await count(second).delivered;
    expect(await second.read(path)).toMatchObject({ timesCorrect: wasInTime ? 2 : 3 });
    await second.close();
    // It is told once.
    await (await phone.aTab()).close();
    expect(phone.tookBack).toEqual([wasInTime]);
  },
);

test("a function is carried out once, and its answer outlives the line", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const here = await phone.aTab();
  phone.state.lost = "answers";
  const { delivered } = here.act("shareProfile", guest.uid);
  const after = here.write({ do: "merge", path: counter(guest.uid), data: { timesCorrect: 1 } });
  await pause(100);
  phone.state.lost = undefined;
  phone.cut();
  phone.goOnline(here);
  expect(await delivered).toBe(await here.call("shareProfile", guest.uid));
  await after.delivered;
  const refused = here.act("openClass", { classId: "c", name: "C" }).delivered;
  await expect(refused).rejects.toThrow("permission-denied");
  await here.close();
});

test("what went while the phone was away is gone when it returns", async () => {
  const guest = await aGuest();
  const [phone, tablet] = [aPhone(guest), aPhone(guest)];
  const words = { collection: "learning_words", where: [["user_id", "==", guest.uid]] } as const;
  const word = (text: string) => `learning_words/${guest.uid} | ${text}`;
  const here = await phone.aTab();
  const there = await tablet.aTab();
  let list: SeenDocuments | undefined;
  here.followAll(words, { changed: (news) => (list = news) });
  for (const text of ["a", "b", "c"])
    await here.write({ do: "set", path: word(text), data: { level: 1 } }).delivered;
  phone.goOffline();
  await eventually(() => expect(here.online).toBe(false));
  await deleteOnServer(word("a"));
  await there.write({ do: "merge", path: word("b"), data: { level: 2 } }).delivered;
  phone.goOnline(here);
  await eventually(() => expect([...list!.documents.keys()]).toEqual([word("b"), word("c")]));
  expect(list!.documents.get(word("b"))).toMatchObject({ level: 2 });
  await Promise.all([here.close(), there.close()]);
});

test("a long list comes in parts, and after a break and a restart of the app the rest of it", async () => {
  const guest = await aGuest();
  const [phone, tablet] = [aPhone(guest), aPhone(guest)];
  const there = await tablet.aTab();
  // With long names, so that these come in parts, too.
  const word = (n: number) => `learning_words/${guest.uid} | ${n}${"字".repeat(100)}`;
  const levelReachedDate = Array<number>(40).fill(Date.now());
  const add = (first: number) =>
    there.write(
      ...Array.from(
        { length: 20 },
        (_, n) => ({ do: "set", path: word(first + n), data: { levelReachedDate } }) as const,
      ),
    ).delivered;
  await Promise.all(Array.from({ length: 75 }, (_, part) => add(20 * part)));
  const words = { collection: "learning_words", where: [["user_id", "==", guest.uid]] } as const;

  let list: SeenDocuments | undefined;
  const follow = async () => {
    const tab = await phone.aTab();
    tab.followAll(words, { changed: (news) => void (list = news) });
    return tab;
  };
  // The line breaks whenever two parts have come, and the phone asks for the next.
  let asked = 0;
  phone.state.heard = ([kind]) => {
    if (kind === "listen" && ++asked % 3 === 0) phone.goOffline();
  };
  const first = await follow();
  await eventually(() =>
    expect([list?.documents.size, first.online]).toEqual([expect.toSatisfy((size) => size > 100), false]),
  );
  const came = [...list!.documents.keys()];
  expect(list!.known).toBe(false);
  await first.close();
  await deleteOnServer(came[0]!);
  await there.write({ do: "merge", path: came[1]!, data: { level: 1 } }).delivered;

  phone.state.connected = true;
  const second = await follow();
  await eventually(() => {
    if (!second.online) phone.goOnline(second);
    expect(list).toMatchObject({ known: true, documents: { size: 1499 } });
  });
  expect(list!.documents.has(came[0]!)).toBe(false);
  expect(list!.documents.get(came[1]!)).toMatchObject({ level: 1 });
  const fromNothing = phone.said.filter(([kind, , , since]) => kind === "listen" && since === null);
  expect(fromNothing).toHaveLength(1);
  expect(phone.said.filter(([kind]) => kind === "names").length).toBeGreaterThan(1);
  expect(phone.reported).toEqual([]);
  await Promise.all([second.close(), there.close()]);
});

test("lost connections, restarts, a second tab and a restarted server: each of 300 taps counts once", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const path = counter(guest.uid);
  let tabs = [await phone.aTab(), await phone.aTab()];
  const tap = () => {
    for (const tab of tabs) tab.write({ do: "merge", path, changes: [raise] });
  };
  for (let i = 0; i < 150; i++) {
    tap();
    if (i % 10 === 3) phone.cut();
    if (i % 10 === 5) phone.goOnline(...tabs);
    if (i % 50 === 20) {
      await Promise.all(tabs.map((tab) => tab.close()));
      tabs = [await phone.aTab(), await phone.aTab()];
    }
    if (i === 100) {
      await restartServer();
    }
    await pause(3);
  }
  phone.goOnline(...tabs);
  await eventually(() => expect(tabs.map((tab) => tab.waiting)).toEqual([0, 0]));
  const shown = seen(tabs[0]!, path);
  await eventually(() => expect(shown).toMatchObject({ data: { timesCorrect: 300 }, fromServer: true }));
  expect(phone.reported).toEqual([]);
  await Promise.all(tabs.map((tab) => tab.close()));
});

test("what was just done when the app closes is there when it opens again", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const path = counter(guest.uid);
  phone.goOffline();
  phone.disk.pause = 300;
  const tap = (tab: CloudClient) => tab.write({ do: "merge", path, changes: [raise] });
  const before = await phone.aTab();
  tap(before);
  await before.close();
  const after = await phone.aTab();
  tap(after);
  phone.goOnline(after);
  const shown = seen(after, path);
  await eventually(() => expect(shown).toMatchObject({ data: { timesCorrect: 2 }, fromServer: true }));
  await after.close();
});

test("what was done in two tabs in a tunnel shows when the app opens again there, the latest last", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  phone.goOffline();
  const tabs = [await phone.aTab(), await phone.aTab()];
  const path = counter(guest.uid);
  for (const [turn, tab] of [...tabs, ...tabs].entries()) {
    await tab.write({ do: "set", path, data: { timesCorrect: turn } }).kept;
    await pause(2);
  }
  await Promise.all(tabs.map((tab) => tab.close()));
  const after = await phone.aTab();
  expect(await after.read(path)).toMatchObject({ timesCorrect: 3 });
  await after.close();
});

test("what the server took just before the phone ended the app counts once at the next start", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const path = counter(guest.uid);
  const before = await phone.aTab();
  const shown = seen(before, path);
  await eventually(() => expect(shown.fromServer).toBe(true));
  await before.write({ do: "merge", path, changes: [raise] }).delivered;
  await before.flush();
  phone.endTabs();
  phone.goOffline();
  const after = await phone.aTab();
  expect(await after.read(path)).toMatchObject({ timesCorrect: 1 });
  await Promise.all([before.close(), after.close()]);
});

test("on a full phone the app goes on, and what it writes still arrives", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest, { isFull: true });
  const tab = await phone.aTab();
  const path = counter(guest.uid);
  const shown = seen(tab, path);
  const { kept, delivered } = tab.write({ do: "merge", path, data: { timesCorrect: 1 } });
  await Promise.all([kept, delivered]);
  await eventually(() => expect(shown).toMatchObject({ data: { timesCorrect: 1 }, fromServer: true }));
  await tab.close();
  expect(phone.reported.join()).toContain("outbox: QuotaExceededError");
});

test("news that found no room on the phone comes again after a restart", async () => {
  const guest = await aGuest();
  const [phone, tablet] = [aPhone(guest), aPhone(guest)];
  const path = characterProgress.at(guest.uid, "好");
  const other = await tablet.aTab();
  const count = () =>
    other.write({ do: "merge", path, changes: [characterProgress.change("timesCorrect", "inc", 1)] })
      .delivered;
  const follow = (tab: CloudClient) => {
    const shown: { data?: Data | null; fromServer?: boolean } = {};
    tab.follow(path, { changed: (news) => void Object.assign(shown, news) });
    return shown;
  };
  await count();
  const first = await phone.aTab();
  const before = follow(first);
  await eventually(() => expect(before).toMatchObject({ data: { timesCorrect: 1 }, fromServer: true }));
  await first.flush();
  phone.disk.isFull = true;
  await count();
  await eventually(() => expect(before).toMatchObject({ data: { timesCorrect: 2 } }));
  await first.close();
  phone.disk.isFull = false;
  const second = await phone.aTab();
  const after = follow(second);
  await eventually(() => expect(after.fromServer).toBe(true));
  expect(after.data).toMatchObject({ timesCorrect: 2 });
  await Promise.all([second.close(), other.close()]);
});

test("a phone that was full and forgot how far it had counted loses no write, and sends none twice", async () => {
  const guest = await aGuest();
  const phone = aPhone(guest);
  const path = counter(guest.uid);
  const tap = (tab: CloudClient) => tab.write({ do: "merge", path, changes: [raise] });
  const first = await phone.aTab();
  await tap(first).delivered;
  phone.disk.isFull = true;
  await Promise.all([tap(first), tap(first)].map(({ delivered }) => delivered));
  await first.close();

  phone.disk.isFull = false;
  phone.goOffline();
  const second = await phone.aTab();
  await Promise.all([tap(second), tap(second), tap(second)].map(({ kept }) => kept));
  phone.goOnline(second);
  await eventually(() => expect(second.waiting).toBe(0));
  const shown = seen(second, path);
  await eventually(() => expect(shown).toMatchObject({ data: { timesCorrect: 6 }, fromServer: true }));
  await second.close();
});

test("a write that can never arrive is refused at once", async () => {
  const guest = await aGuest();
  const tab = await aPhone(guest).aTab();
  const path = counter(guest.uid);
  const giant = tab.write({ do: "merge", path, data: { character: "x".repeat(1_000_000) } });
  await expect(giant.delivered).rejects.toThrow("Too much");
  await tab.write({ do: "merge", path, data: { timesCorrect: 1 } }).delivered;
  expect(tab.waiting).toBe(0);
  await tab.close();
});
