import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { userEvent } from "vitest/browser";
import { Select } from "../fields/Select.tsx";
import { Look } from "../look/Look.tsx";
import { showAppDialog } from "./appDialogs.ts";
import { Sheet } from "./Sheet.tsx";
import { nothingElseUntil, openUnasked, type Unasked } from "./unasked.ts";

const leave: (() => void)[] = [];
afterEach(() => leave.splice(0).forEach((end) => end()));

/** Asks to open this by itself; `opened` tells what did, in that order. */
function aLine() {
  const opened: string[] = [];
  const add = (kind: Unasked["kind"], more: Partial<Unasked> = {}) => {
    const one = openUnasked({ kind, open: () => void opened.push(kind), ...more });
    leave.push(one);
    return one;
  };
  return { opened, add };
}

const aWhile = () => new Promise((resolve) => setTimeout(resolve, 1_500));

test("nothing opens over what is open or while somebody types; afterwards one thing after the other", async () => {
  const choices = [
    { value: "a", label: "A" },
    { value: "b", label: "B" },
  ];
  const page = (open: boolean) => (
    <Look level={1} theme="light">
      <input aria-label="Name" />
      <Select label="Letter" value="a" choices={choices} onChange={() => {}} />
      <Sheet open={open} onClose={() => {}} title="Word">
        <p>你好</p>
      </Sheet>
    </Look>
  );
  const screen = await render(page(false));
  await userEvent.click(screen.getByLabelText("Name"));
  await screen.rerender(page(true));
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  const { opened, add } = aLine();
  let close = () => {};
  add("guide");
  add("news", { open: () => (opened.push("news"), new Promise<void>((closed) => (close = closed))) });
  const gone = add("update");
  add("notices", { fits: () => false });
  await aWhile();
  expect(opened).toEqual([]);

  await screen.rerender(page(false));
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  // The field has the focus again.
  await aWhile();
  expect(opened).toEqual([]);

  await userEvent.click(screen.getByRole("combobox"));
  await expect.element(screen.getByRole("option", { name: "B" })).toBeVisible();
  await aWhile();
  expect(opened).toEqual([]);
  gone();
  await userEvent.keyboard("{Escape}");
  await vi.waitFor(() => expect(opened).toEqual(["news"]), 3_000);
  await aWhile();
  expect(opened).toEqual(["news"]);
  close();
  await vi.waitFor(() => expect(opened).toEqual(["news", "guide"]), 3_000);
});

test("what was tapped and is still on its way keeps the others waiting", async () => {
  await render(
    <Look level={1} theme="light">
      你好
    </Look>,
  );
  const { opened, add } = aLine();
  let comes = () => {};
  void nothingElseUntil(new Promise<void>((come) => (comes = come)));
  add("news");
  await aWhile();
  expect(opened).toEqual([]);
  comes();
  await vi.waitFor(() => expect(opened).toEqual(["news"]), 3_000);
});

test("what explains a sheet opens over it, and a dialog that was asked for keeps the others waiting", async () => {
  const screen = await render(
    <Look level={1} theme="light">
      <Sheet open onClose={() => {}} title="Answer">
        <p>你好</p>
      </Sheet>
    </Look>,
  );
  const { opened, add } = aLine();
  const explained = () => screen.getByText("你好").element();
  const closing = showAppDialog({ title: "Delete?", primaryLabel: "Yes" });
  add("guide", { passes: (open) => open.contains(explained()) });
  await screen.getByRole("button", { name: "Yes" }).click();
  expect(opened).toEqual([]);
  await closing;
  await vi.waitFor(() => expect(opened).toEqual(["guide"]), 3_000);
});
