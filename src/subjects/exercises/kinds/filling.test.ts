import { expect, test } from "vitest";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { aWord } from "../../../rules/testing/index.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { emptyFilling, judgeFilling, syllableIn, tapOption } from "./filling.ts";

test("taps fill the first empty place, and a second one empties it again", () => {
  const after = (...taps: number[]) => taps.reduce(tapOption, emptyFilling(3));
  expect(after(4, 2)).toEqual([4, 2, undefined]);
  expect(after(4, 2, 4, 7, 1)).toEqual([7, 2, 1]);
  expect(after(4, 2, 1, 8)).toEqual([4, 2, 1]);
  expect([3, 5].reduce(tapOption, emptyFilling(1))).toEqual([5]);
  expect([3, 3].reduce(tapOption, emptyFilling(1))).toEqual([undefined]);
});

const he = aWord("他们", "tā men", "they");
const she = aWord("她们", "tā men", "they (women)");
const up = aWord("起", "qǐ", "to get up; to rise; (measure word) group");
const can = aWord("会", "huì", "can; group");

test("a word that touches the asked one only in a rare sense is wrong", async () => {
  const prompt = { pinyin: "qǐ", english: "to get up; to rise", tag: "" };
  const choice = { options: ["起", "会"], correct: [0] };
  const asked = { type: "selectCharWithEnglish", word: up, prompt, choice } as const;
  expect(await judgeFilling(asked, [1], async () => can)).toEqual({ isCorrect: false, blanks: [false] });
  const senses = ["(bound form) with; having", "there is", "a can"];
  const entries = senses.map((english) => ({ english }));
  const have = aWord("有", "yǒu", "to have", { readings: { yǒu: { pinyin: "yǒu", entries } } });
  const isRightFor = async (english: string) =>
    (await judgeFilling({ ...asked, prompt: { ...prompt, english } }, [1], async () => have)).isCorrect;
  expect([await isRightFor("and; with"), await isRightFor("can; will")]).toEqual([false, false]);
  expect([await isRightFor("to have"), await isRightFor("there is")]).toEqual([true, true]);
});

test("a word of the same characters that means nearly the same is right", async () => {
  const asked = {
    type: "selectCharWithEnglish",
    word: aWord("感情", "gǎn qíng", "feelings"),
    prompt: { pinyin: "gǎn qíng", english: "feelings", tag: "" },
    choice: { options: ["感", "情"], correct: [0, 1] },
  } as const;
  const isRightAs = async (english: string) =>
    (await judgeFilling(asked, [1, 0], async ({ word }) => aWord(word, "qíng gǎn", english))).isCorrect;
  expect([await isRightAs("feeling; emotion"), await isRightAs("sensible")]).toEqual([true, false]);
});

test("a tile sounds as in the asked word", () => {
  const prompt = { pinyin: "yín háng", english: "bank", tag: "" };
  const bank = { type: "selectCharWithEnglish", word: aWord("银行", "yín háng", "bank"), prompt } as const;
  const go = aWord("行", "xíng", "to go", { readings: { háng: { pinyin: "háng", entries: [] } } });
  expect(syllableIn(bank, go)).toBe("háng");
  expect(syllableIn(bank, up)).toBeUndefined();
  expect(syllableIn({ ...bank, prompt: { ...prompt, pinyin: "yín hang" } }, go)).toBeUndefined();
});

test("another word that sounds right is looked up as it was heard", async () => {
  const asked = {
    type: "selectCharWithAudio",
    word: aWord("掌", "zhǎng", "palm"),
    prompt: { pinyin: "zhǎng", english: "palm", tag: "" },
    choice: { options: ["掌", "长"], correct: [0] },
  } as const;
  const find = async ({ word, pinyin }: WordHere) => aWord(word, pinyin || "cháng", "");
  expect((await judgeFilling(asked, [1], find)).alternative?.primary.pinyin).toBe("zhǎng");
});

const known = async ({ word }: WordHere) => [he, she].find((one) => one.word === word);

test.each<[string, ExerciseType, readonly string[], readonly number[], boolean[], string?]>([
  ["the word itself", "selectCharWithEnglish", ["们", "他"], [1, 0], [true, true]],
  ["a word of the same sound", "selectCharWithPinyin", ["她", "们", "他"], [0, 1], [true, true], "她们"],
  ["that word means something else", "selectCharWithEnglish", ["她", "们", "他"], [0, 1], [false, true]],
  ["no word at all", "selectCharWithAudio", ["我", "们", "他"], [0, 1], [false, true]],
  ["wrong syllables", "selectPinyinWithChar", ["tā", "mén", "men"], [0, 1], [true, false]],
  ["another of its meanings", "selectEnglishWithChar", ["[pron]they", "we"], [0], [true]],
])("judges %s", async (_, type, options, filling, blanks, alternative) => {
  const correct = type === "selectPinyinWithChar" ? ["tā", "men"] : ["他", "们"];
  const asked = {
    type,
    word: he,
    prompt: { pinyin: "tā men", english: "they", tag: "" },
    choice: {
      options,
      correct: type === "selectEnglishWithChar" ? [1] : correct.map((text) => options.indexOf(text)),
    },
  };
  const judged = await judgeFilling(asked, filling, known);
  expect(judged).toMatchObject({ isCorrect: blanks.every(Boolean), blanks });
  expect(judged.alternative?.word).toBe(alternative);
});
