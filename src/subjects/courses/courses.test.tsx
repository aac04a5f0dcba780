import { Activity, type ReactNode } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { notices } from "../../controls/overlays/showNotice.ts";
import { fillJourneys, type Journeys } from "../../journeys/journeys.ts";
import { LearnerContext } from "../../learner/learner.ts";
import { SoundFiles } from "../../learner/sound/soundFiles.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { Page as CoursePage } from "./CoursePage.tsx";
import { IntroCheckPage } from "./pages/IntroCheckPage.tsx";
import { LessonCompletePage } from "./pages/LessonCompletePage.tsx";
import { ToneQuizPage } from "./pages/ToneQuizPage.tsx";
import { GoOnContext } from "./StepContinueButton.tsx";

async function show(page: ReactNode) {
  const { learner } = aLearner();
  await learner.ready;
  const goOn = vi.fn<() => void>();
  const screen = await render(
    <LearnerContext value={learner}>
      <GoOnContext value={goOn}>{page}</GoOnContext>
    </LearnerContext>,
  );
  const button = (name: string) => screen.getByRole("button", { name });
  return { learner, goOn, screen, button };
}

test("a wrong answer can be mended, and the praise for the right one is read before the page turns", async () => {
  const { goOn, screen, button } = await show(
    <IntroCheckPage
      word={{ word: "好", pinyin: "hǎo" }}
      prompt="Which one?"
      options={["hǎo", "dì"]}
      answer="hǎo"
      correct="Well done!"
    />,
  );
  const refusal = screen.getByText("Almost! Try again");
  await expect.element(button("Check")).toBeDisabled();
  await button("dì").click();
  await button("Check").click();
  await expect.element(refusal).toBeVisible();
  await button("dì").click();
  await expect.element(refusal).toBeVisible();
  await button("hǎo").click();
  await expect.element(refusal).not.toBeInTheDocument();
  await button("Check").click();
  await expect.element(screen.getByText("Well done!")).toBeVisible();
  await expect.element(button("Continue")).toHaveAttribute("aria-disabled", "true");
  expect(goOn).not.toHaveBeenCalled();
  await expect.element(button("Continue"), { timeout: 10_000 }).not.toHaveAttribute("aria-disabled");
  await button("Continue").click();
  expect(goOn).toHaveBeenCalledOnce();
});

test("tones are compared when each was tapped once, also when nothing can be heard", async () => {
  const { button } = await show(
    <ToneQuizPage
      syllables={[
        { word: "妈", pinyin: "mā", tone: 1 },
        { word: "麻", pinyin: "má", tone: 2 },
      ]}
    />,
  );
  for (let tap = 0; tap < 2; tap++) await button("Listen to mā, 1st tone").click();
  await expect.element(button("Continue")).toBeDisabled();
  await button("Listen to má, 2nd tone").click();
  await expect.element(button("Continue")).toBeEnabled();
});

test("only sounds that the server may have are promised to come with the connection", async () => {
  let sentence = "";
  // Written down instead of shown: a busy machine may miss what passes by within seconds.
  const stop = notices.serve((notice) => void ({ sentence } = notice));
  vi.spyOn(SoundFiles.prototype, "load").mockResolvedValue(undefined);
  const isMissing = vi.spyOn(SoundFiles.prototype, "isMissing").mockReturnValue(false);
  const { button } = await show(<ToneQuizPage syllables={[{ word: "妈", pinyin: "mā", tone: 1 }]} />);
  await button("Listen to mā, 1st tone").click();
  await expect.poll(() => sentence).toBe("The sounds come with the connection.");
  isMissing.mockReturnValue(true);
  await button("Listen to mā, 1st tone").click();
  await expect.poll(() => sentence).toBe("This word can't be heard right now.");
  stop();
  vi.restoreAllMocks();
});

test("a course is done as soon as its last page shows", async () => {
  const { learner } = await show(<LessonCompletePage course="_0" sentence="" text="" button="Done" />);
  const done = { completion: 1, read: true, learningTextType: "intro" };
  expect(learner.textProgress.records.get("_0")).toMatchObject(done);
});

test("below a word a course keeps its page over a reload; who closes it begins at the first one", async () => {
  fillJourneys(new Proxy({} as Journeys, { get: () => () => {} }));
  const { learner } = aLearner();
  await learner.ready;
  const course = (mode: "visible" | "hidden") => (
    <LearnerContext value={learner}>
      <Activity mode={mode}>
        <CoursePage parameters={{ course: "_0" }} />
      </Activity>
    </LearnerContext>
  );
  const screen = await render(course("visible"));
  const expectDone = (share: string) =>
    expect.element(screen.getByRole("progressbar")).toHaveAttribute("aria-valuenow", share);
  await expectDone("13");
  await screen.getByRole("button", { name: "Listen" }).click();
  await screen.getByRole("button", { name: "Continue" }).click();
  await expectDone("25");
  await screen.rerender(course("hidden"));
  // As a reload does, this takes away what is hidden without a word to it.
  await screen.rerender(null);
  await screen.rerender(course("visible"));
  await expectDone("25");
  await screen.rerender(null);
  await screen.rerender(course("visible"));
  await expectDone("13");
});
