import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { aWord } from "../../../rules/testing/index.ts";
import { Page } from "./DonePage.tsx";

test("each word that rose says so, as the statistics do; among mistakes it is still to learn, as its text says", async () => {
  const record = (simplified: string, studyFulfilled: boolean) => ({
    [`learning_words/ada | ${simplified}`]: {
      simplified,
      studyFulfilled,
      userWordLevel: 0,
      level: 1,
      user_id: "ada",
    },
  });
  const { learner } = aLearner({ documents: { ...record("猫", true), ...record("它", false) } });
  await Promise.all([learner.ready, learner.wordProgress.ready]);
  const words = [aWord("猫", "māo", "cat"), aWord("它", "tā", "it")];
  vi.spyOn(learner.use(wordRepository), "briefDetails").mockResolvedValue(words);
  const screen = await render(
    <LearnerContext value={learner}>
      <Page parameters={{ words: "猫,它", risen: "猫,它" }} />
    </LearnerContext>,
  );
  await expect.element(screen.getByText("Still to learn")).toBeVisible();
  expect(screen.container.textContent).toMatch(/māo.*Level up(?!Still).*tā.*Level upStill to learn/);
});
