import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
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
  for (const [x, times] of [
    [380, 0],
    [10, 1],
  ] as const) {
    void startGuidedTour(["add"]);
    await expect.element(words).toBeVisible();
    await userEvent.click(page.elementLocator(document.documentElement), { position: { x, y: 10 } });
    await expect.element(words).not.toBeInTheDocument();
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
  (screen.getByText("Correct answer").element() as HTMLElement).style.top = "500px";
  const light = document.querySelector(".spotlight")!;
  await expect.poll(() => light.getBoundingClientRect().top).toBeGreaterThan(400);
});

test("on a low screen the words stand beside the control that they are about", async () => {
  await page.viewport(320, 440);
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
  const below = () => words.element().getBoundingClientRect().top;
  const control = screen.getByText("Hello, Teacher!").element();
  await expect.poll(below).toBeGreaterThan(control.getBoundingClientRect().bottom);
});
