import { Activity, useState } from "react";
import { createPortal } from "react-dom";
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { userEvent } from "vitest/browser";
import { useArrowKeys } from "./focus.ts";
import { Screen } from "./Screen.tsx";

function Words() {
  const [left, setLeft] = useState(["我", "爱", "你"]);
  const keys = useArrowKeys<HTMLDivElement>();
  return (
    <>
      <div {...keys}>
        {left.map((word) => (
          <button key={word} type="button" onClick={() => setLeft(left.filter((other) => other !== word))}>
            {word}
          </button>
        ))}
      </div>
      <div className="dock">
        <button type="button" className="btn">
          Check
        </button>
      </div>
    </>
  );
}

test("one Tab leads past a group, arrows through it, and the focus stays when a word is taken", async () => {
  await render(<Words />);
  const focused = () => document.activeElement?.textContent;
  const keys = async (pressed: string) => {
    await userEvent.keyboard(pressed);
    return focused();
  };
  expect(await keys("{Tab}")).toBe("我");
  expect(await keys("{Tab}")).toBe("Check");
  expect(await keys("{Shift>}{Tab}{/Shift}")).toBe("我");
  expect(await keys("{ArrowRight}")).toBe("爱");
  expect(await keys("{Enter}")).toBe("你");
  expect(await keys("{Enter}")).toBe("我");
  expect(await keys("{Enter}")).toBe("Check");
});

test("a sheet that closes after its page was left may still take the focus", async () => {
  const faults: unknown[] = [];
  const listen = (event: ErrorEvent) => {
    event.preventDefault();
    faults.push(event.message);
  };
  addEventListener("error", listen);
  await render(
    <Activity mode="hidden">
      <Screen>{createPortal(<button type="button">Close</button>, document.body)}</Screen>
    </Activity>,
  );
  await expect.poll(() => document.body.textContent).toContain("Close");
  const close = [...document.querySelectorAll("button")].find(({ textContent }) => textContent === "Close")!;
  close.dispatchEvent(new FocusEvent("focusin", { bubbles: true }));
  removeEventListener("error", listen);
  expect(faults).toEqual([]);
});
