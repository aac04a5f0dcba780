import { useState } from "react";
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { Field, Look } from "../index.ts";

interface TypedProps {
  lines?: number;
  type?: "password" | "time";
  begin?: string;
}

function Typed({ lines, type, begin = "我吃。" }: TypedProps) {
  const [text, setText] = useState(begin);
  return <Field label="Text" lines={lines} type={type} value={text} onChange={setText} />;
}

test.each([
  [1, "我吃面包\n喝 茶。"],
  [undefined, "我吃面包 喝 茶。"],
])(
  "signs that nobody sees stay out of a field, and the caret stays behind what was pasted",
  async (lines, text) => {
    await render(<Typed lines={lines} />);
    const field = page.getByRole("textbox").element() as HTMLInputElement;
    field.focus();
    field.setSelectionRange(2, 2);
    document.execCommand("insertText", false, "\uFEFF面\u200B\xAD包\v喝\xA0茶");
    await expect.element(field).toHaveValue(text);
    expect(field.selectionStart).toBe(text.length - 1);
  },
);

test("a password is what was typed, also while it is shown", async () => {
  await render(<Typed type="password" />);
  await page.getByRole("button", { name: "Show password" }).click();
  const field = page.getByLabelText("Text").element() as HTMLInputElement;
  field.select();
  document.execCommand("insertText", false, "my\xA0dog");
  await expect.element(field).toHaveValue("my\xA0dog");
});

test("a click at the hour changes the hour, also where it is narrow: 11", async () => {
  await render(
    <Look level={1} theme="light">
      <Typed type="time" begin="11:50" />
    </Look>,
  );
  await document.fonts.load("16px 'Onest Variable'");
  await page.getByLabelText("Text").click({ position: { x: 18, y: 20 } });
  await userEvent.keyboard("0122");
  await expect.element(page.getByLabelText("Text")).toHaveValue("01:22");
});
