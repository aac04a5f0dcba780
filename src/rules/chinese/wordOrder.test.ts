import { expect, test } from "vitest";
import { cutIntoWords, judgeByWordOrder, type KnownLine } from "./wordOrder.ts";

const KINDS: Readonly<Record<string, string>> = {
  verb: "知道 认识 听见 说 喝 做 吃 用 打 打电话 写 迟到 收到 忙 去世 扮 睡 后悔 会 走 上课 掉 打开 拆 看 坐 过来 说话 教 买",
  adj: "早 新 好 漂亮 高兴 旧 小",
  adv: "马上 也 都 就 已经 很 刚",
  classifier: "个 件 张 封 位 口 本",
  conj: "可是",
};
const kindOf = (word: string) =>
  Object.keys(KINDS).find((kind) => KINDS[kind]!.split(" ").includes(word)) ?? "noun";
const line = (words: string, ...others: string[]): KnownLine => ({
  tSimplified: words.split(" "),
  tPinyin: words.split(" ").map((word) => (/^(?:大卫|小林)$/.test(word) ? "Dà" : "a")),
  simplifiedAlt: others,
});

test.each([
  ["今天 晚上 我 去 。", "今天 我 晚上 去"],
  ["小林 当时 在 动物园 扮 老虎 。", "当时 小林 在 动物园 扮 老虎"],
  ["你 妈妈 今天 在 家 吗 ？", "今天 你 妈妈 在 家 吗"],
  ["那 家 店 三 年 前 就 没有 了 。", "三 年 前 那 家 店 就 没有 了"],
  ["妈妈 ， 我 明天 来 。", "明天 我 来 妈妈"],
  ["你 不 后悔 吗 ， 大卫 ？", "大卫 你 不 后悔 吗"],
  ["我 马上 给 妈妈 打电话 。", "我 马上 打电话 给 妈妈"],
  ["你 看 ， 它 来 了 ！", "它 来 了 你 看"],
  ["“ 因为 你 像 他 。 ” 我 说 。", "我 说 因为 你 像 他"],
  ["我 也 听见 你 家 的 电视 了 。", "你 家 的 电视 我 也 听见 了"],
  ["我 喝 茶 和 咖啡 。", "我 喝 咖啡 和 茶"],
  ["因为 我 很 忙 。", "我 因为 很 忙"],
])("%s is also right as %s", (known, answer) => {
  expect(judgeByWordOrder(line(known), answer.split(" "), kindOf).judgement).toBe("right");
});

test.each([
  ["您 迟到 了 。", "您 了 迟到", "了 stands behind what has happened: 迟到了."],
  ["你 喝 茶 吗 ？", "你 吗 喝 茶", "吗 ends its sentence: 喝茶吗."],
  [
    "是 一 件 新 衣服 。",
    "是 一 新 件 衣服",
    "A measure word stands between the number and the thing: 一件新衣服.",
  ],
  [
    "买 一 张 会员 卡 吧 。",
    "买 一 会员 张 卡 吧",
    "A measure word stands between the number and the thing: 一张会员卡.",
  ],
  [
    "老师 拆 了 墙 上 的 旧 照片 。",
    "老师 拆 了 旧 照片 墙 上 的",
    "What describes a thing stands before it, with 的 between the two: 墙上的旧照片.",
  ],
  ["你 做 什么 ？", "你 什么 做", "什么 stands where the answer will stand: 做什么."],
  ["我们 有 水 。", "有 我们 水", "我们 stands before the verb: 我们有."],
  ["我 喝 牛奶 。", "我 牛奶 喝", "The object stands behind the verb: 喝牛奶."],
  ["我 昨天 买 了 茶 。", "我 买 了 茶 昨天", "When something is done stands before the verb: 昨天买了."],
  ["我 知道 。", "知道 我", "Who does something stands before the verb: 我知道."],
  ["我 认识 他 。", "他 认识 我", "Who does something stands before the verb: 我认识."],
  ["我 叫 大卫 。", "叫 大卫 我", "叫 stands behind the person: 我叫."],
  ["我 叫 大卫 。", "大卫 叫 我", "叫 stands behind the person: 我叫."],
  ["它 也 很 小 。", "也 它 很 小", "也 stands behind the person or thing that the sentence is about: 它也."],
  ["你 叫 什么 名字 ？", "你 什么 名字 叫", "叫 stands before the question word: 叫什么."],
  ["把 门 打开 。", "打开 把 门", "把 stands, with its person or thing, before the verb: 把门打开."],
])("%s is wrong as %s", (known, answer, explanation) => {
  expect(judgeByWordOrder(line(known), answer.split(" "), kindOf)).toEqual({
    judgement: "wrong",
    explanation,
  });
});

