/*
 * Mounts the card in a browser page with a two-stroke character and draws on it through pointer
 * events. The tests act through the helpers that aCard returns, and the card's callbacks append to
 * one list, so that a test can compare what was reported and in which order.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { pause } from "../../../rules/time.ts";
import type { Point } from "./drawing.ts";
import { WritingCard } from "./WritingCard.tsx";

/** 二, in the data's own coordinates. */
const MEDIANS: Point[][] = [
  [
    [250, 650],
    [750, 670],
  ],
  [
    [100, 150],
    [900, 160],
  ],
];
const strokesData = JSON.stringify({ strokes: ["M 0 0", "M 0 0"], medians: MEDIANS });
const TWO = { character: "二", strokesData, decomposition: "", matches: [], pinyin: [], radical: "" };

async function aCard() {
  // Only real fingers can be captured.
  Element.prototype.setPointerCapture = () => {};
  const { learner } = aLearner({ documents: { "users/ada/private/data": { sound_effects: false } } });
  await learner.ready;
  const heard: string[] = [];
  const screen = await render(
    <LearnerContext value={learner}>
      <WritingCard
        strokes={TWO}
        onWritten={(isGood) => heard.push(isGood ? "good" : "bad")}
        onHelped={() => heard.push("helped")}
      />
    </LearnerContext>,
  );
  const paper = screen.getByRole("img", { name: "Paper to write on" }).element();
  // Goes from data coordinates to pixels: 900 - y turns the axis, 70 is the paper's margin and
  // 1164 its whole side. x = 250 lands at 320/1164, about 27% of the width.
  const touch = (kind: string, [x, y]: Point) => {
    const { left, top, width } = paper.getBoundingClientRect();
    const place = (at: number) => ((at + 70) / 1164) * width;
    const at = { clientX: left + place(x), clientY: top + place(900 - y) };
    paper.dispatchEvent(new PointerEvent(kind, { bubbles: true, pointerId: 1, ...at }));
  };
  return {
    heard,
    press: (name: string | RegExp) => screen.getByRole("button", { name }).click(),
    says: (text: string) => expect.element(screen.getByText(text)).toBeVisible(),
    async draw(points: readonly Point[]) {
      touch("pointerdown", points[0]!);
      for (const point of points) touch("pointermove", point);
      touch("pointerup", points.at(-1)!);
      // A stroke is judged against the writing of the last render, so React must render before the
      // next one begins.
      await pause();
    },
  };
}

test("beginning again after right strokes keeps the chance to pass, and the hints", async () => {
  const { heard, press, says, draw } = await aCard();
  await press("Hint");
  await draw(MEDIANS[0]!);
  await says("Stroke 2 of 2 · 1 hint");
  await press(/^Again/);
  await says("Stroke 1 of 2 · 1 hint");
  // Both strokes are right, and the one hint stays within the limit: 0.3 * 2 rounds to 1.
  for (const median of MEDIANS) await draw(median);
  await says("1 hint");
  expect(heard).toEqual(["good"]);
});

test("after a mistake or a look at the character it is no longer written from memory", async () => {
  const { heard, press, says, draw } = await aCard();
  await draw(MEDIANS[1]!);
  await says("Stroke 1 of 2 · 1 mistake");
  await press(/^Again/);
  await press(/^Show/);
  // While the character is shown a stroke is ignored: it brings neither progress nor a mistake.
  await draw(MEDIANS[0]!);
  await press(/^Again/);
  for (const median of MEDIANS) await draw(median);
  await says("Correct");
  // The three come from Again after the mistake, Show, and Again while the character is shown.
  expect(heard).toEqual(["helped", "helped", "helped", "good"]);
});

test("what was written can be compared with the model again after its strokes were played", async () => {
  const { heard, press, draw } = await aCard();
  for (const median of MEDIANS) await draw(median);
  await press(/^Play/);
  // Also leaves the stroke order; the button is enabled there only because all strokes are
  // written.
  await press("Base: change the style");
  await press("You: change the style");
  expect(heard).toEqual(["good"]);
});
