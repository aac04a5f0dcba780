import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent, type Locator } from "vitest/browser";
import { fillBackSteps } from "../../journeys/backStep.ts";
import {
  Button,
  EditSheet,
  InputBar,
  Look,
  MenuButton,
  Select,
  Sheet,
  showAppDialog,
  showConfirmDialog,
  showFault,
  showNotice,
} from "../index.ts";

/** The phone's back, without a browser history: the newest step closes. */
const steps = new Map<string, () => void>();
fillBackSteps({ add: (id, close) => steps.set(id, close), remove: (id) => steps.delete(id) });
const goBack = async () => {
  const newest = [...steps].at(-1);
  if (!newest) throw new Error("No step to go back");
  steps.delete(newest[0]);
  newest[1]();
};
afterEach(() => steps.clear());

const app = (children: React.ReactNode) =>
  render(
    <Look level={1} theme="light">
      {children}
    </Look>,
  );
const button = (name: string) => page.getByRole("button", { name, exact: true });
const dialog = (name: string) => page.getByRole("dialog", { name });

function WordSheet({ stops }: { stops?: readonly number[] }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button onClick={() => setOpen(true)}>Open</Button>
      <Sheet open={open} onClose={() => setOpen(false)} title="Word" stops={stops}>
        <p style={{ height: 300 }}>你好</p>
      </Sheet>
    </>
  );
}

/** By its handle, with a real mouse. */
const dragDown = (sheet: Locator) =>
  userEvent.dragAndDrop(sheet, sheet, {
    sourcePosition: { x: 150, y: 12 },
    targetPosition: { x: 150, y: 330 },
    steps: 12,
  });

test("a notice leaves the latest answer of a chat in view, and goes with its button", async () => {
  const bar = { kind: "message", value: "", onChange: () => {}, idleHint: "Say", activeHint: "Say" } as const;
  await app(<InputBar {...bar} inFlow />);
  const opened = vi.fn<() => void>();
  showNotice("Ann. Hello", { label: "Show", onClick: opened });
  await expect.element(button("Show")).toBeVisible();
  expect(button("Show").element().getBoundingClientRect().bottom).toBeLessThan(window.innerHeight / 2);
  await button("Show").click();
  await expect.element(button("Show")).not.toBeInTheDocument();
  expect(opened).toHaveBeenCalledOnce();
});

test("a notice never lies on what was just tapped", async () => {
  const tell = () => showNotice("This can't be heard right now.");
  await app(
    <div style={{ position: "fixed", bottom: 100 }}>
      <Button onClick={tell}>Listen</Button>
    </div>,
  );
  await button("Listen").click();
  const top = () => document.querySelector(".notice")?.getBoundingClientRect().top;
  await expect.poll(top).toBeLessThan(window.innerHeight / 2);
});

test('a long link leaves room for "Send"; Enter sends, and with Shift it makes a line', async () => {
  const sent = vi.fn<(text: string) => void>();
  function Chat() {
    const [text, setText] = useState("");
    return (
      <InputBar
        kind="message"
        inFlow
        idleHint="Say"
        activeHint="Say"
        value={text}
        onChange={setText}
        onSubmit={() => sent(text)}
      />
    );
  }
  await app(<Chat />);
  const link = `https://example.org/${"a".repeat(80)}`;
  await page.getByRole("textbox").fill(link);
  expect(button("Send").element().getBoundingClientRect().right).toBeLessThanOrEqual(window.innerWidth);
  await userEvent.keyboard("{Shift>}{Enter}{/Shift}b{Enter}");
  expect(sent.mock.calls).toEqual([[`${link}\nb`]]);
});

test("back closes an open list", async () => {
  await app(
    <>
      <Select label="Level" choices={[{ value: 1, label: "HSK 1" }]} value={1} onChange={() => {}} />
      <MenuButton label="More" actions={[{ label: "Delete", onClick: () => {} }]} />
    </>,
  );
  const lists = [
    [page.getByRole("combobox"), page.getByRole("option")],
    [button("More"), page.getByRole("menuitem")],
  ] as const;
  for (const [opener, entry] of lists) {
    await opener.click();
    await expect.element(entry).toBeVisible();
    await goBack();
    await expect.element(entry).not.toBeInTheDocument();
  }
});

test("a list whose choices change chooses nothing by itself", async () => {
  const chosen = vi.fn<(value: string) => void>();
  const status = (value: string, ...names: string[]) => (
    <Look level={1} theme="light">
      <Select
        label="Status"
        choices={names.map((name) => ({ value: name, label: name }))}
        value={value}
        onChange={chosen}
      />
    </Look>
  );
  const option = (name: string) => page.getByRole("option", { name });
  const { rerender } = await render(status("fixed", "open", "fixed"));
  await page.getByRole("combobox").click();
  await expect.element(option("open")).toBeVisible();
  await rerender(status("considered", "considered", "completed"));
  await expect.element(option("completed")).toBeVisible();
  await rerender(status("considered", "open", "fixed", "closed"));
  await expect.element(option("closed")).toBeVisible();
  expect(chosen).not.toHaveBeenCalled();
  await option("closed").click();
  expect(chosen).toHaveBeenCalledExactlyOnceWith("closed");
});

test("a sheet closes by back, by Escape and when dragged down, and gives the focus back", async () => {
  await app(<WordSheet />);
  const ways = [goBack, () => userEvent.keyboard("{Escape}"), () => dragDown(dialog("Word"))];
  for (const close of ways) {
    await button("Open").click();
    await expect.element(dialog("Word")).toBeVisible();
    await close();
    await expect.element(dialog("Word")).not.toBeInTheDocument();
    await expect.element(button("Open")).toHaveFocus();
    expect(steps.size).toBe(0);
  }
});

