import { expect, test } from "@playwright/test";
import { signInAsAdministrator } from "./support/administrator.ts";
import { openApp, press } from "./support/visitor.ts";

test("an administrator gives a word its picture, and everybody sees it", async ({ page, browser }) => {
  test.slow();
  await signInAsAdministrator(page);
  await page.goto("/words-of/8031");
  await press(page, "hello");
  await page.getByLabel("Search icons").fill("waving hand");
  await press(page, "waving hand");
  await press(page, "Save");
  await expect(page.getByText("Match successfully saved!")).toBeVisible();

  const learner = await (await browser.newContext()).newPage();
  await openApp(learner, "/word/你好");
  await expect(learner.getByRole("img", { name: "hello", exact: true })).toBeVisible();
  await learner.goto("/words-of/8031");
  await expect(learner.getByText("Access Denied")).toBeVisible();

  await press(page, "Remove the icon of 你好");
  await expect(page.getByRole("button", { name: "Remove the icon of 你好" })).toHaveCount(0);
  await learner.goto("/word/你好");
  await expect(learner.getByText("Word components")).toBeVisible();
  await expect(learner.getByRole("img", { name: "hello", exact: true })).toHaveCount(0);
});
