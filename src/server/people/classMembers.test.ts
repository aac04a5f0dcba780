import { beforeEach, afterEach, expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import type { Argument, FunctionName, Reply } from "../../cloud/functions.ts";
import { classLessonArticle, teacherClass } from "../../rules/people/classes.ts";
import { entryFromRow, textRows } from "../../rules/texts/textListEntry.ts";
import { HOUR, DAY } from "../../rules/time.ts";
import { aServer } from "../functions/testing.ts";
import type { Person } from "../person.ts";
import { startReactions } from "../reactions/index.ts";
import { Rights } from "../rights/rights.ts";
import { leaveAllClasses, startDueLessons, tellEndOfClasses } from "./classMembers.ts";

const NOW = Date.parse("2027-02-03T12:00:00Z");

beforeEach(() => void vi.setSystemTime(NOW));
afterEach(() => void vi.useRealTimers());

const article = (creator: string): Data => ({
  title: "早安",
  date: "2027-01-31",
  hsk: 2,
  creator,
  stable: true,
  sentences: [
    { id: "l", group_id: "g", t_simplified: ["早安"], t_pinyin: ["zǎo'ān"], translation: "Morning" },
  ],
});

/** A teacher with a class, an article and two students. */
async function aClass() {
  const server = aServer();
  const { documents, aPerson } = server;
  const reactions = startReactions(documents, (tag, error) => {
    throw new Error(tag, { cause: error });
  });
  const teacher = aPerson("Wei", "teacher");
  const [tom, mila] = [aPerson("Tom"), aPerson("Mila")];
  const call = async <Name extends FunctionName>(person: Person, name: Name, argument: Argument<Name>) =>
    (await server.call(person, name, argument as Data)) as Reply<Name>;
  const own = { classId: "c1" };
  await call(teacher, "openClass", { ...own, name: "Panda & Co" });
  await documents.put({ do: "set", path: "cn_articles_private/t1", data: article(teacher.uid) });
  const keyNow = (classId = "c1") => teacherClass.in(documents, teacher.uid, classId).link;
  const join = (person: Person, key = keyNow(), classId = "c1") =>
    call(person, "joinClass", { classId, teacherId: teacher.uid, key });
  const assign = (startingDate: number, deadline: number, isNew = true, textId = "t1") =>
    call(teacher, "assignLesson", { ...own, textId, startingDate, deadline, isNew });
  const mayRead = (person: Person) => {
    try {
      new Rights(person).mayRead("cn_articles_private/t1", documents.read("cn_articles_private/t1"));
      return true;
    } catch {
      return false;
    }
  };
  /** Who may read the article, and finds it in the list of shared texts. */
  const readers = async () => {
    await reactions.settled();
    return Object.entries({ Tom: tom, Mila: mila }).flatMap(([name, person]) => {
      const rows = documents.read(`users/${person.uid}/articles/shared_1`)?.["0"] ?? {};
      const isListed = Object.hasOwn(rows as Data, "t1");
      return isListed === mayRead(person) ? (isListed ? name : []) : `${name} half`;
    });
  };
  return { ...server, call, own, teacher, tom, mila, join, keyNow, assign, readers, reactions };
}

test("students read a lesson from its first day on, as long as they are in the class", async () => {
  const { call, own, teacher, tom, mila, join, keyNow, assign, readers, documents, aPerson } = await aClass();
  await join(tom);
  expect(await assign(NOW + DAY, NOW + 2 * DAY)).toEqual({ success: true });
  expect(await readers()).toEqual([]);
  vi.setSystemTime(NOW + DAY + 1);
  await startDueLessons(documents);
  expect(await readers()).toEqual(["Tom"]);
  // Who comes after the deadline can still read it.
  vi.setSystemTime(NOW + 3 * DAY);
  await join(mila);
  expect(await readers()).toEqual(["Tom", "Mila"]);
  // The author's own list counts them as readers, and says that a class has it.
  const written = () => documents.read(`users/${teacher.uid}/articles/private_1`)?.["0"];
  expect(written()).toMatchObject({ t1: expect.arrayContaining(["18|2|3|0|2"]) });

  const change = (data: Data) => documents.put({ do: "merge", path: "cn_articles_private/t1", data });
  await change({ title: "晚安", hsk: 3, users: [mila.uid] });
  await readers();
  const lesson = () => documents.read(classLessonArticle.at(teacher.uid, "c1", "t1"));
  expect(lesson()).toMatchObject({ title: "晚安", hsk_level: 3, learning_text_type: "private" });
  const student = { ...own, teacherId: teacher.uid, studentId: tom.uid };
  const old = keyNow();
  await call(teacher, "removeStudent", student);
  expect(await readers()).toEqual(["Mila"]);
  // He might come back as somebody else.
  const lea = aPerson("Lea");
  const withoutKey = () => call(lea, "joinClass", { ...own, teacherId: teacher.uid });
  expect([await join(tom, old), await join(lea, old), await withoutKey()]).toEqual(
    Array(3).fill({ success: false, needsNewLink: true }),
  );
  expect(await join(mila, old)).toMatchObject({ success: true });
  await join(tom);
  expect(await readers()).toEqual(["Tom", "Mila"]);
  await call(teacher, "deleteClass", own);
  // The author named Mila in person.
  expect(await readers()).toEqual(["Mila"]);
  expect(written()).toMatchObject({ t1: expect.arrayContaining(["18|3|2|0|1"]) });
  expect([lesson(), documents.find({ collection: "invitation_links" })]).toEqual([null, []]);
});

test("all students hear that they are out of a class, or that it has ended", async () => {
  const { call, own, teacher, tom, mila, join, notices, documents, aPerson } = await aClass();
  const others = Array.from({ length: 20 }, (_, n) => aPerson(`student ${n}`));
  await join(tom);
  await join(mila);
  await call(teacher, "removeStudent", { ...own, teacherId: teacher.uid, studentId: tom.uid });
  const news = (uid: string) => [uid, "Panda & Co", "/"];
  await vi.waitFor(() => expect(notices).toEqual([news(tom.uid)]));
  const told: string[] = [];
  tellEndOfClasses({ documents, notices: { notifySoon: (uid) => void told.push(uid) } }, teacher.uid);
  expect(told).toEqual([mila.uid]);
  for (const student of others) await join(student);
  await call(teacher, "deleteClass", own);
  const all = [tom, mila, ...others].map(({ uid }) => news(uid));
  await vi.waitFor(() => expect(new Set(notices)).toEqual(new Set(all)));
});

test("students see until when homework is to be done, and when that changes", async () => {
  const { tom, join, assign, readers, documents } = await aClass();
  const deadline = () => {
    const { rows } = textRows.fromCloud(documents.read(`users/${tom.uid}/articles/shared_1`));
    return entryFromRow("t1", rows.t1, () => {})?.deadline;
  };
  await join(tom);
  await assign(NOW, NOW + DAY);
  await readers();
  expect(deadline()).toBe(NOW + DAY);
  await assign(NOW, NOW + 2 * DAY, false);
  await readers();
  expect(deadline()).toBe(NOW + 2 * DAY);
});

test("homework is new from its first day on, and another class that gets it later changes nothing", async () => {
  const { call, teacher, tom, mila, join, keyNow, assign, readers, documents } = await aClass();
  const dates = () =>
    [tom, mila].map(({ uid }) => {
      const { rows } = textRows.fromCloud(documents.read(`users/${uid}/articles/shared_1`));
      return Object.hasOwn(rows, "t1") ? entryFromRow("t1", rows.t1, () => {})?.date : undefined;
    });
  // The day begins where the student lives.
  await documents.put({ do: "merge", path: `athena/${tom.uid}`, data: { timezone: "Pacific/Auckland" } });
  await join(tom);
  await assign(NOW, NOW + DAY);
  await readers();
  expect(dates()).toEqual(["2027-02-04", undefined]);
  vi.setSystemTime(NOW + 7 * DAY);
  const other = { classId: "c2" };
  await call(teacher, "openClass", { ...other, name: "Tea" });
  await join(mila, keyNow("c2"), "c2");
  const week = { startingDate: NOW + 7 * DAY, deadline: NOW + 8 * DAY };
  await call(teacher, "assignLesson", { ...other, textId: "t1", ...week, isNew: true });
  await readers();
  expect(dates()).toEqual(["2027-02-04", "2027-02-10"]);
});

test("a deleted article is nobody's lesson any more", async () => {
  const { teacher, tom, join, assign, readers, documents } = await aClass();
  await join(tom);
  await assign(NOW, NOW + DAY);
  expect(await readers()).toEqual(["Tom"]);
  await documents.put({ do: "update", path: "cn_articles_private/t1", data: { active: false } });
  await readers();
  expect(documents.find({ collection: classLessonArticle.collection(teacher.uid, "c1") })).toEqual([]);
});

test("only own, finished articles are given, once, with dates that make sense", async () => {
  const { teacher, tom, assign, documents } = await aClass();
  const refusal = async (...asked: Parameters<typeof assign>) => {
    const answer = await assign(...asked);
    return answer.success ? null : answer.error;
  };
  const texts = { theirs: article(tom.uid), draft: { ...article(teacher.uid), stable: false } };
  for (const [id, data] of Object.entries(texts)) {
    await documents.put({ do: "set", path: `cn_articles_private/${id}`, data });
    expect(await refusal(NOW, NOW + DAY, true, id)).toMatch("can't be given");
  }
  expect(await refusal(NOW + DAY, NOW + HOUR)).toMatch("after the starting date");
  expect(await refusal(NOW - DAY, NOW - HOUR)).toMatch("lie ahead");
  expect(await refusal(NOW, NOW + DAY)).toBeNull();
  // The app asks again after a break; somebody else gives it once more.
  expect(await refusal(NOW, NOW + DAY)).toBeNull();
  expect(await refusal(NOW, NOW + 2 * DAY)).toMatch("already assigned");
  expect(await refusal(NOW + HOUR, NOW + DAY, false)).toMatch("has begun");
  expect(await refusal(NOW, NOW + 2 * DAY, false)).toBeNull();
});

test("teachers learn of their own students what they did for the class, and nobody else does", async () => {
  const { call, own, teacher, tom, mila, join, assign, documents } = await aClass();
  await join(tom);
  await assign(NOW, NOW + DAY);
  const progress = (id: string, data: Data) =>
    documents.put({
      do: "set",
      path: `cn_articles_user_progress/${tom.uid}_${id}`,
      data: { text_id: id, user_id: tom.uid, ...data },
    });
  // The teacher has corrected 旱 meanwhile.
  await documents.put({ do: "update", path: "cn_articles_private/t1", data: { words: ["早", "安"] } });
  await progress("t1", { words: ["旱", "早"], completed_date: NOW + 5 });
  await progress("secret", { words: ["药"], completed_date: NOW });
  const month = (days: Data) => ({ hsk1: { studied: days, leveled: {} }, hsk2: { studied: days } });
  await documents.put(
    { do: "set", path: `users/${tom.uid}/cn_user_progress_words/2027_02`, data: month({ "03": ["早"] }) },
    {
      do: "set",
      path: `users/${tom.uid}/cn_user_progress_words/2027_01`,
      data: month({ "31": ["好"], "02": ["久"] }),
    },
    {
      do: "set",
      path: `users/${tom.uid}/private/data_summary`,
      data: { words_studied: { hsk1: [1, 2, 0, 0, 0], hsk2: [4, 0, 0, 0, 1] } },
    },
  );
  const student = { studentId: tom.uid };
  expect(await call(teacher, "studentsOfClass", own)).toEqual([
    { userId: tom.uid, name: "Tom", email: "", hsk: 1 },
  ]);
  expect(await call(teacher, "completionsOfStudent", student)).toEqual([
    { textId: "t1", completedDate: NOW + 5 },
  ]);
  expect(await call(teacher, "daysOfStudent", student)).toEqual({
    wordsStudiedProgress: { "2027-01-31": ["好", "好"], "2027-02-03": ["早", "早"] },
    wordsLeveledProgress: {},
  });
  expect(await call(teacher, "wordsOfStudent", { ...student, textId: "t1" })).toEqual({ words: ["早"] });
  expect(await call(teacher, "summaryOfStudent", student)).toEqual({
    totalWordsStudied: [5, 2, 0, 0, 1],
    hskWordsStudiedMap: { 1: [1, 2, 0, 0, 0], 2: [4, 0, 0, 0, 1] },
  });

  const denied = (answer: Promise<unknown>) => expect(answer).rejects.toThrow("permission-denied");
  await denied(call(teacher, "wordsOfStudent", { ...student, textId: "secret" }));
  await denied(call(teacher, "completionsOfStudent", { studentId: mila.uid }));
  const other: Person = { ...mila, role: "teacher" };
  await denied(call(other, "studentsOfClass", own));
  await denied(call(other, "daysOfStudent", student));
  await denied(call(mila, "openClass", { classId: "c2", name: "Mine" }));
  const former: Person = { ...teacher, role: "user" };
  await denied(call(former, "studentsOfClass", own));
  await denied(call(former, "daysOfStudent", student));
  // Whom a teacher writes into a class of their own is still no student.
  const path = teacherClass.at(teacher.uid, "c1");
  const forged = { path, before: {}, after: { students: [mila.uid] } };
  expect(() => new Rights(teacher).mayWrite(forged)).toThrow("permission-denied");
});

test("a class is full at some point, and people whose account ends leave it", async () => {
  const { teacher, tom, mila, join, assign, readers, documents, aGuest } = await aClass();
  await assign(NOW, NOW + DAY);
  await join(tom);
  await join(mila);
  await leaveAllClasses(documents, tom.uid);
  expect(await readers()).toEqual(["Mila"]);
  const path = teacherClass.at(teacher.uid, "c1");
  await documents.put({ do: "merge", path, data: { students: [mila.uid, ...Array(59).fill("x")] } });
  expect(await join(tom)).toEqual({ success: false });
  await expect(join(aGuest())).rejects.toThrow("permission-denied");
  expect(await join(teacher)).toEqual({ success: false });
  await leaveAllClasses(documents, teacher.uid);
  expect(documents.pathsFrom(`users/${mila.uid}/private/teaching`)).toEqual([]);
});
