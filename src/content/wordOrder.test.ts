/*
 * Pins down cutting an answer into given words, whatever their order.
 */
import { expect, test } from "vitest";
import { cutIntoWords } from "./wordOrder.ts";

test("an answer is cut into the words of the sentence, however alike they begin", () => {
  expect(cutIntoWords("好好学习", ["学习", "好好"])).toEqual(["好好", "学习"]);
  expect(cutIntoWords("很好好", ["好", "很好"])).toEqual(["很好", "好"]);
  expect(cutIntoWords("很好", ["很好", "吗"])).toBeUndefined();
  // Twenty pairs and twenty singles make 60 characters, as long as the answer, so only 吗 fails.
  const alike = Array.from({ length: 40 }, (_, place) => (place % 2 ? "啊" : "啊啊"));
  expect(cutIntoWords(`${"啊".repeat(59)}吗`, alike)).toBeUndefined();
});
