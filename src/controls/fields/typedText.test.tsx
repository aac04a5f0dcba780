import { useState } from "react";
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { page } from "vitest/browser";
import { Field } from "../index.ts";

function Typed({ lines, type }: { lines?: number; type?: "password" }) {
  const [text, setText] = useState("我吃。");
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
