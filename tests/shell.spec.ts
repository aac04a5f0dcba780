import { expect, test } from "@playwright/test";
import { openApp } from "./support/visitor.ts";

test("the app opens without a connection, at the page where it was left", async ({ page, context }) => {
  await openApp(page);
  await page.getByRole("button", { name: "Dictionary" }).click();
  await page.evaluate(async () => {
    await navigator.serviceWorker.ready;
  });
  await context.setOffline(true);
  await page.reload();
  await expect(page.getByRole("button", { name: "Dictionary" })).toHaveAttribute("aria-current", "page");
  await page.goto("/practice/review");
  await expect(page.getByRole("button", { name: "Practice" })).toHaveAttribute("aria-current", "page");
});

test("back leads through tabs and pages as they were seen", async ({ page }) => {
  await openApp(page, "/lessons/list");
  await page.getByRole("button", { name: "User", exact: true }).click();
  await page.getByRole("button", { name: "Settings" }).click();
  await page.getByRole("button", { name: "Feedback" }).click();
  await expect(page).toHaveURL(/feedback/);
  await page.goBack();
  await expect(page).toHaveURL(/user\/settings/);
  await page.goBack();
  await expect(page).toHaveURL(/lessons\/list/);
});
