/*
 * Renders a small screen around useAnswer and follows one question through a failure, an answer,
 * hiding, a tap and a change of question. The text of the button shows both the knowledge and the
 * value, so null and undefined can be told apart.
 */
import { Activity } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { useAnswer } from "./useAnswer.ts";

function Screen({ question }: { question: () => Promise<string | null> }) {
  const { value, knowledge, askAgain } = useAnswer(question);
  return <button onClick={askAgain}>{`${knowledge}: ${value}`}</button>;
}

test("a screen shows what it was told, asks again for a tap, and not because it comes back into view", async () => {
  const question = vi.fn<() => Promise<string | null>>(async () => null);
  // Only the first call fails; the next one answers null.
  question.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  const page = (mode: "visible" | "hidden", asked = question) => (
    <Activity mode={mode}>
      <Screen question={asked} />
    </Activity>
  );
  const screen = await render(page("visible"));
  await expect.element(screen.getByText("loading: undefined")).toBeVisible();
  await expect.element(screen.getByText("known: null")).toBeVisible();
  await screen.rerender(page("hidden"));
  await screen.rerender(page("visible"));
  await expect.element(screen.getByText("known: null")).toBeVisible();
  // One failed call and its repeat. Coming back into view runs the effect again, but null is a
  // known answer and stops it.
  expect(question).toHaveBeenCalledTimes(2);

  question.mockResolvedValue("茶");
  await screen.getByRole("button").click();
  await expect.element(screen.getByText("known: 茶")).toBeVisible();
  // An answer belongs to the function that asked for it, so a new question hides the old 茶 at
  // once, even if it never gets an answer.
  await screen.rerender(
    page(
      "visible",
      vi.fn<() => Promise<string>>(() => new Promise(() => {})),
    ),
  );
  await expect.element(screen.getByText("loading: undefined")).toBeVisible();
});
