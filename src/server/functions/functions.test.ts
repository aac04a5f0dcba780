import { expect, test, vi } from "vitest";
import type { Data, Value } from "../../cloud/documents.ts";
import type { FunctionName } from "../../cloud/functions.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { pause } from "../../rules/time.ts";
import type { Judge } from "../judging/judge.ts";
import { paidBy, payerOf, turn } from "../limits/index.ts";
import type { Person } from "../person.ts";
import { aServer } from "./testing.ts";

const DEVICE = ["id", "1.2", "7", "de-AT", "", "Phone 9", "17", "", "", "Europe/Vienna"];

test("an app that opens is noted with what the account says, not with what it claims", async () => {
  const { documents, call, aGuest } = aServer();
  const guest = aGuest();
  await call(guest, "announceMoment", "app_opened");
  const reminder = () => documents.read(`reminders/${guest.uid} daily_reminder`)?.due as number;
  const hourOfReminder = (timeZone: string) =>
    new Date(reminder()).toLocaleTimeString("sv-SE", { timeZone, hour: "2-digit", minute: "2-digit" });
  expect(hourOfReminder("UTC")).toBe("09:00");
  // The server stopped just when the address changed.
  const profile = `users/${guest.uid}`;
  await documents.put({ do: "set", path: profile, data: { email: "not-mine@example.org" } });
  expect(await call(guest, "introduceDevice", DEVICE)).toEqual([true, true]);
  expect(documents.read(profile)).not.toHaveProperty("email");
  expect(hourOfReminder("Europe/Vienna")).toBe("09:00");
  expect(documents.read(`athena/${guest.uid}`)).toMatchObject({
    country: "Austria",
    timezone: "Europe/Vienna",
    email: null,
    configured_for: 7,
  });
  expect(documents.read(`users/${guest.uid}/private/info`)).toMatchObject({
    device_info: { "Phone 9": { system_locale: "de-AT" } },
  });
  expect(await call(guest, "introduceDevice", DEVICE.with(9, "Mars"))).toEqual([true, true]);
  for (let n = 0; n < 30; n++) await call(guest, "introduceDevice", DEVICE.with(5, `Model ${n}`));
  const { device_info: devices } = documents.read(`users/${guest.uid}/private/info`)!;
  expect(Object.keys(devices as Data)).toEqual(Array.from({ length: 20 }, (_, n) => `Model ${n + 10}`));
});

test("a guest who asks for deletion is gone when the app has left", async () => {
  const { accounts, call, aGuest, forgottenUids } = aServer();
  const guest = aGuest();
  expect(await call(guest, "deleteAccount", null)).toBeNull();
  expect(forgottenUids).toEqual([]);
  await accounts.removeDue();
  expect(forgottenUids).toEqual([guest.uid]);
  expect(await call(guest, "introduceDevice", DEVICE)).toEqual([false, false]);
});

