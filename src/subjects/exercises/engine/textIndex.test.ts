import { expect, test } from "vitest";
import { aLine, aText, aWord } from "../../../rules/testing/index.ts";
import { asRead, indexText, isSpeakable, passageOf } from "./textIndex.ts";

test.each([
  ["你 好 。", 1, false],
  ["你好 ， 老师 ！", 1, false],
  ["我 很 好 。", 1, true],
  ["一二三 四五六 七八 九十 一二 三", 3, false],
  ["一二三 四五六 七八 九十 一二 三", 4, true],
  ["我 用 iPhoneiPhone 打 电话 给 她", 3, true],
])("the line %s of a text of level %i can be put in order: %s", (words, hskLevel, isShort) => {
  const index = indexText(aText([aLine("a", words)], { hskLevel }));
  expect(index.linesByWord.size > 0).toBe(isShort);
  expect(index.linesByWord.has("。")).toBe(false);
});

test.each([
  ["我 很 好 。", true],
  ["0417 号 槐树", false],
  ["我 用 APP", false],
])("%s can be judged by its sound: %s", (words, isJudged) => {
  expect(isSpeakable(aLine("a", words))).toBe(isJudged);
});

test("a passage is what one person says in a group", () => {
  const meaning = (here: string) => ({ here, pinyin: "hǎo", tag: "", english: "good" });
  const said = (id: string, speaker: string) =>
    aLine(id, `${id} 好`, { groupId: "g", speaker, positions: { 1: [id] }, words: { 好: [meaning(id)] } });
  const index = indexText(aText([said("t", ""), said("a", "A"), said("b", "A"), said("c", "B")]));
  const passages = [...index.lines.values()].map((line) => passageOf(index, line));
  expect(passages.map(({ id }) => id)).toEqual(["t", "a-b", "a-b", "c"]);
  expect(passages[1]).toMatchObject({
    tSimplified: ["a", "好", "b", "好"],
    words: { 好: [meaning("a"), meaning("b")] },
    positions: { 1: ["a"], 3: ["b"] },
  });
});

test("a word is asked as the text reads it, also where no translation tells what it means", () => {
  const leave = aWord("假", "jiǎ", "fake", {
    readings: {
      jiǎ: { pinyin: "jiǎ", entries: [{ english: "fake" }] },
      jià: { pinyin: "jià", entries: [{ english: "holiday" }] },
    },
  });
  const read = (...pinyin: string[]) =>
    asRead(indexText(aText(pinyin.map((one) => aLine(one, "假", { tPinyin: [one] })))), leave).primary;
  expect(read("jià", "jiǎ")).toMatchObject({ pinyin: "jià", english: "holiday" });
  expect([read("jiǎ"), read("Jiǎ", "jià"), read("jia")].map(({ english }) => english)).toEqual([
    "fake",
    "holiday",
    "fake",
  ]);
  const flower = {
    ...aWord("花", "huā", "flower; to spend"),
    icon: { definition: "flower; to spend (money, time)", pinyin: "huā", svg: "" },
  };
  const likely = (...literal: string[]) =>
    asRead(indexText(aText([aLine("a", "花 钱", { failed: true, literal })])), flower).icon;
  expect([likely("to spend", "money"), likely("flower", "money")]).toEqual([undefined, flower.icon]);
  const inside = aWord("里面", "lǐ miàn", "inside");
  const written = aLine("a", "里面", { tTraditional: ["裏面"] });
  expect(
    asRead(
      indexText(aText([written]), () => "裡面"),
      inside,
    ).traditional,
  ).toBe("裏面");
});
