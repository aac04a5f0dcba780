import { expect, test } from "vitest";
import type { DialogueLine, LearningText } from "../../rules/texts/texts.ts";
import {
  answerChanged,
  answerChecked,
  beginFlow,
  continueReading,
  lineHeard,
  mainButton,
  release,
  showWholeText,
  waitForJudgement,
  type Flow,
} from "./flow.ts";
import { outlineOf } from "./outline.ts";

const first = () => 0;
const last = () => 0.999;

/** "A1: 你 好" is a line of speaker A in group 1; without a speaker the text is an article. */
function aText(script: string, questions: string[] = []) {
  const sentences = script.split("\n").map((row, index) => {
    const [, speaker, group, words] = /^\s*([A-Z])?(\d): (.*)$/.exec(row)!;
    const line = { id: `l${index}`, groupId: group!, tSimplified: words!.split(" ") };
    return (speaker ? { ...line, speaker } : line) as unknown as DialogueLine;
  });
  const choiceQuestions = questions.map((groupId) => ({
    question: `?${groupId}`,
    correct: "",
    incorrect: [],
    groupId,
  }));
  return { sentences, choiceQuestions } satisfies Partial<LearningText>;
}

const DIALOGUE = aText(`0: 早 上\nA1: 早\nA1: 你 喝 茶 吗\nB2: 我 喝 咖啡 ，\nA3: 好`, ["1", "2"]);
const ARTICLE = aText(`0: 猫\n1: 我 有 猫\n1: 它 很 大\n2: 它 爱 吃 鱼`, ["1"]);
const levels = new Map([
  ["喝", 1],
  ["猫", 2],
]);

const shown = (flow: Flow) =>
  flow.items.map((item) => {
    if (item.kind === "line") return item.line;
    if (item.kind === "paragraph") return item.lines.join("+");
    return item.kind === "choice"
      ? item.question.question
      : item.kind === "arrange"
        ? `order ${item.line}`
        : "end";
  });

test("a dialogue: lines of one speaker follow each other, exercises come at a change of speaker", () => {
  const outline = outlineOf(DIALOGUE, levels, 1);
  let flow = continueReading(outline, beginFlow(outline), first);
  expect(mainButton(flow)).toEqual({ label: "Continue", enabled: false, busy: false });
  expect(continueReading(outline, flow, first)).toBe(flow);

  flow = lineHeard(outline, flow, 1, first);
  expect(shown(flow)).toEqual([1, 2]);
  expect(lineHeard(outline, flow, 1, first)).toBe(flow);
  flow = lineHeard(outline, flow, 2, first);
  expect(mainButton(flow).enabled).toBe(true);

  flow = continueReading(outline, flow, first);
  expect(shown(flow)).toEqual([1, 2, "?1"]);
  expect(mainButton(flow).enabled).toBe(false);
  flow = answerChanged(flow, true);
  expect(mainButton(flow)).toEqual({ label: "Check", enabled: true, busy: false });
  expect(mainButton(waitForJudgement(flow))).toEqual({ label: "Check", enabled: false, busy: true });
  flow = answerChecked(flow);

  flow = continueReading(outline, flow, first);
  expect(shown(flow)).toEqual([1, 2, "?1", 3]);
  flow = continueReading(outline, lineHeard(outline, flow, 3, last), last);
  expect(shown(flow).at(-1)).toBe("order 3");
  flow = answerChecked(answerChanged(flow, true));
  flow = lineHeard(outline, continueReading(outline, flow, last), 4, last);
  flow = continueReading(outline, flow, last);
  expect(shown(flow)).toEqual([1, 2, "?1", 3, "order 3", 4, "end"]);
  expect(mainButton(flow)).toEqual({ label: "Completed", enabled: true, busy: false });
  expect(continueReading(outline, flow, last)).toBe(flow);
});

test("a line that ends while listening is on frees the button but reveals nothing", () => {
  const outline = outlineOf(DIALOGUE, levels, 1);
  const flow = lineHeard(outline, continueReading(outline, beginFlow(outline), first), 1, first, {
    listening: true,
  });
  expect(shown(flow)).toEqual([1]);
  expect(mainButton(flow).enabled).toBe(true);
});

test("an article goes on at once and asks at a new paragraph", () => {
  const outline = outlineOf(ARTICLE, levels, 2);
  let flow = beginFlow(outline);
  for (let tap = 0; tap < 3; tap++) flow = continueReading(outline, flow, last);
  expect(shown(flow)).toEqual([1, 2, "order 1"]);
  expect(release(flow)).toBe(flow);
});

test("a stored place shows what was read, starts without an exercise, and survives a shortened text", () => {
  const outline = outlineOf(DIALOGUE, levels, 1);
  const resumed = beginFlow(outline, 3);
  expect(shown(resumed)).toEqual([1, 2]);
  expect(shown(continueReading(outline, resumed, first))).toEqual([1, 2, 3]);
  expect(shown(continueReading(outline, beginFlow(outline, 99), first))).toEqual([1, 2, 3, 4, "end"]);
});

test("reading mode shows everything once, articles in paragraphs", () => {
  expect(shown(showWholeText(outlineOf(DIALOGUE, levels, 1)))).toEqual([1, 2, 3, 4, "end"]);
  expect(shown(showWholeText(outlineOf(ARTICLE, levels, 1)))).toEqual(["1+2", "3", "end"]);
});

test("only lines of three to eight words (eleven from HSK 4) with a word of the level are put in order", () => {
  const words = (count: number) =>
    Array.from({ length: count }, (_, index) => (index ? "的" : "喝")).join(" ");
  const fits = (line: string, learner: number) =>
    outlineOf(aText(`0: 题\n1: ${line}`), new Map([["喝", learner]]), learner).linesToArrange.get("1")!
      .length > 0;
  const cases: [string, number, boolean][] = [
    [words(2), 1, false],
    [`${words(2)} ，`, 1, false],
    [words(3), 1, true],
    [`${words(8)} 。`, 3, true],
    [words(9), 3, false],
    [words(11), 4, true],
    ["我 很 好", 1, false],
  ];
  for (const [line, learner, expected] of cases)
    expect([line, fits(line, learner)]).toEqual([line, expected]);
});
