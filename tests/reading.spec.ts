import { expect, test, type Locator, type Page } from "@playwright/test";
import { openApp } from "./support/visitor.ts";

/** A lesson that tells a story instead of a conversation. */
const ARTICLE = { id: "8046", lastLine: /Snow looks lovely, and it tastes lovely too/ };

/** While an answer is being judged, the button is busy. */
const mainButton = (page: Page) =>
  page.locator(".btn:enabled:not(.busy, [aria-disabled])").filter({ hasText: /^(Continue|Check)$/ });

/** Reads on until the end, or until `until` shows: answers what is asked, closes what is shown. */
async function readOn(page: Page, until = page.getByRole("button", { name: "Completed" })) {
  const cards = page.getByRole("dialog", { name: "Words of this line" });
  const question = page.locator("fieldset:enabled");
  const words = page.getByRole("group", { name: "Words", exact: true }).getByRole("button");
  // What moves away under the finger is tapped again in the next round.
  const tap = async (button: Locator) => button.click({ timeout: 1000 }).catch(() => {});
  while (!(await until.isVisible())) {
    if (await cards.isVisible()) await page.keyboard.press("Escape");
    else if ((await words.count()) > 0)
      await words.evaluateAll((all) => all.forEach((word) => (word as HTMLElement).click()));
    else if ((await mainButton(page).count()) > 0) await tap(mainButton(page));
    else if ((await question.count()) > 0) await tap(question.getByRole("button").first());
    await page.waitForTimeout(30);
  }
}

/** Nothing can be heard from now on: reading goes on all the same, and faster. */
const silence = (page: Page) =>
  page.context().route("**/api/sound/**", (route) => route.fulfill({ status: 404 }));

test("a whole dialogue: with sound, after a reload, and without a connection", async ({ page, context }) => {
  await openApp(page, "/lessons/list");
  await page.getByRole("button", { name: /Hello, Teacher!/ }).click();
  await readOn(page, page.getByText("Hello! What's your name?"));
  await silence(page);
  await readOn(page, page.getByText("My name is David."));

  await page.reload();
  await expect(page.getByText("My name is Xiaoyu.")).toBeVisible();
  await expect(page.getByText("Sorry, Teacher is sleeping.")).toBeHidden();

  await context.setOffline(true);
  await readOn(page);
  await expect(page.getByText("Sorry, Teacher is sleeping.")).toBeVisible();
  await expect(page.getByRole("button", { name: "Practise words" })).toBeVisible();
});

test("a whole article: line by line, and as a whole in reading mode", async ({ page }) => {
  await silence(page);
  await openApp(page, `/read/${ARTICLE.id}`);
  await readOn(page);
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();

  await page.getByRole("button", { name: "Reading mode" }).click();
  await page.getByRole("button", { name: "Yes" }).click();
  await expect(page.getByRole("button", { name: "Completed" })).toBeHidden();
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();
  await page.reload();
  await expect(page.getByText(ARTICLE.lastLine)).toBeVisible();
});