test("a language model hears the sentence and what belongs to it, and never of texts that somebody may not read", async () => {
  const judge = vi.fn<Judge>(async ({ sentence }) =>
    sentence.endsWith("吗")
      ? { isCorrect: true, correction: sentence, explanation: "" }
      : { isCorrect: false, correction: "你今天忙吗？", explanation: "吗 stands at the end." },
  );
  const { documents, call, aGuest } = aServer({ judge });
  const guest = aGuest();
  expect(await call(guest, "hasLanguageModel", null)).toBe(true);
  await documents.put({ do: "set", path: `users/${guest.uid}/private/data`, data: { hsk: 3 } });
  const own = (answer: string) => call(guest, "judgeSentence", [answer, true, ["忙", "今天"], "我很忙。"]);
  expect(await own("你今天忙吗")).toEqual([true, true, "你今天忙吗", ""]);
  expect(await own("吗你今天忙")).toEqual([true, false, "你今天忙吗？", "吗 stands at the end."]);
  expect(judge).toHaveBeenLastCalledWith({
    sentence: "吗你今天忙",
    words: ["今天", "忙"],
    example: "我很忙。",
    level: 3,
  });

  const words = ["妈妈", "，", "你", "今天", "忙", "吗", "？"];
  const text = (path: string, id: string, creator: string) => {
    const line = {
      id: `${id}_a`,
      group_id: "1",
      t_simplified: words,
      t_pinyin: words,
      translation: "Are you busy, Mum?",
    };
    const data = { title: "t", date: "2027-01-31", creator, sentences: [line] };
    return documents.put({ do: "set", path: `${path}/${id}`, data });
  };
  await text("cn_articles_lessons", "7", "");
  await text("cn_articles_private", "others", "bob");
  const order = (id: string, answer: string) => call(guest, "judgeWordOrder", [answer, id, "", true]);
  expect(await order("7_a", "妈妈今天你忙吗")).toEqual(["妈妈今天你忙吗", "", true, true]);
  expect(judge).toHaveBeenLastCalledWith({
    sentence: "妈妈今天你忙吗",
    words: ["妈妈", "你", "今天", "忙", "吗"],
    example: "妈妈，你今天忙吗？",
    level: 3,
    meaning: "Are you busy, Mum?",
  });
  judge.mockClear();
  // Phones go by their own rules then, also those with the app before this one.
  await expect(order("others_a", "妈妈今天你忙吗")).rejects.toThrow("Nobody can tell");
  await expect(order("7_a", "妈妈今天你忙吗忙吗")).rejects.toThrow("Nobody can tell");
  expect(judge).not.toHaveBeenCalled();
});

test("without a language model the phone's rules have to do", async () => {
  const { call, aGuest } = aServer();
  const guest = aGuest();
  expect(await call(guest, "hasLanguageModel", null)).toBe(false);
  expect(await call(guest, "judgeSentence", ["茶好喝", true, ["茶"], "我喝茶。"])).toEqual([
    false,
    false,
    "茶好喝",
    "",
  ]);
  await expect(call(guest, "judgeWordOrder", ["茶我喝", "7_a", "", true])).rejects.toMatchObject({
    code: "deadline-exceeded",
  });
});

test("what is only asked is no action, whose answer would be kept", async () => {
  const { callByCode, aGuest } = aServer();
  const judge = (isAction: boolean) => callByCode(aGuest(), "themis_v5", ["茶", true, [], "茶"], isAction);
  expect(await judge(false)).toEqual([false, false, "茶", ""]);
  await expect(judge(true)).rejects.toThrow("changes nothing");
});

test.each<[FunctionName, Value]>([
  ["introduceDevice", { time_zone: "Mars" }],
  ["judgeWordOrder", ["我喝茶", "7_a"]],
  ["deleteFeedback", "../users"],
  ["followUser", { profileUserId: 7 }],
  ["updateFamily", { add: ["ann", 7] }],
  ["openClass", { classId: "c1", name: " " }],
])("%s refuses an argument of another kind", async (name, argument) => {
  const { call, aGuest } = aServer();
  await expect(call(aGuest(), name, argument)).rejects.toMatchObject({ code: "invalid-argument" });
});

test("only administrators give roles, and not to themselves", async () => {
  const { call, aGuest } = aServer();
  const admin = { ...aGuest(), role: "admin", email: "head@example.org" } as const;
  const wish = { email: "mei@example.org", role: "teacher" };
  await expect(call(aGuest(), "setRole", wish)).rejects.toThrow("permission-denied");
  await expect(call(admin, "setRole", { ...wish, role: "emperor" })).rejects.toThrow("invalid-argument");
  await expect(call(admin, "setRole", { ...wish, email: " Head@example.org" })).rejects.toThrow(
    "failed-precondition",
  );
  expect(await call(admin, "setRole", wish)).toBe(false);
});

