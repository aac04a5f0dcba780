/*
 * Checks how stored documents of lessons and articles become texts and lines, and how those are
 * written back. Most tests feed a raw document to a reader and compare the result; the first two
 * also write what was read. The last one covers the making of line ids, with a counter in place of
 * chance.
 */
import { expect, test } from "vitest";
import { dialogueLine, learningText, learningTextFromDocument, newLineIds } from "./texts.ts";

const line = {
  id: "aB3",
  group_id: "0001",
  t_simplified: ["你", "好"],
  t_pinyin: ["nǐ", "hǎo"],
  pinyin: "nǐ hǎo",
  translation: "Hello",
  literal: ["you", "good"],
  positions: { 1: [4] },
  exercise: ["order", "other"],
};

/**
 * The second sentence lacks its required fields, so the reader drops it and one line stays.
 */
const document = {
  title: "Hello",
  text: "你好",
  date: "20270131",
  creation_date: 5,
  hsk: 2,
  features: 1,
  category: "food",
  to_language: "de",
  visibility: ["shared", "friends"],
  sentences: [line, { id: "no words" }],
  speakers: { s1: { id: "s1", simplified: ["小", "明"] } },
  open_questions: [{ id: "q", question: line, answer: line }],
};

test("a text keeps title, language, lines and questions on the phone", () => {
  const text = learningTextFromDocument("t1", "shared", document, () => {});
  if (!text) throw new Error("The text was not read");
  expect(text).toMatchObject({
    textId: "t1",
    learningTextType: "shared",
    title: "Hello",
    date: "2027-01-31",
    features: "premium",
    toLanguage: "de",
    visibility: ["shared", "private"],
  });
  expect(text.sentences).toHaveLength(1);
  // `training` comes from the first entry of the older `exercise` list.
  expect(text.sentences[0]).toMatchObject({ training: "order", positions: { 1: [4] } });

  // The first read may report faults, but what it returns has to pass both round trips without
  // one.
  const none = () => expect.unreachable();
  expect(learningText.fromPhone(learningText.toPhone(text), none)).toEqual(text);
  expect(learningText.fromCloud(learningText.toCloud(text), none)).toEqual(text);
});

test("what a word means in a line is one text, whatever stands in it", () => {
  const meaning = { here: "he/she", pinyin: "tā", tag: "", english: "he/she; it" };
  // Only entries of exactly four parts count: those with two and five are dropped.
  const stored = (entry: string) => ({ ...line, words: { 他: [entry, "he/tā", "a/b/c/d/e"] } });
  const read = dialogueLine.fromCloud(stored("he∕she/tā/None/he∕she; it"), () => {})!;
  expect(read.words).toEqual({ 他: [meaning] });
  expect(dialogueLine.toCloud(read).words).toEqual({ 他: ["he∕she/tā//he∕she; it"] });
});

test("a document of long ago, one run of tokens, reads as lines", () => {
  // `pinyin` decides how many lines there are. `english` has one part fewer, so the last line gets
  // an empty translation.
  const old = {
    date: "20240315",
    creation_date: 5,
    category: "food",
    simplified: "茶。水。",
    t_title_simplified: ["喝", "茶"],
    t_title_pinyin: ["hē", "chá"],
    title_pinyin: "hē chá",
    title_english: "Drinking tea",
    t_simplified: ["茶", "。", "\n", "水", "。"],
    t_pinyin: ["chá", "。", "\n", "shuǐ", "。"],
    pinyin: "chá\\nshuǐ",
    english: "Tea.",
  };
  const text = learningTextFromDocument("t2", "private", old, () => expect.unreachable());
  expect(
    text?.sentences.map(({ id, tSimplified, translation }) => [id, tSimplified.join(""), translation]),
  ).toEqual([
    ["t2_0", "喝茶", "Drinking tea"],
    ["t2_1", "茶。", "Tea."],
    ["t2_2", "水。", ""],
  ]);
  expect([text?.title, text?.simplified]).toEqual(["喝茶", "茶。水。"]);
  for (const unserved of ["active", "stable"]) {
    expect(
      learningTextFromDocument("t2", "private", { ...old, [unserved]: false }, () => {}),
    ).toBeUndefined();
  }
});

test("new ids differ from each other and from those in use", () => {
  let turn = 0;
  // Nine values repeat, three for each id: 0, 0.1, 0.2 pick signs 0, 6 and 12, "AGM".
  const random = () => (turn++ % 9) / 10;
  const first = newLineIds(3, new Set(), random);
  // Starting over yields the first id again, which is now in use and skipped.
  turn = 0;
  expect(newLineIds(2, new Set([first[0] ?? ""]), random)).toEqual(first.slice(1));
});
