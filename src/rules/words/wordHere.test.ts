import { expect, test } from "vitest";
import { aLine } from "../testing/index.ts";
import { wordIn } from "./wordHere.ts";

test("a text teaches a word as it reads it most often, and no name", () => {
  const can = { 了: [{ here: "can", pinyin: "liǎo", tag: "", english: "can" }] };
  const lines = [
    { ...aLine("1", "我 受 不 了"), tPinyin: ["wǒ", "shòu", "bù", "liǎo"], words: can },
    { ...aLine("2", "他 来 了"), tPinyin: ["tā", "lái", "le"] },
    { ...aLine("3", "张 走 了"), tPinyin: ["Zhāng", "zǒu", "le"] },
    { ...aLine("4", "张 来"), tPinyin: ["Zhāng", "lái"] },
    { ...aLine("5", "一 张"), tPinyin: ["yī", "zhāng"] },
  ];
  expect(["了", "张", "茶"].map((word) => wordIn(lines, word).pinyin)).toEqual(["le", "zhāng", ""]);
});
