import { expect, test, type Page } from "@playwright/test";
import { aGuestAtHome } from "./support/people.ts";

/** Answers every exercise about tea, whatever its kind, until the session is over. */
async function practiseTea(page: Page) {
  const check = page.getByRole("button", { name: "Check", exact: true });
  const goOn = page.getByRole("button", { name: "Continue" });
  const done = page.getByRole("heading", { name: "Congratulations!" });
  while (!(await done.isVisible())) {
    const tea = page.locator("button.tile:visible").filter({ hasText: /^(茶|chá|tea)$/ });
    if (await goOn.isVisible()) await goOn.click({ timeout: 1000 }).catch(() => {});
    else if (await check.isEnabled().catch(() => false)) await check.click({ timeout: 1000 }).catch(() => {});
    else if ((await tea.count()) === 1) await tea.click({ timeout: 1000 }).catch(() => {});
    await page.waitForTimeout(50);
  }
}

test("a training without a connection is complete on another phone", async ({
  page,
  context,
  browser,
  baseURL,
}) => {
  await context.route("**/api/sound/**", (route) => route.fulfill({ status: 404 }));
  await aGuestAtHome(page, baseURL!);
  await page.goto("/training?words=茶&skills=reading");
  await expect(page.getByText("Choose the word")).toBeVisible();
  await context.setOffline(true);
  await practiseTea(page);
  await expect(page.getByText("1 of 10 words today")).toBeVisible();
  await expect(page.getByText("Level up")).toBeVisible();

  await page.getByRole("button", { name: "Return" }).click();
  await context.setOffline(false);
  const other = await browser.newContext({
    baseURL: baseURL!,
    storageState: { cookies: await context.cookies(), origins: [] },
  });
  const phone = await other.newPage();
  await phone.goto("/lessons/list");
  await phone.getByRole("button", { name: /^Streak/ }).click();
  await expect(phone.getByText("1 / 10")).toBeVisible();
  await phone.goto("/practice/words");
  await phone.getByRole("button", { name: "Show words that are not saved too" }).click();
  await expect(phone.getByRole("button", { name: /茶.*HSK 1/ })).toBeVisible();
  await other.close();
});
