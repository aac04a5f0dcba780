import { expect, test } from "@playwright/test";
import { openApp } from "./support/visitor.ts";

test("a word is found while typing, explained character by character, and found again later", async ({
  page,
}) => {
  await openApp(page, "/dictionary/search");
  const field = page.getByRole("searchbox");
  for (const [typed, found] of [
    ["water", "水"],
    ["yínháng", "银行"],
    ["朋友", "朋友"],
  ] as const) {
    await field.fill(typed);
    await expect(page.getByRole("listitem").first()).toContainText(found);
  }
  await field.fill("qqqqq");
  await expect(page.getByRole("heading", { name: "Sorry we couldn't find" })).toBeVisible();

  await field.fill("yinhang");
  await page.getByRole("button", { name: /^银行/ }).first().click();
  await expect(page.getByRole("listitem").filter({ hasText: /bank$/ })).toBeVisible();
  await page.getByRole("button", { name: "About 行" }).click();
  await expect(page.getByRole("button", { name: "Play the stroke order" })).toBeVisible();
  await expect(page.getByRole("region", { name: "About 行" })).toContainText("row; line");

  await page.getByRole("button", { name: "Close" }).click();
  await field.fill("");
  await expect(page.getByRole("heading", { name: "Recent searches" })).toBeVisible();
  await expect(page.getByRole("listitem")).toHaveCount(1);
});

test("a keyboard that moves the page up hides nothing of what was found", async ({ page }) => {
  await openApp(page, "/dictionary/search");
  await page.getByRole("searchbox").fill("yinhang");
  await page.evaluate(() => {
    Object.defineProperty(visualViewport, "offsetTop", { value: 250 });
    visualViewport!.dispatchEvent(new Event("scroll"));
  });
  const top = async () => (await page.getByRole("listitem").first().boundingBox())!.y;
  expect(await top()).toBeGreaterThan(250);
  await page.getByRole("searchbox").blur();
  expect(await top()).toBeLessThan(250);
});

test("what has no entry shows the words in it, and can't be saved", async ({ page }) => {
  await openApp(page, "/word/动车组");
  await expect(page.getByRole("button", { name: /^动车/ })).toBeVisible();
  await expect(page.getByRole("button", { name: /save/i })).toHaveCount(0);
  await page.getByRole("button", { name: /^动车/ }).click();
  await expect(page.getByRole("button", { name: /save/i })).toBeVisible();
});

test("words open in a tunnel", async ({ page, context }) => {
  await openApp(page, "/dictionary/search");
  await page.getByRole("searchbox").fill("电影");
  await expect(page.getByRole("listitem").first()).toContainText("film; movie");
  // The server told that; the phone's own dictionary follows a moment later.
  await expect
    .poll(() => page.evaluate(async () => (await (await caches.open("dictionary")).keys()).length), {
      timeout: 90_000,
    })
    .toBe(1);
  await context.setOffline(true);
  await page.getByRole("searchbox").fill("学生");
  await page.getByRole("button", { name: /^学生/ }).first().click();
  await expect(page.getByRole("button", { name: "About 生" })).toBeVisible();
  await expect(page.getByRole("listitem").first()).toContainText("student; pupil");
});
