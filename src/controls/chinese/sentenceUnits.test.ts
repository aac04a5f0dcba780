import { expect, test } from "vitest";
import { sentenceUnits } from "./sentenceUnits.ts";

const traditional = new Map([
  ["还是", "還是"],
  ["头发", "頭髮"],
]);

/** "“你/nǐ 好/hǎo”。|吗/ma": units, in them pieces with their syllables. */
function drawn(tSimplified: string[], tPinyin: string[], script?: "traditional") {
  const units = sentenceUnits({ tSimplified, tPinyin }, script && ((word) => traditional.get(word)));
  return units
    .map(({ before, word, after, gap }) => {
      const pieces = word?.pieces.map(({ text, syllable }) => (syllable ? `${text}/${syllable}` : text));
      return before + (pieces?.join(" ") ?? gap?.blanks ?? "") + after;
    })
    .join("|");
}

test.each([
  [
    "quotes and full stop stay with the word",
    ["“", "你好", "”", "。"],
    ["", "nǐ hǎo", "", ""],
    "“你/nǐ 好/hǎo”。",
  ],
  ["a comma stays with the word before", ["我", "，", "你"], ["wǒ", "，", "nǐ"], "我/wǒ，|你/nǐ"],
  [
    "an opening quote after a comma belongs to what follows",
    ["说", "：", "“", "好"],
    ["shuō", "", "", "hǎo"],
    "说/shuō：|“好/hǎo",
  ],
  ["a character without a syllable is still shown", ["一会儿"], ["yī huìr"], "一/yī 会/huìr 儿"],
  ["a word without pinyin is still shown", ["你好", "Mila"], ["", ""], "你 好|Mila"],
  ["hyphens part syllables", ["你好"], ["nǐ-hǎo"], "你/nǐ 好/hǎo"],
  ["a mixed word is whole, its letters in one piece", ["卡拉OK"], ["kǎ lā OK"], "卡/kǎ 拉/lā OK/OK"],
  ["a mixed word with a syllable for each sign", ["卡拉OK"], ["kǎ lā ō kèi"], "卡/kǎ 拉/lā O/ō K/kèi"],
  ["nobody says the dot in a name", ["马克·吐温"], ["Mǎ kè · Tǔ wēn"], "马/Mǎ 克/kè · 吐/Tǔ 温/wēn"],
  ["letters first", ["T恤"], ["T xù"], "T/T 恤/xù"],
  ["a Latin word has no pinyin above it", ["Mila"], ["Mila"], "Mila"],
  ["blanks stay", ["你", " ", "好"], ["nǐ", " ", "hǎo"], "你/nǐ| |好/hǎo"],
  ["a sentence of punctuation", ["“", "……"], ["", ""], "“……"],
])("%s", (_, words, pinyin, expected) => {
  expect(drawn(words, pinyin)).toBe(expected);
});

test("traditional characters stand in the place of the simplified ones", () => {
  expect(drawn(["还是", "头发", "好"], ["hái shi", "tóu fa", "hǎo"], "traditional")).toBe(
    "還/hái 是/shi|頭/tóu 髮/fa|好/hǎo",
  );
});

test("pieces know their place in the sentence, and the pinyin given is left as it is", () => {
  const pinyin = ["wǒ", "", "nǐ-hǎo"];
  const units = sentenceUnits({ tSimplified: ["我", "，", "你好"], tPinyin: pinyin });
  expect(units.flatMap(({ word }) => word?.pieces.map(({ offset }) => offset))).toEqual([0, 2, 3]);
  expect(pinyin).toEqual(["wǒ", "", "nǐ-hǎo"]);
});