test("only administrators get the key of the drawings", async () => {
  const { call, aGuest } = aServer();
  const ask = (role: UserRole) => call({ ...aGuest(), guest: false, role }, "iconKey", null);
  await expect(ask("user")).rejects.toThrow("permission-denied");
  await expect(ask("teacher")).rejects.toThrow("permission-denied");
  expect(await ask("admin")).toMatchObject([null, null, null, { length: 32 }]);
});

const NOODLES = {
  id: "abcdefghijklmnopqrst",
  title: "面",
  text: "喝茶。",
  category: "food",
  date: "2027-01-31",
  isDialogue: false,
};

test("an article costs a token, once, and is refused when it is too long or none is left", async () => {
  const { documents, call, aPerson, aGuest } = aServer();
  const ann = aPerson("Ann");
  const meta = `users/${ann.uid}/private/meta`;
  const create = (change: object, person: Parameters<typeof call>[0] = ann) =>
    call(person, "createArticle", { ...NOODLES, ...change });
  expect([await create({}), await create({})]).toEqual([29, 29]);
  expect(documents.read(`cn_articles_private/${NOODLES.id}`)).toMatchObject({
    stable: false,
    creator: ann.uid,
  });
  for (const wrong of [
    { title: " " },
    { text: "茶".repeat(1001) },
    { category: "x" },
    { id: "../8031" },
    { date: "" },
  ])
    await expect(create({ id: "b".repeat(20), ...wrong })).rejects.toMatchObject({
      code: "invalid-argument",
    });
  const words = { id: "e".repeat(20), text: "茶\n".repeat(1300) };
  await expect(create(words, { ...ann, role: "editor" })).rejects.toThrow("invalid-argument");
  await expect(create({}, aPerson("Bob"))).rejects.toMatchObject({ code: "already-exists" });
  await expect(create({}, aGuest())).rejects.toMatchObject({ code: "permission-denied" });
  await documents.put({ do: "merge", path: meta, data: { create_remaining: 0 } });
  await expect(create({ id: "c".repeat(20) })).rejects.toMatchObject({ code: "resource-exhausted" });
  expect(await create({ id: "c".repeat(20) }, { ...ann, role: "admin" })).toBe(0);
  await documents.put({ do: "merge", path: meta, data: { create_remaining_validity: 0 } });
  expect(await create({ id: "d".repeat(20) })).toBe(29);
});

test("an edited article is saved by its author only, and never one that was deleted", async () => {
  const { documents, call, aPerson } = aServer();
  const [ann, bob] = [aPerson("Ann"), aPerson("Bob")];
  const path = `cn_articles_private/${NOODLES.id}`;
  const line = (id: string, word: string, translation: string, failed = false) => ({
    id,
    group_id: id,
    t_simplified: [word],
    t_pinyin: ["chá"],
    translation,
    failed,
  });
  const sentences = [
    line("a_1", "茶", "Tea"),
    line("a_2", "茶", "tea", true),
    line("a_3", "茶", "Hot tea", true),
  ];
  await documents.put({ do: "set", path, data: { creator: ann.uid, active: true, stable: true, sentences } });
  const { title: _, text: __, ...properties } = NOODLES;
  const save = (person: Person, change: object = {}) =>
    call(person, "updateArticle", { ...properties, hskLevel: 2, sentences, ...change });
  expect([await save(ann), await save(ann, { sections: [0, 2, 0] })]).toEqual([30, 29]);
  expect(documents.read(path)).toMatchObject({ hsk: 2, title: "茶", words: ["茶"], stable: false });
  await expect(save(bob)).rejects.toMatchObject({ code: "permission-denied" });
  // Editors look after lessons, not after what people write for themselves.
  await expect(save({ ...bob, role: "editor" })).rejects.toMatchObject({ code: "permission-denied" });
  await expect(save(ann, { sentences: [sentences[0]!] })).rejects.toMatchObject({ code: "invalid-argument" });
  await expect(save(ann, { sentences: [{}, ...sentences] })).rejects.toMatchObject({
    code: "invalid-argument",
  });

  const [title, ...others] = sentences;
  const wide = {
    ...title!,
    t_simplified: ["水", ...Array<string>(50).fill("")],
    t_pinyin: Array(51).fill(""),
  };
  await expect(save(ann, { sentences: [wide, ...others] })).rejects.toMatchObject({
    code: "invalid-argument",
  });

  await documents.put({ do: "merge", path, data: { stable: true } });
  const translations = { a_1: "Coffee", a_2: "Green tea" };
  await call(ann, "translateArticle", { id: NOODLES.id, translations });
  // Looking for its words would take minutes.
  const endless = { a_3: "book ".repeat(180_000) };
  await expect(
    call(ann, "translateArticle", { id: NOODLES.id, translations: endless }),
  ).rejects.toMatchObject({ code: "invalid-argument" });
  const lines = documents.read(path)?.sentences;
  expect(lines).toMatchObject([
    { translation: "Tea" },
    { translation: "Green tea", failed: false },
    { failed: true },
  ]);
  await documents.put({ do: "merge", path, data: { active: false } });
  await expect(save(ann)).rejects.toMatchObject({ code: "not-found" });
});

