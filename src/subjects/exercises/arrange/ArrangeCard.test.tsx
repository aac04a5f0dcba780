import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ChineseWritingContext } from "../../../controls/index.ts";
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

test("words are dragged to their place in the answer, and out of it", async () => {
  const line = { tSimplified: ["我", "喝", "茶"], tPinyin: ["wǒ", "hē", "chá"] };
  function Exercise() {
    const [arranging, setArranging] = useState(() => beginArranging(line, Math.random));
    return <ArrangeCard arranging={arranging} onChange={setArranging} />;
  }
  const screen = await render(<Exercise />);
  const answer = screen.getByRole("group", { name: "Your answer" });
  const word = (name: string) => screen.getByRole("button", { name });
  await word("茶").click();
  await userEvent.dragAndDrop(word("我"), word("茶"), { targetPosition: { x: 5, y: 20 } });
  await expect.element(answer).toHaveTextContent(/^我茶$/);
  await userEvent.dragAndDrop(word("我"), word("喝"));
  await expect.element(answer).toHaveTextContent(/^茶$/);
});
