/*
 * Drives the guided tour in a real browser, as what matters here is where things lie on the
 * screen. Each test renders a control within a `TourStep`, starts the tour by its key and then
 * measures the dialog, the light or the control. Positions are polled, since they settle after
 * scrolling, transitions and new renders.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { Look } from "../look/Look.tsx";
import { startGuidedTour } from "./tours.ts";
import { TourStep } from "./TourStep.tsx";

test("a press on the lit control ends the guide and presses it; one beside it only ends the guide", async () => {
  const pressed = vi.fn<() => void>();
  const screen = await render(
    <Look level={1} theme="light">
      <TourStep tourKey="add" title="New class" description="Click here to add a new class">
        <button type="button" onClick={pressed} style={{ position: "fixed", inset: "0 auto auto 0" }}>
          Add
        </button>
      </TourStep>
    </Look>,
  );
  const words = screen.getByRole("dialog", { name: "New class" });
  // The mock keeps counting over both rounds, so the miss comes first: x 380 lies beside the
  // button and leaves 0 calls, x 10 lies on it and makes 1.
  for (const [x, times] of [
    [380, 0],
    [10, 1],
  ] as const) {
    // Not awaited: the promise resolves when the tour ends, which takes the click below.
    void startGuidedTour(["add"]);
    await expect.element(words).toBeVisible();
    await userEvent.click(page.elementLocator(document.documentElement), { position: { x, y: 10 } });
    await expect.element(words).not.toBeInTheDocument();
    // The press follows in a timeout after the guide has closed, so it has to be polled.
    await expect.poll(() => pressed.mock.calls.length).toBe(times);
  }
});

test("the light follows a control whose sheet is still coming up", async () => {
  const screen = await render(
    <Look level={1} theme="light">
      <TourStep tourKey="answer" title="Answer" description="Pull it up">
        <p style={{ position: "fixed", top: 40, transition: "top 50ms" }}>Correct answer</p>
      </TourStep>
    </Look>,
  );
  void startGuidedTour(["answer"]);
  await expect.element(screen.getByRole("dialog", { name: "Answer" })).toBeVisible();
  // The size stays the same, so no resize is observed: the light catches up when the transition
  // ends.
  (screen.getByText("Correct answer").element() as HTMLElement).style.top = "500px";
  const light = document.querySelector(".spotlight")!;
  await expect.poll(() => light.getBoundingClientRect().top).toBeGreaterThan(400);
});

/** A guide about a control in the middle of a long page. */
async function aGuideOn(width: number, height: number) {
  await page.viewport(width, height);
  const screen = await render(
    <Look level={1} theme="light">
      <div style={{ position: "fixed", inset: 0, overflow: "auto" }}>
        <div style={{ padding: "600px 0" }}>
          <TourStep tourKey="lesson" title="Learning path" description="The next lesson opens after this one">
            <div style={{ height: 180 }}>Hello, Teacher!</div>
          </TourStep>
        </div>
      </div>
    </Look>,
  );
  void startGuidedTour(["lesson"]);
  const words = screen.getByRole("dialog", { name: "Learning path" });
  await expect.element(words).toBeVisible();
  const control = screen.getByText("Hello, Teacher!").element();
  return {
    // Functions, so that each poll measures anew.
    words: () => words.element().getBoundingClientRect(),
    control: () => control.getBoundingClientRect(),
  };
}

test("on a low screen the words stand beside the control that they are about", async () => {
  const { words, control } = await aGuideOn(320, 440);
  // Centred, a control of 180 px leaves 130 px on either side of 440; scrolled to the top, it
  // leaves 260 below.
  await expect.poll(() => words().top).toBeGreaterThan(control().bottom);
});

test("whoever turns the phone still sees what the words are about", async () => {
  const { control } = await aGuideOn(390, 840);
  // Centred on 840 px, the control ends at about 510, beyond the new height of 390: it must be
  // scrolled again.
  await page.viewport(840, 390);
  await expect.poll(() => control().bottom).toBeLessThan(390);
});
