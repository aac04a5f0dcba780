import { expect, test } from "@playwright/test";
import { openApp, tabOf } from "./support/visitor.ts";

test("the app opens in a tunnel with everything in it, and a second tab leaves with the first", async ({
  context,
  page,
  baseURL,
}) => {
  await openApp(page, "/", { settings: { hsk: 2 } });
  await expect(tabOf(page, "Lessons")).toBeVisible();
  // The service worker and the phone's copy need a moment.
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.waitForTimeout(1000);
  // Safari finds the fonts of the first visit nowhere else.
  await expect
    .poll(() => page.evaluate(async () => (await (await caches.open("fonts")).keys()).length))
    .toBeGreaterThan(0);
  await context.setOffline(true);
  await page.reload();
  await expect(tabOf(page, "Lessons")).toBeVisible();
  await expect(page.getByText("HSK 2").first()).toBeVisible();

  await context.setOffline(false);
  const second = await context.newPage();
  await second.goto("/");
  await expect(tabOf(second, "Lessons")).toBeVisible();
  await context.request.post(`${baseURL}/api/account/signOut`, { data: {} });
  await page.reload();
  await expect(page.getByRole("heading", { name: "You are no longer signed in" })).toBeVisible();
  await expect(second.getByRole("button", { name: "Get started" })).toBeVisible();
});