test.each([
  ["我 喝 牛奶 。", "牛奶 我 喝"],
  ["北京 大学 很 好 。", "大学 北京 很 好"],
  ["我 喝 茶 和 热 水 。", "我 喝 热 和 茶 水"],
  ["外边 很 冷 ， 我 不 去 。", "我 不 去 外边 很 冷"],
  ["你 吃 了 吗 ？", "吃 了 吗 你"],
  ["我 喜欢 喝 茶 。", "喝 茶 我 喜欢"],
  ["老师 喝 茶 。", "喝 茶 老师"],
  ["你 已经 不 喝 茶 了 吗 ？", "你 不 已经 喝 茶 了 吗"],
  ["可是 你 有 茶 。", "你 可是 有 茶"],
  ["老师 请 大卫 做 饭 。", "请 老师 大卫 做 饭"],
  // Of two words that are the same, one was taken for the other.
  ["最 新 的 一 张 是 哪 张 ？", "最 新 的 张 是 哪 一 张"],
  ["我 习惯 喝 茶 了 。", "我 习惯 喝 了 茶"],
  ["老师 ， “ 好 ” 字 怎么 写 ？", "好 老师 字 怎么 写"],
  ["地点 ： 学校 。 记录 ： 大卫 。", "地点 大卫 学校 记录"],
  ["老师 教 我 喝 茶 。", "喝 茶 老师 教 我"],
  ["第 一 天 坐 飞机", "坐 飞机 第 一 天"],
  ["我 给 你 买 一 个", "我 买 一 个 给 你"],
])("of %s as %s nobody can tell", (known, answer) => {
  expect(judgeByWordOrder(line(known), answer.split(" "), kindOf).judgement).toBe("unsure");
});

test("what a lesson accepts is right, in the orders that follow from it too, and makes no other order wrong", () => {
  const late = line("昨天 买 的 。", "买的，昨天。");
  expect(judgeByWordOrder(line("昨天 买 的 。"), ["买", "昨天", "的"], kindOf).judgement).toBe("wrong");
  expect(judgeByWordOrder(late, ["买", "的", "昨天"], kindOf).judgement).toBe("right");
  const busy = line("我 今天 不 来 ， 太 忙 。", "太忙，我今天不来。");
  expect(judgeByWordOrder(busy, "太 忙 今天 我 不 来".split(" "), kindOf).judgement).toBe("right");
  expect(judgeByWordOrder(busy, "我 今天 来 不 忙 太".split(" "), kindOf).judgement).toBe("wrong");
});

test("the explanation shows how it is said", () => {
  expect(judgeByWordOrder(line("您 迟到 了 。"), ["您", "了", "迟到"], kindOf).explanation).toBe(
    "了 stands behind what has happened: 迟到了.",
  );
});

test("long and strange lines take no time", () => {
  const start = performance.now();
  for (const word of ["的", "我", "今天", "和", "不"]) {
    const words = Array.from({ length: 30 }, (_, index) => (index % 3 ? word : `我${index}`));
    judgeByWordOrder(line(words.join(" ")), words.toReversed(), kindOf);
  }
  expect(performance.now() - start).toBeLessThan(1000);
});

test("an answer is cut into the words of the sentence, however alike they begin", () => {
  expect(cutIntoWords("好好学习", ["学习", "好好"])).toEqual(["好好", "学习"]);
  expect(cutIntoWords("很好好", ["好", "很好"])).toEqual(["很好", "好"]);
  expect(cutIntoWords("很好", ["很好", "吗"])).toBeUndefined();
  const alike = Array.from({ length: 40 }, (_, index) => (index % 2 ? "啊" : "啊啊"));
  expect(cutIntoWords(`${"啊".repeat(59)}吗`, alike)).toBeUndefined();
  const growing = Array.from({ length: 19 }, (_, index) => "一".repeat(index + 1));
  const start = performance.now();
  expect(cutIntoWords(`${"一".repeat(189)}吗`, growing)).toBeUndefined();
  expect(performance.now() - start).toBeLessThan(1000);
});
