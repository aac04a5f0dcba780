import { expect, test } from "@playwright/test";
import axe from "axe-core";
import { buttonsOutside, LARGE_TEXT } from "./support/reach.ts";
import { openApp, press, silence } from "./support/visitor.ts";

/** Where learners spend their time, one of each kind of screen. */
const SCREENS = [
  "/lessons/path",
  "/lessons/list",
  "/dictionary",
  "/word/你好",
  "/practice/review",
  "/training?words=茶,水,人,大&skills=reading",
  "/user/statistics",
  "/user/settings",
];

// Lets the checker into the page.
test.use({ bypassCSP: true });

for (const screen of SCREENS) {
  test(`${screen} can be read aloud and used without a mouse`, async ({ page }) => {
    await silence(page);
    await openApp(page, screen, { known: ["茶"], settings: { hsk: 1 } });
    await expect(page.getByRole("heading", { level: 1 })).toHaveCount(1);
    await expect(page.locator(".late:visible, .splash")).toHaveCount(0);
    await page.addScriptTag({ content: axe.source });
    const { violations } = await page.evaluate(() =>
      axe.run({
        runOnly: ["wcag2a", "wcag2aa", "wcag21a", "wcag21aa"],
        // The pinyin beside a character is no part of what its button is called.
        rules: { "label-content-name-mismatch": { enabled: false } },
      }),
    );
    expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]?.html}`)).toEqual([]);
  });
}

test("the keyboard begins at the title of a lesson, and comes back to its card", async ({ page }) => {
  await silence(page);
  await openApp(page, "/lessons/list", { settings: { hsk: 1 } });
  const lesson = page.getByRole("article").first().getByRole("button").first();
  await lesson.press("Enter");
  await expect(page.locator("[aria-level='1']")).toBeFocused();
  await page.goBack();
  await expect(lesson).toBeFocused();
});

test("with text at twice its size every button is in reach", async ({ page }) => {
  await silence(page);
  await page.setViewportSize(LARGE_TEXT);
  await page.goto("/start");
  await press(page, "Get started");
  await expect(page.getByRole("heading", { name: "Welcome!" })).toBeVisible();
  expect(await buttonsOutside(page), "first questions").toEqual([]);
  await openApp(page, "/user/settings", { settings: { hsk: 1 }, known: ["茶"] });
  for (const screen of ["/user/settings", "/user/statistics", "/write", "/lessons/list"]) {
    await page.goto(screen);
    await expect(page.getByRole("main").getByRole("button").first()).toBeVisible();
    expect(await buttonsOutside(page), screen).toEqual([]);
  }
  await page.getByRole("article").first().getByRole("button").first().press("Enter");
  await expect(page.getByRole("toolbar")).toBeVisible();
  expect(await buttonsOutside(page)).toEqual([]);
  await page.goto("/word/茶");
  await press(page, "Write it");
  await expect(page.getByRole("img", { name: "Paper to write on" })).toBeVisible();
  expect(await buttonsOutside(page)).toEqual([]);
});
