import { expect, test } from "vitest";
import { briefly, isVocabulary } from "./meanings.ts";
import { isSomebody } from "./names.ts";
import { sensesAs } from "./wordBook.ts";

test("a meaning belongs to its reading", () => {
  const known = { readings: ["hai2", "huan2"], senses: [["still"], ["to pay back"]], isListed: true };
  expect(["hái", "huán", "hai"].map((pinyin) => sensesAs(known, pinyin)[0])).toEqual([
    "still",
    "to pay back",
    "still",
  ]);
});

test.each([
  ["张", "Zhāng", ["zhang1", "Zhang1"], false],
  ["张", "zhāng", ["zhang1", "Zhang1"], true],
  ["中国", "Zhōng guó", ["Zhong1 guo2"], true],
])("%s read %s is a name, or a word to learn", (word, reading, readings, isWord) => {
  expect(isVocabulary(word, reading, { isListed: true, readings })).toBe(isWord);
});

test.each([
  ["王明", "Wáng Míng", ["Wáng Míng"], true],
  ["小雨", "Xiǎo yǔ", ["xiǎo yǔ"], true],
  ["黄河", "Huáng Hé", ["Huáng Hé"], false],
  ["张", "Zhāng", ["zhāng", "Zhāng"], false],
])("%s is somebody of whom the dictionary knows nothing: %s %j %s", (word, reading, known, isPerson) => {
  expect(isSomebody(word, reading, known)).toBe(isPerson);
});

test.each([
  ["The Analects of Confucius 孔子[Kong3 zi3]", "The Analects of Confucius"],
  ["Lake Tai near Wuxi City 無錫|无锡[Wu2 xi1], bordering on Jiangsu", "Lake Tai near Wuxi City"],
  ["Tainan city in Tainan county 臺南縣[Tai2 nan2 xian4], Taiwan", "Tainan city"],
  ["An-Shi Rebellion (755-763) of 安祿山[An1 Lu4 shan1] and 史思明, a setback", "An-Shi Rebellion"],
  ["Japanese variant of 兩[liang3]", ""],
  ["similar to modern 了[le5], which marks the past", "which marks the past"],
])("%s is in short %s", (sense, short) => {
  expect(briefly([sense])).toBe(short);
});
