import { expect, test } from "vitest";
import type { Reply } from "../../../cloud/functions.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { aLine } from "../../../rules/testing/index.ts";
import { pause } from "../../../rules/time.ts";
import { languageModel } from "../languageModel.ts";
import { judgeSentence } from "./askForJudgement.ts";
import { differences } from "./differences.ts";
import { markWords } from "./markWords.ts";
import { wordsToInclude } from "./wordsToInclude.ts";

test.each<[string, Record<string, number> | undefined, string]>([
  ["of the level, at most four", { 一: 3, 二: 3, 三: 3, 四: 3, 五: 3 }, "一二三四五"],
  ["easier ones before harder ones", { 一: 1, 二: 2, 四: 4, 五: 5 }, "二一四"],
  ["a fourth only when it is easier", { 三: 3, 一: 1, 二: 2, 四: 4 }, "三二一"],
  ["a fourth that is easier", { 三: 3, 一: 1, 二: 2, 零: 0 }, "三二一零"],
  ["before the levels are known", undefined, "一二三"],
])("words to include: %s", (_, levels, expected) => {
  const words = levels ? Object.keys(levels) : ["一", "二", "三", "四"];
  const chosen = wordsToInclude(words, levels && new Map(Object.entries(levels)), 3, () => 0.99);
  expect(chosen.length).toBeLessThanOrEqual(4);
  expect(expected).toContain(chosen.join(""));
  expect(chosen.length).toBe(Math.min(4, expected.length));
});

test.each([
  ["我见面他。", "我和他见面。", "我 +和他 见面 -他 。"],
  ["我不有猫", "我没有猫", "我 -不 +没 有猫"],
  ["好", "好", "好"],
  ["", "好", "+好"],
])("%s becomes %s", (before, after, pieces) => {
  const shown = differences(before, after).map(
    ({ text, kind }) => ({ same: "", removed: "-", added: "+" })[kind] + text,
  );
  expect(shown.join(" ")).toBe(pieces);
});

test("meanings are text, whatever signs they hold", () => {
  const marked = (text: string, forms: string[]) =>
    markWords(text, forms).flatMap((part) => (part.isMarked ? part.text : []));
  expect(marked("I go out. Going (is) fun.", ["go", "go out", "(is)", ".", ""])).toEqual(["go out", "(is)"]);
  expect(marked("I like likes", ["like"])).toEqual(["like"]);
});

const question = {
  id: "q",
  question: aLine("q", "你 今天 喝 什么 ？"),
  answer: aLine("a", "我 今天 喝 茶 。", { tSimplifiedAlt: ["茶 ， 我 天天 喝 。", "我 没有 茶 。"] }),
  groupIds: [],
  words: ["喝", "茶"],
};
const words = {
  inSimplified: async (text: string) => text.replaceAll("沒", "没").replaceAll("馬", "马"),
  vocabularyOf: async () => ({
    kindOf: (word: string) => (word === "喝" ? "verb" : "noun"),
    isWord: (word: string) => /^(?:[今昨天]天|没有|终于)$/.test(word),
  }),
};

test("a sentence is judged by what the lesson knows and by rules; of others a language model is asked", async () => {
  const asked: unknown[] = [];
  let reply: Reply<"judgeSentence"> = [true, false, "马喝好的茶", "的 is missing."];
  const judgeByModel = (argument: unknown) => {
    asked.push(argument);
    return reply;
  };
  const { learner, cloud } = aLearner({
    answers: { hasLanguageModel: () => true, judgeSentence: judgeByModel },
  });
  const model = learner.use(languageModel);
  await pause();
  const writing = { lang: "zh-Hans", toPreferredScript: (word: string) => word };
  const judge = async (answer: string) => {
    const judged = await judgeSentence(answer, question, writing, { model, words });
    return `${judged.judgement} ${judged.correction}${judged.isRight ? "" : " ?"}`;
  };
  for (const right of ["我今天喝茶", "今天我喝茶。", "茶我天天喝"])
    expect(await judge(right)).toBe(`right ${right}`);
  // Only what the lesson knows is a correction: without this one mistake the sentence may still have others.
  expect(await judge("我不有茶")).toBe("wrong 我没有茶");
  expect(await judge("昨天我不有终于茶喝了")).toBe("wrong 昨天我没有终于茶喝了 ?");
  expect(asked).toEqual([]);
  expect(await judge("马喝好茶")).toBe("wrong 马喝好的茶");
  expect(asked).toEqual([
    { answer: "马喝好茶", isSimplified: true, words: ["喝", "茶"], model: "我今天喝茶。" },
  ]);
  reply = [true, true, "马喝好茶", ""];
  expect(await judge("马喝好茶")).toBe("right 马喝好茶");
  // A model can be mistaken where a rule can't.
  reply = [true, false, "马不有好茶", "Nobody drinks it."];
  expect(await judge("马喝好茶")).toBe("unsure 马喝好茶 ?");
  cloud.online = false;
  expect(await judge("马喝好茶")).toBe("unsure 马喝好茶 ?");
  expect(asked.length).toBe(3);
});

test("whoever writes traditional characters is judged the same, and reads them in the answer", async () => {
  const model = { judge: async () => undefined };
  const writing = { lang: "zh-Hant", toPreferredScript: (text: string) => text.replaceAll("没", "沒") };
  const judge = (answer: string) => judgeSentence(answer, question, writing, { model, words });
  expect(await judge("我沒有茶")).toMatchObject({ judgement: "right", correction: "我沒有茶" });
  // It stands below as the example, so it needn't be told twice.
  expect(await judge("我今天喝茶！")).toMatchObject({ judgement: "right", isExample: true });
  expect(await judge("馬不有茶")).toMatchObject({
    judgement: "wrong",
    correction: "馬沒有茶",
    explanation: "有 is denied with 沒, never with 不.",
  });
});
