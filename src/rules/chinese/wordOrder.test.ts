import { expect, test } from "vitest";
import { cutIntoWords, judgeByWordOrder, orderOf } from "./wordOrder.ts";

test.each([
  ["我们 有 水 。", "有 我们 水", "wrong"],
  ["安娜 说 汉语 。", "说 安娜 汉语", "wrong"],
  ["你 喝 什么 ？", "你 什么 喝", "wrong"],
  ["我 喝 牛奶 。", "我 牛奶 喝", "wrong"],
  ["我 喝 牛奶 。", "牛奶 我 喝", "unsure"],
  ["你好 ， 我 去 北京 。", "我 你好 去 北京", "wrong"],
  ["四 个 字 ， 哪 四 个 字 ？", "四 字 个 哪 四 个 字", "wrong"],
  ["因为 我 很 忙 。", "我 因为 很 忙", "right"],
  ["你 为什么 笑 ？", "为什么 你 笑", "right"],
  ["北京 大学 很 好 。", "大学 北京 很 好", "unsure"],
  ["我 妈妈 是 医生 ， 晚上 在 医院 工作 。", "我 妈妈 是 晚上 医生 在 医院 工作", "wrong"],
  ["你 妈妈 今天 在 家 吗 ？", "今天 你 妈妈 在 家 吗", "right"],
  ["你 妈妈 今天 在 家 吗 ？", "你 今天 妈妈 在 家 吗", "unsure"],
  ["今天 晚上 我 去 。", "今天 我 晚上 去", "right"],
  ["妈妈 ， 我 明天 来 。", "明天 我 来 妈妈", "right"],
  ["我 喝 茶 和 咖啡 。", "我 喝 咖啡 和 茶", "right"],
  ["我 喝 茶 和 热 水 。", "我 喝 热 和 茶 水", "unsure"],
  ["他 跟 老师 学 汉语 。", "老师 跟 他 学 汉语", "unsure"],
] as const)("%s as %s is %s", (known, answer, judgement) => {
  expect(judgeByWordOrder(orderOf(known.split(" ")), answer.split(" "))).toBe(judgement);
});

test("an answer is cut into the words of the sentence, however alike they begin", () => {
  expect(cutIntoWords("好好学习", ["学习", "好好"])).toEqual(["好好", "学习"]);
  expect(cutIntoWords("很好好", ["好", "很好"])).toEqual(["很好", "好"]);
  expect(cutIntoWords("很好", ["很好", "吗"])).toBeUndefined();
  const alike = Array.from({ length: 40 }, (_, place) => (place % 2 ? "啊" : "啊啊"));
  expect(cutIntoWords(`${"啊".repeat(59)}吗`, alike)).toBeUndefined();
  const growing = Array.from({ length: 19 }, (_, place) => "一".repeat(place + 1));
  const start = performance.now();
  expect(cutIntoWords(`${"一".repeat(189)}吗`, growing)).toBeUndefined();
  expect(performance.now() - start).toBeLessThan(1000);
});