test("two people edit one text: what only one of them touched is joined, the same line is refused", async () => {
  const { documents, call, aPerson } = aServer();
  const ann = aPerson("Ann");
  const path = `cn_articles_private/${NOODLES.id}`;
  const line = (id: string, chinese: string, translation = "", group = id) => ({
    id,
    group_id: group,
    t_simplified: [chinese],
    t_pinyin: [""],
    translation,
    failed: translation === "",
  });
  const begun = [line("1", "茶"), line("2", "我喝茶。"), line("3", "他喝水。"), line("4", "再见。")];
  const asked = (question: string) => ({ question, group_id: "2", correct: "茶", incorrect: ["水"] });
  const begunQuestions = [asked("a"), asked("b")];
  const data = { creator: ann.uid, category: "food", stable: true, sentences: begun };
  await documents.put({ do: "set", path, data: { ...data, choice_questions: begunQuestions } });
  const save = (sentences: Data[], more: Data = {}) =>
    call(ann, "updateArticle", { id: NOODLES.id, begun, begunQuestions, sentences, ...more });
  const [title, second, third, last] = begun as unknown as [Data, Data, Data, Data];
  const stored = () => {
    const { sentences, ...others } = documents.read(path)!;
    return {
      ...others,
      lines: (sentences as { t_simplified: string[] }[]).map((one) => one.t_simplified[0]),
    };
  };

  // A line that reads differently has a new id.
  const choiceQuestions = [asked("A"), asked("b")];
  await save([title, line("x", "我爱喝茶。", "", "2"), third, line("n", "你呢？"), last], {
    category: "health",
    choiceQuestions,
    sections: [0, 2, 0, 1, 0],
  });
  await save([title, second, line("y", "他爱喝水。", "", "3")], {
    choiceQuestions: [asked("a"), asked("B")],
  });
  expect(stored()).toMatchObject({
    lines: ["茶", "我爱喝茶。", "他爱喝水。", "你呢？"],
    category: "health",
    choice_questions: [{ question: "A" }, { question: "B" }],
    // The words of the first one's lines are still looked up.
    stable: false,
    section_states: [0, 2, 0, 1],
  });
  for (const same of [
    [title, line("z", "我不喝茶。", "", "2"), third, last],
    [title, third, last],
    [title, second, third, { ...last, translation: "Bye.", failed: false }],
  ])
    await expect(save(same)).rejects.toMatchObject({ code: "failed-precondition" });
  await expect(save(begun, { choiceQuestions: [asked("?"), asked("b")] })).rejects.toThrow(
    "failed-precondition",
  );
  // Who doesn't say what they began with replaces all of it.
  await call(ann, "updateArticle", { id: NOODLES.id, sentences: [title, second] });
  expect(stored().lines).toEqual(["茶", "我喝茶。"]);
});

