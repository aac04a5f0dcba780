import { expect, test } from "vitest";
import type { Reply } from "../../../cloud/functions.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import {
  allPlaced,
  answerOf,
  beginArranging,
  compare,
  knownVerdict,
  placeTile,
  takeBack,
  type Verdict,
} from "./arranging.ts";
import { judgeOrder, recordOrder } from "./judgeOrder.ts";

const line = {
  tSimplified: ["他", "说", "他", "明天", "来", "……", "。"],
  simplifiedAlt: ["明天来，他说他。"],
} as unknown as DialogueLine;

/** Chance that leaves the order as it is. */
const inOrder = () => 0.999;

test("a word that stands twice has two tiles, punctuation has none", () => {
  let arranging = beginArranging(line, inOrder);
  expect(arranging.tiles.map(({ word }) => word)).toEqual(["他", "说", "他", "明天", "来"]);
  for (const tile of [2, 1, 0, 3]) arranging = placeTile(arranging, tile);
  expect(allPlaced(arranging)).toBe(false);
  arranging = placeTile(arranging, 4);
  expect([allPlaced(arranging), knownVerdict(arranging, line)]).toEqual([true, "right"]);
});

test("tiles move inside the answer, go back, and stay once judged", () => {
  let arranging = beginArranging(line, inOrder);
  for (const tile of [3, 4, 0]) arranging = placeTile(arranging, tile);
  arranging = placeTile(arranging, 3, 2);
  expect(answerOf(arranging)).toBe("来明天他");
  arranging = placeTile(arranging, 1, 0);
  expect(answerOf(takeBack(arranging, 4))).toBe("说明天他");
  const judged = { ...arranging, verdict: "wrong" as const };
  expect(takeBack(judged, 4)).toBe(judged);
});

test("an order that the author also accepts is right, whatever its punctuation", () => {
  let arranging = beginArranging(line, inOrder);
  for (const tile of [3, 4, 0, 1, 2]) arranging = placeTile(arranging, tile);
  expect(knownVerdict(arranging, line)).toBe("otherRight");
  expect(knownVerdict(takeBack(arranging, 3), line)).toBeUndefined();
});

test("the rules of word order judge, and only what they can't tell a language model", async () => {
  const sentence = {
    tSimplified: ["我", "今天", "很", "忙", "，", "你", "呢", "？"],
    tPinyin: [],
  } as unknown as DialogueLine;
  let says: Reply<"judgeWordOrder"> | undefined;
  const model = { judge: async () => says as never };
  let hasDictionary = true;
  const kindsOf = async () => {
    if (!hasDictionary) throw new Error("offline");
    return (word: string) => (word === "忙" ? "adj" : "");
  };
  const judge = async (order: readonly number[]) => {
    const arranging = order.reduce((all, tile) => placeTile(all, tile), beginArranging(sentence, inOrder));
    const judged = await judgeOrder(arranging, sentence, { model, words: { kindsOf } });
    return [judged.verdict, judged.explanation];
  };
  expect(await judge([1, 0, 2, 3, 4, 5])).toEqual(["otherRight", undefined]);
  expect(await judge([0, 1, 3, 2, 4, 5])).toEqual(["wrong", "很 stands right before its word: 很忙."]);
  expect(await judge([4, 5, 0, 1, 2, 3])).toEqual(["notJudged", undefined]);
  says = ["", "The answer comes first.", false, true];
  expect(await judge([4, 5, 0, 1, 2, 3])).toEqual(["wrong", "The answer comes first."]);
  expect(await judge([1, 0, 2, 3, 4, 5])).toEqual(["otherRight", undefined]);
  says = ["", "", true, true];
  expect(await judge([4, 5, 0, 1, 2, 3])).toEqual(["otherRight", undefined]);
  says = undefined;
  hasDictionary = false;
  expect(await judge([0, 1, 3, 2, 4, 5])).toEqual(["notJudged", undefined]);
});

test("judged orders are counted for the authors", () => {
  const { cloud, learner } = aLearner();
  const sentence = { ...line, id: "12_a" };
  const answer = (order: readonly number[], verdict: Verdict) => {
    const arranging = order.reduce((all, tile) => placeTile(all, tile), beginArranging(line, inOrder));
    recordOrder({ ...arranging, verdict }, sentence, learner.surroundings);
  };
  answer([0, 1, 2, 3, 4], "right");
  answer([4, 3, 2, 1, 0], "wrong");
  answer([4, 3, 2, 1, 0], "wrong");
  answer([3, 4, 0, 1, 2], "notJudged");
  expect(cloud.documents.get("cn_articles_user_answers/ada | 12_a")).toMatchObject({
    timesCorrect: 1,
    timesIncorrect: 2,
    userAnswers: {
      他说他明天来: { isCorrect: true, timesAnswered: 1 },
      来明天他说他: { isCorrect: false, timesAnswered: 2 },
    },
  });
});

test("the comparison keeps as many words as possible in their order", () => {
  const marked = (answer: string) =>
    compare(answer.split(" "), "我明天去学校")
      .map(({ text, fits }) => (fits ? text : `-${text}`))
      .join(" ");
  expect(marked("我 去 明天 学校")).toMatch(/^我 (-去 明天|去 -明天) 学校$/);
  expect(marked("学校 我 明天 去")).toBe("-学校 我 明天 去");
  expect(marked("学校 去 明天 我")).toBe("-学校 去 -明天 -我");
});