test("a sheet that is open from the start comes up from below, and slides away with what it showed", async () => {
  const word = (shown: string | undefined) => (
    <Look level={1} theme="light">
      <style>{":root { --slow: 1s !important }"}</style>
      <Sheet open={shown !== undefined} onClose={() => {}} title={shown ?? "Nothing"} stops={[0.5, 1]}>
        {shown && <p>{shown} means hello</p>}
      </Sheet>
    </Look>
  );
  const { rerender } = await render(word("你好"));
  const top = () => dialog("你好").element().getBoundingClientRect().top / window.innerHeight;
  expect(top()).toBeGreaterThan(0.6);
  await expect.poll(top).toBeCloseTo(0.5, 1);
  await rerender(word(undefined));
  const leaving = () => document.querySelector(".sheet[data-ending-style]")?.textContent ?? "";
  await expect.poll(leaving).toContain("你好 means hello");
});

test("a sheet with stops rests where it is let go", async () => {
  await app(<WordSheet stops={[0.5, 1]} />);
  await button("Open").click();
  const sheet = dialog("Word");
  const top = () => sheet.element().getBoundingClientRect().top / window.innerHeight;
  await expect.poll(top).toBeCloseTo(0.5, 1);
  const handle = { x: 150, y: 12 };
  await userEvent.dragAndDrop(sheet, page.elementLocator(document.body), {
    sourcePosition: handle,
    targetPosition: { x: 150, y: 60 },
    steps: 12,
  });
  await expect.poll(top).toBeLessThan(0.1);
  await userEvent.dragAndDrop(sheet, sheet, {
    sourcePosition: handle,
    targetPosition: { x: 150, y: 400 },
    steps: 12,
  });
  await expect.poll(top).toBeCloseTo(0.5, 1);
});

test("a keyboard that lies over the page leaves the foot of a sheet in view", async () => {
  const view = window.visualViewport!;
  const fullHeight = view.height;
  const showHeight = (height: number) => {
    Object.defineProperty(view, "height", { value: height, configurable: true });
    view.dispatchEvent(new Event("resize"));
  };
  await app(
    <Sheet open onClose={() => {}} title="Feedback" foot={<Button>Send</Button>}>
      <textarea aria-label="Text" />
    </Sheet>,
  );
  const foot = () => button("Send").element().getBoundingClientRect().bottom;
  await page.getByLabelText("Text").click();
  showHeight(fullHeight - 250);
  await expect.poll(foot).toBeLessThan(fullHeight - 250);
  showHeight(fullHeight);
  await expect.poll(foot).toBeGreaterThan(fullHeight - 250);
  Reflect.deleteProperty(view, "height");
});

test("a dialog keeps the focus inside and answers who asked", async () => {
  await app(<Button>Behind</Button>);
  const answers = [];
  for (const answer of [() => button("Yes").click(), () => button("No").click(), goBack]) {
    const asked = showConfirmDialog({ title: "Delete article" });
    await expect.element(dialog("Delete article")).toBeVisible();
    for (let tab = 0; tab < 4; tab++) await userEvent.keyboard("{Tab}");
    expect(dialog("Delete article").element().contains(document.activeElement)).toBe(true);
    await answer();
    answers.push(await asked);
    await expect.element(dialog("Delete article")).not.toBeInTheDocument();
  }
  expect(answers).toEqual([true, false, false]);
});

test("who saves from a question goes on at what is wrong", async () => {
  await app(
    <main>
      <Button>Close</Button>
      <input aria-label="Title" aria-invalid />
    </main>,
  );
  await button("Close").click();
  void showAppDialog({ title: "Not saved", primaryLabel: "Save", onPrimary: showFault });
  await button("Save").click();
  await expect.element(dialog("Not saved")).not.toBeInTheDocument();
  // Whoever gives the focus back does it a moment later.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(page.getByLabelText("Title")).toHaveFocus();
});

test("a dialog may stay open after its button, until its action closes it", async () => {
  await app(null);
  const onPrimary = vi.fn<(close: () => void) => void>();
  void showAppDialog({
    title: "Name",
    primaryLabel: "Try",
    onPrimary,
    closeOnPrimary: false,
    secondaryLabel: "No action, no button",
  });
  await button("Try").click();
  await expect.element(dialog("Name")).toBeVisible();
  expect(dialog("Name").getByRole("button").elements()).toHaveLength(1);
  onPrimary.mock.calls[0]![0]();
  await expect.element(dialog("Name")).not.toBeInTheDocument();
});

test("unsaved changes are not lost by a step back", async () => {
  function Editor() {
    const [open, setOpen] = useState(true);
    return (
      <EditSheet
        open={open}
        onClose={() => setOpen(false)}
        title="Edit"
        changed
        progress="waiting"
        onSave={() => {}}
      >
        …
      </EditSheet>
    );
  }
  await app(<Editor />);
  await expect.element(dialog("Edit")).toBeVisible();
  await goBack();
  await button("Cancel").click();
  await expect.element(dialog("Save changes?")).not.toBeInTheDocument();
  await expect.element(dialog("Edit")).toBeVisible();
  await goBack();
  await button("Discard").click();
  await expect.element(dialog("Edit")).not.toBeInTheDocument();
});
