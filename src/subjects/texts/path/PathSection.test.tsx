import { Activity } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fillJourneys, type Journeys } from "../../../journeys/journeys.ts";
import { LearnerContext, type Learner } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { typeOfTextId } from "../../../rules/texts/textProgress.ts";
import { learningPathOf } from "./learningPathOf.ts";
import { pathPages } from "./pathPages.ts";
import { Action, Section } from "./PathSection.tsx";

const IDS = Array.from({ length: 12 }, (_, index) => String(8301 + index));
const documents = {
  "app_info/lessons_4": {
    0: Object.fromEntries(IDS.map((id) => [id, ["0|4|2", `Lesson ${id}`, "20270101", "课", id]])),
  },
  "app_info/words_4": { 0: Object.fromEntries(IDS.map((id) => [id, [id]])) },
  "users/ada/private/data": { hsk: 4 },
};

const complete = ({ textProgress }: Learner, ids: readonly string[]) => {
  for (const textId of ids)
    textProgress.change({ textId, hskLevel: 4, learningTextType: typeOfTextId(textId) }, { completion: 1 });
};

test("after the last lesson of a section the path goes on in the next one", async () => {
  const { learner } = aLearner({ documents });
  const screenWhile = (mode: "visible" | "hidden") => (
    <LearnerContext value={learner}>
      <Activity mode={mode}>
        <Section />
      </Activity>
    </LearnerContext>
  );
  const { rerender, getByRole } = await render(screenWhile("visible"));
  await expect.element(getByRole("heading", { name: "Section 1" }).first()).toBeVisible();
  const { sections } = learningPathOf(learner);
  const pages = learner.use(pathPages);
  const [first = "", ...others] = sections[0]!.entries.map(({ id }) => id);
  const read = async (ids: readonly string[]) => {
    await rerender(screenWhile("hidden"));
    complete(learner, ids);
    await rerender(screenWhile("visible"));
    return pages.current;
  };
  expect([await read([first]), await read(others)]).toEqual([0, 1]);

  // Whoever reads an old lesson again comes back to it, and finds the way on at the foot.
  pages.show(0);
  expect(await read([first])).toBe(0);
  await getByRole("button", { name: "Go to section 2" }).click();
  await expect.poll(() => pages.current).toBe(1);
  await learner.close();
});

test("a level that the phone never saw says in a tunnel why it doesn't come", async () => {
  const { learner, cloud } = aLearner({ documents });
  await learner.ready;
  await learner.textProgress.ready;
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  cloud.reachable = false;
  learner.settings.change({ hsk: 5 });
  const { getByText } = await render(
    <LearnerContext value={learner}>
      <Section />
    </LearnerContext>,
  );
  await expect.element(getByText("No connection"), { timeout: 3000 }).toBeVisible();
  await learner.close();
});

test("a phone that has just lost its network keeps the lessons that it has", async () => {
  const { learner, cloud } = aLearner({ documents });
  const tell = vi.fn<Journeys["tell"]>();
  fillJourneys({ tell } as Partial<Journeys> as Journeys);
  const { getByRole } = await render(
    <LearnerContext value={learner}>
      <Section />
      <Action />
    </LearnerContext>,
  );
  const path = learningPathOf(learner);
  await expect.poll(() => path.canChoose).toBe(true);
  const before = path.value;
  // The socket still looks open.
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  expect(cloud.online).toBe(true);
  await getByRole("button", { name: "New lessons" }).click();
  expect(tell).toHaveBeenCalledWith("New lessons come as soon as you are online.");
  expect(path.value).toBe(before);
  await learner.close();
});
