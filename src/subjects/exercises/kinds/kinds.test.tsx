import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import type { Reply } from "../../../cloud/functions.ts";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { aLine, aWord } from "../../../rules/testing/index.ts";
import { pause } from "../../../rules/time.ts";
import { EXERCISES } from "../../../rules/words/exercises.ts";
import { answerWord } from "../../../rules/words/wordSchedule.ts";
import type { Exercise } from "../engine/trainingSession.ts";
import { SCREENS } from "./screens.ts";

const goodbye = aWord("再见", "zài jiàn", "goodbye");
const others = [aWord("你好", "nǐ hǎo", "hello"), goodbye];

const STROKES = {
  strokesData: JSON.stringify({ strokes: ["M 0 0"], medians: [[[0, 0]]] }),
  decomposition: "",
  matches: [],
  pinyin: [],
  radical: "",
};

/** `before`: whether the last answers to the same exercise were right. */
async function show(type: ExerciseType, content: Partial<Exercise> = {}, before: readonly boolean[] = []) {
  const Screen = SCREENS[EXERCISES[type].asksFor];
  const { learner, cloud } = aLearner({
    documents: { "users/ada/private/data": { audio_playback: false } },
    answers: { hasLanguageModel: () => true },
  });
  await learner.ready;
  const simplify = async (text: string) => text.replaceAll("請", "请");
  const words = learner.use(wordRepository);
  vi.spyOn(words, "inSimplified").mockImplementation(simplify);
  vi.spyOn(words, "vocabularyOf").mockResolvedValue({ kindOf: () => "noun", isWord: () => false });
  vi.spyOn(words, "strokes").mockImplementation(async (character) => ({ ...STROKES, character }));
  for (const isCorrect of before) {
    const answer = { word: goodbye.word, hskLevel: 1, exercise: type, isCorrect };
    learner.wordProgress.save(answerWord(learner.wordProgress.records.get(goodbye.word), answer, 0));
  }
  const training = {
    answer: vi.fn<() => void>(),
    next: vi.fn<() => void>(),
    pauseSpeaking: () => {},
    words: others,
    writingStyle: "base" as const,
    keepWritingStyle: () => {},
  };
  const prompt = { pinyin: "zài jiàn", english: "goodbye", tag: "" };
  const exercise = { number: 0, type, word: goodbye, prompt, ...content };
  const screen = await render(
    <LearnerContext value={learner}>
      <Screen exercise={exercise} training={training} />
    </LearnerContext>,
  );
  return { screen, cloud, repository: words, ...training };
}

test("a flash card is turned, then the learner judges", async () => {
  const { screen, answer, next } = await show("flashCard");
  await expect.element(screen.getByText("goodbye")).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Check answer" }).click();
  await expect.element(screen.getByText("goodbye")).toBeVisible();
  expect(answer).not.toHaveBeenCalled();
  await screen.getByRole("button", { name: "Difficult" }).click();
  expect(answer).toHaveBeenCalledWith(goodbye, false, { quietly: true });
  expect(next).toHaveBeenCalledOnce();
});

test("an order that nobody can judge is no answer, and the learner goes on", async () => {
  const sentence = aLine("1_a", "我 明天 来 。", { translation: "I'll come tomorrow." });
  const { screen, answer, next } = await show("arrangeSentencesWithEnglish", { sentence });
  const check = screen.getByRole("button", { name: "Check" });
  await expect.element(check).toBeDisabled();
  for (const word of ["来", "我", "明天"]) await screen.getByRole("button", { name: word }).click();
  await check.click();
  await expect.element(screen.getByRole("heading", { name: "Another order" }).first()).toBeVisible();
  await screen.getByRole("button", { name: "Continue" }).click();
  expect(answer).not.toHaveBeenCalled();
  expect(next).toHaveBeenCalledOnce();
});

test("an order that is being judged stays as it is", async () => {
  const sentence = aLine("1_a", "我 很 忙 ， 你 呢 ？", { translation: "I'm busy, and you?" });
  const { screen, cloud, repository } = await show("arrangeSentencesWithEnglish", { sentence });
  vi.spyOn(repository, "kindsOf").mockResolvedValue((word) => (word === "忙" ? "adj" : ""));
  cloud.answers.judgeWordOrder = () => new Promise(() => {});
  for (const word of ["你", "呢", "我", "很", "忙"]) await screen.getByRole("button", { name: word }).click();
  await screen.getByRole("button", { name: "Check" }).click();
  await screen.getByRole("button", { name: "你" }).click();
  await expect.element(screen.getByRole("group", { name: "Your answer" })).toHaveTextContent("你呢我很忙");
});

