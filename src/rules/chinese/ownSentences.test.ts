import { expect, test } from "vitest";
import { isSameSentence, judgeOwnSentence, asChinese } from "./ownSentences.ts";
import { cutOwnWords } from "./ownWords.ts";

const KINDS: Readonly<Record<string, string>> = {
  见: "verb",
  买: "verb",
  上课: "verb",
  件: "classifier",
  贵: "adj",
};
const WORDS = "衣服 今天 昨天 明天 已经 真的 我们 没有 每天".split(" ");
const vocabulary = {
  kindOf: (word: string) => KINDS[word] ?? "noun",
  isWord: (word: string) => word in KINDS || WORDS.includes(word),
};
const model = (words: string) => ({
  tSimplified: words.split(" "),
  tPinyin: words.split(" ").map((word) => (word === "大卫" ? "Dà wèi" : "a")),
});

test("what the lesson knows is right, whatever its marks; two mistakes have two reasons", () => {
  expect(judgeOwnSentence("我喜欢卡拉ok!", [model("我 喜欢 卡拉OK 。")]).judgement).toBe("right");
  expect(judgeOwnSentence("我不有二个书。", [], vocabulary).explanation.split(". ")).toHaveLength(3);
});

test("foreign names stay whole, with all their letters", () => {
  expect(cutOwnWords("我叫 José García。", vocabulary)).toEqual(["我", "叫", "José_García", "。"]);
});

test("without the dictionary only mistakes in plain words are told", () => {
  const judge = (sentence: string) => judgeOwnSentence(sentence, [], { isWord: () => false }).judgement;
  expect(["我不有茶。", "我有两个天津朋友。"].map(judge)).toEqual(["wrong", "unsure"]);
});

test.each([
  // About somebody else, another day, another number.
  ["他今天八点上课。", "right"],
  ["八点我们上课了", "right"],
  ["她已经买了两件衣服了。", "right"],
  ["这件衣服真的太贵了！", "right"],
  ["我八点上课，衣服贵了。", "right"],
  // What people say every day.
  ["我去上课。", "right"],
  ["你去不去上课？", "right"],
  // In an order that is never right.
  ["我上课八点。", "wrong"],
  ["我买了衣服昨天。", "wrong"],
  ["我昨天买了一衣服。", "wrong"],
  ["衣服贵这件很。", "wrong"],
  // Counted with 件, however loosely one speaks.
  ["我买了一个衣服。", "wrong"],
  // Nobody can tell.
  ["我请上课。", "unsure"],
  ["我买了一个东西。", "unsure"],
  ["衣服贵，我没买。", "unsure"],
])("%s beside what the lesson knows: %s", (answer, judgement) => {
  const models = [
    model("我 八 点 上课 。"),
    model("我 昨天 买 了 三 件 衣服 。"),
    model("这 件 衣服 很 贵 。"),
  ];
  expect(judgeOwnSentence(answer, models, vocabulary).judgement).toBe(judgement);
});

test("of a sentence without an end nobody can tell", () => {
  const [ten, eleven] = [10, 11].map((clauses) => "我八点上课。".repeat(clauses)) as [string, string];
  const judge = (sentence: string) =>
    judgeOwnSentence(sentence, [model("我 八 点 上课 。")], vocabulary).judgement;
  expect([ten, eleven].map(judge)).toEqual(["right", "unsure"]);
});

test.each([
  ['我说: "你好!" (真的?)', "我说：你好！（真的？）"],
  ["3.5, 1,000 = 8:30.", "3.5，1,000=8:30。"],
  ["__proto__ [a]", "__proto__【a】"],
  ["我 喜欢 T恤!!! 😀👍🏽", "我喜欢T恤！"],
])("%s is written as Chinese", (typed, shown) => expect(asChinese(typed)).toBe(shown));

test("letters and characters make a sentence, marks don't", () => {
  expect(isSameSentence("我 爱 OK。", "我爱ok")).toBe(true);
  expect(isSameSentence("我爱你", "你爱我")).toBe(false);
});

test("qualities without end take no time", () => {
  const start = performance.now();
  const kindOf = (word: string) => (/[贵旧]/.test(word) ? "adj" : vocabulary.kindOf(word));
  judgeOwnSentence(`我去上课，一件${"贵旧".repeat(20)}。`, [model("我 上课 。")], { ...vocabulary, kindOf });
  expect(performance.now() - start).toBeLessThan(1000);
});
