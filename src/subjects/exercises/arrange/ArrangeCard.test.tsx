import { useState } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { type Locator, userEvent } from "vitest/browser";
import { ChineseWritingContext } from "../../../controls/index.ts";
import { pause } from "../../../rules/time.ts";
import { ArrangeCard } from "./ArrangeCard.tsx";
import { beginArranging } from "./arranging.ts";

test("the words are written as in their text, on the tiles and in the explanation", async () => {
  const line = { tSimplified: ["一", "只", "猫"], tPinyin: ["yī", "zhī", "māo"] };
  const forms: Readonly<Record<string, string>> = { "只 zhī": "隻", "猫 māo": "貓" };
  const arranging = { ...beginArranging(line, Math.random), explanation: "只 stands before its word: 只猫." };
  const screen = await render(
    <ChineseWritingContext
      value={{ font: "kaiti", traditionalOf: (word, pinyin) => forms[`${word} ${pinyin}`] }}
    >
      <ArrangeCard arranging={arranging} onChange={() => {}} />
    </ChineseWritingContext>,
  );
  await expect.element(screen.getByRole("button", { name: "隻" })).toBeVisible();
  await expect.element(screen.getByText("隻 stands before its word: 隻貓.")).toBeVisible();
});

test("an order that nobody can judge has no colour: at HSK 5 that of the level looks like a mistake", async () => {
  const line = { tSimplified: ["我", "喝", "茶"], tPinyin: ["wǒ", "hē", "chá"] };
  const arranging = {
    ...beginArranging(line, Math.random),
    placed: [0, 1, 2],
    verdict: "notJudged",
  } as const;
  const screen = await render(
    <div style={{ "--level-pale": "rgb(255, 0, 0)", "--fill": "rgb(9, 9, 9)" }}>
      <ArrangeCard arranging={arranging} onChange={() => {}} />
    </div>,
  );
  await expect
    .element(screen.getByRole("button", { name: "茶" }))
    .toHaveStyle("background-color: rgb(9, 9, 9)");
});

function Exercise() {
  const line = { tSimplified: ["我", "喝", "茶"], tPinyin: ["wǒ", "hē", "chá"] };
  const [arranging, setArranging] = useState(() => beginArranging(line, Math.random));
  return <ArrangeCard arranging={arranging} onChange={setArranging} />;
}

async function anExercise() {
  const screen = await render(<Exercise />);
  const answer = screen.getByRole("group", { name: "Your answer" });
  return { answer, word: (name: string) => screen.getByRole("button", { name }) };
}

test("words are dragged to their place in the answer, and out of it", async () => {
  const { answer, word } = await anExercise();
  await word("茶").click();
  await userEvent.dragAndDrop(word("我"), word("茶"), { targetPosition: { x: 5, y: 20 } });
  await expect.element(answer).toHaveTextContent(/^我茶$/);
  await userEvent.dragAndDrop(word("我"), word("喝"));
  await expect.element(answer).toHaveTextContent(/^茶$/);
});

test("a thumb that touches another word leaves the one that is dragged alone", async () => {
  vi.spyOn(Element.prototype, "setPointerCapture").mockReturnValue();
  vi.spyOn(Element.prototype, "hasPointerCapture").mockReturnValue(true);
  const { answer, word } = await anExercise();
  const touch = async (name: string, type: string, at: Locator) => {
    const { x, y } = at.element().getBoundingClientRect();
    const place = { clientX: x + 20, clientY: y + 20, bubbles: true };
    word(name)
      .element()
      .dispatchEvent(new PointerEvent(`pointer${type}`, place));
    await pause();
  };
  await touch("我", "down", word("我"));
  await touch("我", "move", answer);
  await touch("喝", "down", word("喝"));
  await touch("喝", "up", word("喝"));
  await touch("我", "up", answer);
  await expect.element(answer).toHaveTextContent(/^我$/);
  vi.restoreAllMocks();
});