test("lines that somebody made up become no more, and bring nothing along but what people can edit", async () => {
  const { documents, call, aPerson } = aServer();
  const ann = aPerson("Ann");
  const path = `cn_articles_private/${NOODLES.id}`;
  const line = (id: string, more: Data = {}) => ({
    id,
    group_id: id,
    t_simplified: ["茶"],
    t_pinyin: ["chá"],
    ...more,
  });
  const sentences = [line("1"), line("2", { simplified_alt: ["茶叶"], words: { 茶: ["tea/chá//tea"] } })];
  await documents.put({ do: "set", path, data: { creator: ann.uid, stable: true, sentences } });
  const save = (argument: Data) => call(ann, "updateArticle", { id: NOODLES.id, ...argument });
  const stored = () => documents.read(path)?.sentences as Data[];

  const twins = (id: string) => Array.from({ length: 30 }, () => line(id));
  await save({ begun: twins("1"), sentences: [line("1"), ...twins("9")] });
  expect(stored().length).toBeLessThan(40);

  await documents.put({ do: "merge", path, data: { sentences } });
  const long = "x".repeat(9000);
  const hidden = { simplified_alt: [long], literal: [long], positions: { 0: [long] }, typed: "茶" };
  await save({ begun: sentences, sentences: [line("1"), line("2", { ...hidden, translation: "Tea!" })] });
  expect(stored()[1]).toMatchObject({ ...sentences[1], translation: "Tea!" });
  expect(JSON.stringify(stored()).length).toBeLessThan(1000);
  await save({
    sentences: [line("1"), line("2", { translation: long, failed: true, t_simplified: ["水"] })],
  });
  expect(stored()[1]).toMatchObject({ t_simplified: ["水"], translation: "" });
});

test("a hundred calls in one go leave others their turn, however little time they take", async () => {
  const { documents, call, aGuest } = aServer();
  const clock = vi.spyOn(performance, "now").mockReturnValue(0);
  const guests = Array.from({ length: 100 }, aGuest);
  paidBy(payerOf(guests[0]!, "there"), () => {
    for (const guest of guests) void call(guest, "announceMoment", "app_opened");
  });
  await paidBy(payerOf(aGuest(), "here"), turn);
  expect(documents.pathsFrom("reminders/").length).toBeLessThan(10);
  clock.mockRestore();
});

test("of a crowd's calls one is under way: after a wait it goes on outside of its turn", async () => {
  let underWay = 0;
  let most = 0;
  const { call, aGuest } = aServer({
    async judge() {
      most = Math.max(most, ++underWay);
      await pause(10);
      underWay--;
      return undefined;
    },
  });
  const callsFrom = (network: string) =>
    Array.from({ length: 10 }, () => {
      const guest = aGuest();
      return paidBy(payerOf(guest, network), () => call(guest, "judgeSentence", ["茶", true, [], "茶"]));
    });
  await Promise.all(callsFrom("there"));
  expect(most).toBe(1);
  await Promise.all([...callsFrom("there"), ...callsFrom("here")]);
  expect(most).toBe(2);
});

test("while somebody floods a function, a classmate is still answered", async () => {
  const { call, aGuest } = aServer();
  const [eve, ann] = [aGuest(), aGuest()];
  const ask = (guest: Person) =>
    paidBy(payerOf(guest, "school"), () => call(guest, "judgeSentence", ["茶", true, [], "茶"]));
  const flood = (calls: number) => {
    for (let n = 0; n < calls; n++) ask(eve).catch(() => {});
  };
  flood(10);
  const answer = ask(ann);
  flood(5100);
  await expect(answer).resolves.toHaveLength(4);
});