test("a tap beside the options takes the choice back, until it is judged", async () => {
  const choice = { options: ["你好", "再见"], correct: [1] };
  const { screen, answer } = await show("selectCharWithIcon", { choice });
  const check = screen.getByRole("button", { name: "Check" });
  const right = screen.getByRole("button", { name: "再见" });
  await right.click();
  await expect.element(check).toBeEnabled();
  await screen.getByText("Choose the word").click();
  await expect.element(check).toBeDisabled();
  await right.click();
  await check.click();
  expect(answer).toHaveBeenCalledWith(goodbye, true);
  await screen.getByText("Choose the word").click();
  await expect.element(screen.getByRole("button", { name: "Continue" })).toBeVisible();
});

test("Enter that is held down shows the answer, and doesn't go on to the next exercise", async () => {
  const choice = { options: ["你好", "再见"], correct: [1] };
  const { screen, next } = await show("selectCharWithIcon", { choice });
  await screen.getByRole("button", { name: "再见" }).click();
  screen.getByRole("button", { name: "Check" }).element().focus();
  await userEvent.keyboard("{Enter>9/}");
  await expect.element(screen.getByRole("button", { name: "Continue" })).toBeVisible();
  await userEvent.keyboard("{Enter>9/}");
  expect(next).toHaveBeenCalledOnce();
});

test("a mistake in matching counts for the word that was tapped, not for the one whose partner it got", async () => {
  const hello = others[0]!;
  const pairs = [
    { word: hello, partner: "hello" },
    { word: goodbye, partner: "goodbye" },
  ];
  const { screen, answer } = await show("matchCharsWithTranslation", { pairs });
  const tap = (name: string) => screen.getByRole("button", { name }).click();
  await tap("再见");
  await tap("hello");
  expect(answer.mock.calls).toEqual([[goodbye, false, { quietly: true }]]);
});

test.each([
  ["was never seen", [], "Overlay"],
  ["failed once", [false], "Base"],
  ["failed twice", [false, false], "Overlay"],
  ["succeeded since", [false, false, true], "Base"],
])("a word to write that %s is shown in the style that helps", async (_, before, style) => {
  const { screen } = await show("writeCharWithPinyinAndEnglish", {}, before);
  await expect.element(screen.getByRole("button", { name: `${style}: change the style` })).toBeVisible();
});

test("who can't type Chinese passes over a sentence of one's own", async () => {
  const { screen, answer, next } = await show("writeAnswerToOpenQuestion", { openQuestion });
  await screen.getByRole("button", { name: "Skip" }).click();
  expect(next).toHaveBeenCalledOnce();
  expect(answer).not.toHaveBeenCalled();
});

const openQuestion = {
  id: "7_q",
  question: aLine("7_q", "你 喝 什么 ？"),
  answer: aLine("7_a", "我 喝 茶 。"),
  groupIds: [],
  words: ["喝", "茶"],
};

test("a sentence of one's own has all the words, and its mistakes are marked and explained", async () => {
  const { screen, answer } = await show("writeAnswerToOpenQuestion", { openQuestion });
  const check = screen.getByRole("button", { name: "Check" });
  const field = screen.getByRole("textbox");
  await field.fill("我不有茶");
  await expect.element(check).toHaveAttribute("aria-disabled", "true");
  await field.fill("我不有茶喝!");
  await check.click();
  await expect.element(screen.getByRole("deletion")).toHaveTextContent("不");
  await expect.element(screen.getByText("有 is denied with 没, never with 不.")).toBeVisible();
  expect(answer).toHaveBeenCalledWith(goodbye, false);
});

test("who reads simplified characters may type traditional ones", async () => {
  const answer = aLine("7_a", "请 喝 茶 。");
  const given = { ...openQuestion, answer, words: ["请", "茶"] };
  const { screen, answer: answered } = await show("writeAnswerToOpenQuestion", { openQuestion: given });
  await screen.getByRole("textbox").fill("請喝茶");
  await screen.getByRole("button", { name: "Check" }).click();
  await expect.element(screen.getByText("Your answer")).toBeVisible();
  expect(answered).toHaveBeenCalledWith(goodbye, true);
});

