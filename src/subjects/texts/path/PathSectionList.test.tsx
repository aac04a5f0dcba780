import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fillJourneys, type Journeys } from "../../../journeys/journeys.ts";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { typeOfTextId } from "../../../rules/texts/textProgress.ts";
import { PathSectionList } from "./PathSectionList.tsx";

const entries = Array.from("1234567", (id): TextListEntry => ({
  id,
  englishTitle: `Lesson ${id}`,
  titleWords: ["课"],
  category: "food",
  hskLevel: 3,
  date: "2027-01-01",
}));

/** Which of the nodes can be opened: lessons by their numbers, reviews as R. */
async function openNodes(progress: Record<string, number>, allOpen = false) {
  const { learner } = aLearner();
  await learner.textProgress.ready;
  for (const [textId, completion] of Object.entries(progress))
    learner.textProgress.change(
      { textId, hskLevel: 3, learningTextType: typeOfTextId(textId) },
      { completion },
    );
  const screen = await render(
    <LearnerContext value={learner}>
      <PathSectionList entries={entries} hskLevel={3} id="0" allOpen={allOpen} />
    </LearnerContext>,
  );
  const nodes = [...screen.container.querySelectorAll("button[aria-disabled=false]")];
  await learner.close();
  return nodes.map(({ textContent }) => textContent.replace("Lesson ", "").replace("Review", "R")).join("");
}

const all = { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1 };

test.each([
  ["the first lesson is open", {}, "1"],
  ["a pair opens when the lessons before it are complete", { 1: 1 }, "123"],
  ["and not before", { 1: 1, 2: 0.9, 3: 1 }, "123"],
  ["a lesson begun elsewhere opens itself, not its neighbour", { 5: 0.1 }, "15"],
  ["nobody has to begin a review", all, "12345R67"],
  ["but one that was begun comes first", { ...all, "3-0-1": 0.5 }, "12345R"],
  ["until it is complete", { ...all, "3-0-1": 1 }, "12345R67"],
])("%s", async (_, progress, open) => {
  expect(await openNodes(progress)).toBe(open);
});

test("nobody hears that a lesson is locked before it is known", async () => {
  const { learner, cloud } = aLearner();
  cloud.reachable = false;
  const screen = await render(
    <LearnerContext value={learner}>
      <PathSectionList entries={entries.slice(0, 1)} hskLevel={3} id="0" />
    </LearnerContext>,
  );
  await expect.element(screen.getByRole("button", { name: "Loading Lesson 1" })).toBeVisible();
  await learner.close();
});

test("a list without locks opens everything", async () => {
  expect(await openNodes({}, true)).toBe("12345R67R");
});

test("a review whose words take their time says so, and opens one training, however often it is tapped", async () => {
  const documents = {
    "cn_articles_user_progress/ada_1": {
      user_id: "ada",
      text_id: "1",
      level: 3,
      completion: 1,
      words: ["茶"],
    },
  };
  const { learner, cloud } = aLearner({ documents });
  const startTraining = vi.fn<Journeys["startTraining"]>();
  fillJourneys({ startTraining } as Partial<Journeys> as Journeys);
  let come = () => {};
  vi.spyOn(cloud, "read").mockReturnValue(new Promise((answer) => (come = () => answer(null))));
  const { getByRole } = await render(
    <LearnerContext value={learner}>
      <PathSectionList entries={entries.slice(0, 5)} hskLevel={3} id="0" allOpen />
    </LearnerContext>,
  );
  const review = getByRole("button", { name: /Review/ });
  await review.click();
  await expect.element(review).toHaveAttribute("aria-busy", "true");
  await review.click();
  come();
  await expect.element(review).toHaveAttribute("aria-busy", "false");
  expect(startTraining.mock.calls).toMatchObject([[{ words: ["茶"] }]]);
  await learner.close();
});
