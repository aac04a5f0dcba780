import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { aLearner, type LearnerWishes } from "../../learner/testing/index.ts";
import { languageModel } from "./languageModel.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Answers = NonNullable<LearnerWishes["answers"]>;
const never = () => new Promise<never>(() => {});

/** What the model says of an order, and after how many seconds. */
async function judged(answers: Answers, changed: (answers: Answers) => void = () => {}) {
  const { learner, cloud } = aLearner({ answers });
  const model = learner.use(languageModel);
  await vi.advanceTimersByTimeAsync(0);
  changed(cloud.answers);
  const begun = Date.now();
  const argument = { answer: "茶我喝", sentenceId: "7_a", sentence: "我喝茶", isSimplified: true };
  const judging = model
    .judge((asked) => asked.call("judgeWordOrder", argument))
    .then((reply) => [reply?.[2], (Date.now() - begun) / 1000]);
  await vi.advanceTimersByTimeAsync(60_000);
  return judging;
}

const yes = () => true;
const later = () =>
  new Promise<never>((answer) => setTimeout(() => answer(["", "", true, true] as never), 9_000));

test.each<[string, Answers, ((answers: Answers) => void) | undefined, unknown[]]>([
  ["without a model", { hasLanguageModel: () => false, judgeWordOrder: never }, undefined, [undefined, 0]],
  ["before that is known", { hasLanguageModel: never, judgeWordOrder: never }, undefined, [undefined, 0]],
  ["of a slow model", { hasLanguageModel: yes, judgeWordOrder: later }, undefined, [true, 9]],
  ["of one that is too slow", { hasLanguageModel: yes, judgeWordOrder: never }, undefined, [undefined, 10]],
  [
    "on a dead line",
    { hasLanguageModel: yes, judgeWordOrder: never },
    (answers) => (answers.hasLanguageModel = never),
    [undefined, 4],
  ],
])("%s nobody waits for longer than it is worth", async (_, answers, changed, expected) => {
  expect(await judged(answers, changed)).toEqual(expected);
});
