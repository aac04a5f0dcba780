import { expect, test, type Locator, type Page } from "@playwright/test";
import { tapTwice } from "./support/fingers.ts";
import { anotherPhone, openApp } from "./support/visitor.ts";

const ANSWERS = /^(mountain|mouth|hǎo|kǒu)$/;

/** Does what each page asks for, until the course closes. Tells how many pages there were. */
async function walk(page: Page, press: (button: Locator) => Promise<void>) {
  const progress = page.getByRole("progressbar");
  const answer = page.getByRole("button", { name: ANSWERS });
  const goOn = page.getByRole("button", { name: /^(Continue|Try to|Practice with|Start my|Complete)/ });
  const check = page.getByRole("button", { name: "Check" });
  for (let pages = 1; ; pages++) {
    // What there is to do comes one after the other, and this button last.
    await expect(goOn.or(check)).toBeVisible();
    if ((await answer.count()) > 0) {
      await press(answer);
      await press(check);
    } else {
      for (const sound of await page.getByRole("button", { name: /^Listen to/ }).all()) await press(sound);
    }
    const share = (await progress.getAttribute("aria-valuenow")) ?? "";
    await press(goOn);
    if (share === "100") return pages;
    await expect(progress).not.toHaveAttribute("aria-valuenow", share);
  }
}

async function expectGold(page: Page, name: RegExp) {
  const phone = await anotherPhone(page);
  await phone.goto("/lessons/path");
  await expect(phone.getByRole("button", { name }).getByRole("img", { name: "Complete" })).toBeVisible();
}

test("hasty fingers get through the first course without a connection", async ({ page, context }) => {
  await openApp(page, "/lessons/path");
  await page.getByRole("button", { name: /Basics|基础/ }).click();
  await expect(page.getByRole("heading", { name: "Chinese basics" })).toBeVisible();
  await context.setOffline(true);
  expect(await walk(page, tapTwice)).toBe(8);
  await expect(page).toHaveURL("/lessons/path");
  await context.setOffline(false);
  await expectGold(page, /Basics|基础/);
});

test("the second course can be done by keyboard, and is read from each heading on", async ({ page }) => {
  await openApp(page, "/course/_1");
  const headings = new Set<string>();
  const pages = await walk(page, async (button) => {
    const heading = page.locator("h1:focus");
    if ((await heading.count()) > 0) headings.add(await heading.innerText());
    await expect(button).toBeEnabled();
    while (!(await button.evaluate((element) => element === document.activeElement))) {
      await page.keyboard.press("Tab");
    }
    await page.keyboard.press("Enter");
  });
  expect(pages).toBe(15);
  expect(headings.size).toBe(15);
  await expectGold(page, /Pinyin|拼音/);
});
