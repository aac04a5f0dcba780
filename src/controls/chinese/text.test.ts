import { expect, test } from "vitest";
import { cleanDefinition, splitParenthesised } from "./definitionText.ts";
import { splitHanRuns } from "./runs.ts";

test.each([
  ["to see; to meet", "to see; to meet"],
  ["[old] cup <B2>", "cup"],
  ["variant of 見面|见面[jiàn miàn]", "variant of 见面 jiàn miàn"],
  ["see 好[hǎo], one's own", "see 好 hǎo, one's own"],
  ["bank [finance]", "bank finance"],
  ["abbr. for 中國|中国[Zhong1 guo2]", "abbr. for 中国 Zhōng guó"],
  ["to meet (by chance); mouth; (measure word for people)", "to meet; mouth"],
  ["to refer (a problem) to sb (in charge)", "to refer (a problem) to sb"],
  ["(of people only) tall (high)", "tall (high)"],
  ["(used in names)", "(used in names)"],
])("definition %j reads %j", (definition, expected) => {
  expect(cleanDefinition(definition).normalize()).toBe(expected);
});

test("asides", () => {
  expect(splitParenthesised("(used in names)")).toEqual([true, "used in names"]);
  expect(splitParenthesised("(a)")).toEqual([false, "(a)"]);
  expect(splitParenthesised("(one) and (two)")).toEqual([false, "(one) and (two)"]);
});

test("Chinese runs of mixed texts", () => {
  const show = (runs: ReturnType<typeof splitHanRuns>) =>
    runs.map(({ text, chinese }) => (chinese ? `[${text}]` : text)).join("");
  expect(show(splitHanRuns("Hello 你好! // 3。"))).toBe("Hello [你好]! // 3。");
  expect(show(splitHanRuns("你好"))).toBe("[你好]");
});
