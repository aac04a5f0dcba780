import { expect, test } from "vitest";
import { assess } from "./pronunciation.ts";
import { spokenForms } from "./spokenNumbers.ts";

const READINGS: Record<string, string> = {
  他: "tā",
  她: "tā",
  它: "tā",
  是: "shì",
  事: "shì",
  四: "sì",
  十: "shí",
  老: "lǎo",
  师: "shī",
  实: "shí",
  狮: "shī",
  买: "mǎi",
  卖: "mài",
  书: "shū",
  输: "shū",
  喝: "hē",
  茶: "chá",
  差: "chà chā chāi",
  查: "chá",
  三: "sān",
  点: "diǎn",
  半: "bàn",
  个: "gè",
  两: "liǎng",
  二: "èr",
  学: "xué",
  生: "shēng",
  习: "xí",
  校: "xiào jiào",
  在: "zài",
  家: "jiā",
  大: "dà",
  八: "bā",
  不: "bù",
  路: "lù",
};
const readingsOf = (character: string) => READINGS[character]?.split(" ") ?? [];

test.each<[string, string, string, readonly string[], string, string]>([
  ["the same", "他 是 老师 。", "tā shì lǎo_shī _", ["他是老师。"], "passed", "4444-"],
  ["the same sounds in other characters", "他 是 老师", "tā shì lǎo_shī", ["她事老狮"], "passed", "4444"],
  ["another tone", "他 买 书", "tā mǎi shū", ["他卖书"], "passed", "424"],
  ["a neutral tone", "学生", "xué_sheng", ["学生"], "passed", "44"],
  ["a syllable missing", "他 是 老师", "tā shì lǎo_shī", ["他老师"], "passed", "4044"],
  ["a syllable too many", "他 是 老师", "tā shì lǎo_shī", ["他不是老师"], "passed", "4444"],
  ["one misheard amid right ones", "他 在 家 喝 茶", "tā zài jiā hē chá", ["他大家喝茶"], "passed", "40444"],
  ["clear only to the second guess", "喝 茶", "hē chá", ["喝书", "喝茶"], "passed", "43"],
  ["digits", "两 个 学生", "liǎng gè xué_sheng", ["2个学生"], "passed", "4444"],
  ["a time", "八 点 半", "bā diǎn bàn", ["8:30"], "passed", "444"],
  ["a year", "我 一九九八年 出生", "wǒ yī_jiǔ_jiǔ_bā_nián chū_shēng", ["我1998年出生"], "passed", "44444444"],
  ["u for ü", "绿", "lǜ", ["路"], "failed", "0"],
  [
    "an end that wasn't said",
    "他 在 家 喝 茶 大家 买书",
    "tā zài jiā hē chá dà_jiā mǎi_shū",
    ["他在家喝茶大家"],
    "doubtful",
    "444444400",
  ],
  ["sh and s", "十", "shí", ["四"], "doubtful", "1"],
  ["a single word in another tone", "买", "mǎi", ["卖"], "doubtful", "2"],
  ["foreign letters", "茶", "chá", ["OK"], "doubtful", "1"],
  ["more than was asked", "茶", "chá", ["喝茶"], "doubtful", "4"],
  ["something else", "老师", "lǎo_shī", ["喝茶"], "failed", "00"],
  ["half of a sentence", "他 在 家 喝 茶 。", "tā zài jiā hē chá _", ["他在"], "failed", "44000-"],
  ["silence", "茶", "chá", [], "doubtful", ""],
])("%s", (_, text, pinyin, guesses, status, scores) => {
  const [words, readings] = [text.split(" "), pinyin.split(" ").map((each) => each.replaceAll("_", " "))];
  const assessed = assess({ words, pinyin: readings }, guesses, readingsOf);
  expect(assessed.status).toBe(status);
  expect(assessed.scores.map((score) => score ?? "-").join("")).toBe(scores);
});

test.each([
  ["3个", ["三个"]],
  ["12", ["十二", "一二"]],
  ["105", ["一百零五", "一零五"]],
  ["2027年", ["二千零二十七年", "二零二七年"]],
  ["10,050", ["一万零五十", "一零零五零"]],
  ["50%", ["百分之五十", "百分之五零"]],
  ["3.5", ["三点五"]],
  ["1/3", ["三分之一"]],
  ["10:00", ["十点", "一零点"]],
])("%s is said %j", (written, said) => expect(spokenForms(written)).toEqual(said));
