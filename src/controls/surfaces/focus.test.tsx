import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { useArrowKeys } from "./focus.ts";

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
