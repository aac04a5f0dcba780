import { expect, test } from "vitest";
import {
  foldDiacritics,
  pinyinAudioKey,
  pinyinMarksToNumbers,
  pinyinNumbersToMarks,
  realignWordPinyin,
  shownPinyin,
} from "./pinyin.ts";

test.each([
  ["ni3 hao3", "nǐ hǎo"],
  ["An1 hui1", "Ān huī"],
  ["huir4", "huìr"],
  ["xi1'an1", "xī'ān"],
  ["liu2 gui4 xiong2 lu:e4", "liú guì xióng lüè"],
  ["lu:4 de", "lǜ de"],
  ["Hao3, ma", "Hǎo, ma"],
  ["ng2", "ńg"],
])("%s and %s are the same pinyin", (typed, marked) => {
  expect(shownPinyin(typed)).toBe(marked);
  expect(pinyinMarksToNumbers(marked)).toBe(typed);
  expect(pinyinMarksToNumbers(marked.normalize("NFD"))).toBe(typed);
});

test("typed pinyin is tidied, and left alone where it can't be read", () => {
  expect(pinyinNumbersToMarks("hao3")).toBe("ha\u030Co");
  expect(shownPinyin("nv3  ma5")).toBe("nǚ ma");
  expect(shownPinyin("hao,ni3")).toBe("hao, nǐ");
  expect(shownPinyin("3.5 ma0 ma7 ni3hao3")).toBe("3.5 ma0 ma7 ni3hao3");
  expect(shownPinyin("A1 Jie2, A4 zhi3")).toBe("Ā Jié, A4 zhǐ");
});

test("a sentence's syllables go back to its words", () => {
  expect(realignWordPinyin("wǒ ài nǐ.", ["wo", "ai ni"])).toEqual(["wǒ", "ài nǐ"]);
  expect(realignWordPinyin("nǐ, wǒ", ["ni,", "x", "wo"])).toEqual(["ni,", "wǒ", "wo"]);
  expect(realignWordPinyin("kā fēi 3.5 yuán Wi-Fi hěn", ["ka fei", "3.5", "yuan", "Wi-Fi", "hen"])).toEqual([
    "kā fēi",
    "3.5",
    "yuán",
    "Wi-Fi",
    "hěn",
  ]);
});

test.each([
  ["nǐ hǎo", "ni3 hao3"],
  ["ma", "ma5"],
  ["huā r", "hua r1"],
  ["lǜ", "lü4"],
  ["a · b", "a5 b5"],
  ["xī'ān", "xi1 an1"],
])("%s has the audio key %s in either writing", (pinyin, key) => {
  expect(pinyinAudioKey(pinyin.normalize("NFC"))).toBe(key);
  expect(pinyinAudioKey(pinyin.normalize("NFD"))).toBe(key);
});

test("folding keeps letters and everything that is no Latin letter", () => {
  expect(foldDiacritics("Lǜ œuvre 女 ñ")).toBe("Lu oeuvre 女 n");
});