test("nobody has to wait for a judgement, and what comes later counts for nothing", async () => {
  const { screen, cloud, answer, next } = await show("writeAnswerToOpenQuestion", { openQuestion });
  let judge: (judgement: Reply<"judgeSentence">) => void = () => {};
  cloud.answers.judgeSentence = () => new Promise((resolve) => (judge = resolve));
  const asked = vi.spyOn(cloud.answers, "judgeSentence");
  await screen.getByRole("textbox").fill("茶好喝");
  await screen.getByRole("button", { name: "Check" }).click();
  await expect.poll(() => asked.mock.calls.length).toBe(1);
  await screen.getByRole("button", { name: "Skip" }).click();
  judge([true, true, "茶好喝", ""]);
  await pause(50);
  expect(next).toHaveBeenCalledOnce();
  expect(answer).not.toHaveBeenCalled();
});

test("what no rule can judge is no answer", async () => {
  const { screen, answer } = await show("writeAnswerToOpenQuestion", { openQuestion });
  await screen.getByRole("textbox").fill("茶好喝");
  await screen.getByRole("button", { name: "Check" }).click();
  await expect.element(screen.getByRole("heading", { name: "Not judged" }).first()).toBeVisible();
  expect(answer).not.toHaveBeenCalled();
});

test.each<[string, ExerciseType, Partial<Exercise>, readonly string[], string]>([
  [
    "the right answer",
    "selectCharWithIcon",
    { choice: { options: ["你好", "大", "茶", "水", "人", "朋友", "车", "再见"], correct: [7] } },
    ["你好"],
    "再见",
  ],
  [
    "how the sentence should read",
    "arrangeSentencesWithEnglish",
    { sentence: aLine("1_a", "我 明天 和 朋友 去 北京 。", { translation: "I'm off to Beijing." }) },
    ["北京", "去", "朋友", "和", "明天", "我"],
    "我明天和朋友去北京。",
  ],
])("on a low screen %s comes into view above the sheet", async (_, type, content, taps, solution) => {
  await page.viewport(195, 422);
  const SHEET = 172;
  const { screen } = await show(type, content);
  // As on the app's pages.
  screen.container.className = "page";
  screen.container.style.paddingBottom = "var(--foot-room)";
  for (const name of taps) await screen.getByRole("button", { name }).click();
  screen.getByRole("heading", { level: 1 }).element().scrollIntoView();
  await screen.getByRole("button", { name: "Check" }).click();
  const right = screen.getByText(solution).first();
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  await expect.poll(() => right.element().getBoundingClientRect().bottom).toBeLessThan(422 - SHEET);
});

test("held sideways, a word and all its tiles are in view, and stay so above the sheet", async () => {
  await page.viewport(568, 320);
  const options = ["你", "再", "见", "好", "大", "茶", "水", "人", "车"];
  const { screen } = await show("selectCharWithEnglish", { choice: { options, correct: [1, 2] } });
  // Where the exercise begins below the progress of the training.
  screen.container.style.paddingTop = "68px";
  const edge = (name: string, side: "top" | "bottom") =>
    screen.getByRole("button", { name }).first().element().getBoundingClientRect()[side];
  expect(edge("车", "bottom")).toBeLessThan(edge("Check", "top"));
  for (const name of ["好", "大"]) await screen.getByRole("button", { name }).click();
  await screen.getByRole("button", { name: "Check" }).click();
  const sheet = screen.getByRole("dialog");
  await expect.element(sheet).toBeVisible();
  // It has come up.
  await expect.poll(() => sheet.element().getBoundingClientRect().top).toBeLessThan(149);
  await expect.poll(() => edge("Listen to 再见", "bottom")).toBeLessThan(149);
});

test("the last words of a long sentence don't lie under “Check”", async () => {
  await page.viewport(320, 568);
  const words = "今天 早上 我 和 我 的 朋友 一起 坐 火车 去 北京 看 他 的 爷爷 和 奶奶 。";
  const translation = "This morning my friend and I took the train to Beijing to see his grandparents.";
  const { screen } = await show("arrangeSentencesWithEnglish", {
    sentence: aLine("1_a", words, { translation }),
  });
  const bottomOf = (part: Element) => part.getBoundingClientRect().bottom;
  const bank = screen.getByRole("group", { name: "Words" }).element();
  expect(bottomOf(bank)).toBeLessThan(bottomOf(screen.container.firstElementChild!));
});
