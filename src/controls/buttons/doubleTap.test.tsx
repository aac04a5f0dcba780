import { beforeAll, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import { pause } from "../../rules/time.ts";
import { Button, Look, RoundButton, Select } from "../index.ts";
import { DOUBLE_TAP, takeDoubleTapsAsOne } from "./doubleTap.ts";

beforeAll(() => takeDoubleTapsAsOne(window));

test("a double tap is one tap; keys, labels, later taps and what is quick on purpose count each time", async () => {
  const [tapped, quickly] = [vi.fn<() => void>(), vi.fn<() => void>()];
  await render(
    <Look level={1} theme="light">
      <Button onClick={tapped}>Go on</Button>
      <Button onClick={() => (page.getByRole("checkbox").element() as HTMLElement).focus()}>Save</Button>
      <RoundButton icon="shuffle" label="Another" quick onClick={quickly} />
      <label>
        <input type="checkbox" /> I have read it
      </label>
      <Select label="Level" choices={[{ value: 1, label: "HSK 1" }]} value={1} onChange={() => {}} />
    </Look>,
  );
  const button = page.getByRole("button", { name: "Go on" });
  await button.dblClick();
  expect(tapped).toHaveBeenCalledTimes(1);
  await userEvent.keyboard("{Enter}{Enter}");
  expect(tapped).toHaveBeenCalledTimes(3);
  await pause(DOUBLE_TAP);
  await button.click();
  expect(tapped).toHaveBeenCalledTimes(4);

  await page.getByRole("button", { name: "Another" }).dblClick();
  expect(quickly).toHaveBeenCalledTimes(2);
  await page.getByRole("button", { name: "Save" }).dblClick();
  await expect.element(page.getByRole("checkbox")).toHaveFocus();
  await page.getByText("I have read it").dblClick();
  await expect.element(page.getByRole("checkbox")).toBeChecked();
  await page.getByRole("combobox").dblClick();
  await pause(DOUBLE_TAP);
  await expect.element(page.getByRole("option")).toBeVisible();
});
