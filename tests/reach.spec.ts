import { expect, test } from "@playwright/test";
import axe from "axe-core";
import { openApp, silence } from "./support/visitor.ts";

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

test("the main screens can be read aloud and used without a mouse", async ({ page }) => {
  await silence(page);
  await openApp(page, SCREENS[0], { known: ["茶"], settings: { hsk: 1 } });
  const found: string[] = [];
  for (const screen of SCREENS) {
    await page.goto(screen);
    const heading = page.getByRole("heading", { level: 1 });
    await expect(heading, screen).toHaveCount(1);
    await expect(page.locator(".late:visible, .splash"), screen).toHaveCount(0);
    await page.addScriptTag({ content: axe.source });
    const { violations } = await page.evaluate(() =>
      axe.run({
        runOnly: ["wcag2a", "wcag2aa", "wcag21a", "wcag21aa"],
        // The pinyin beside a character is no part of what its button is called.
        rules: { "label-content-name-mismatch": { enabled: false } },
      }),
    );
    for (const { id, nodes } of violations) found.push(`${screen} ${id}: ${nodes[0]?.html}`);
  }
  expect(found).toEqual([]);
});

test("the keyboard goes on with the next word, and comes back to the lesson it opened", async ({ page }) => {
  await silence(page);
  await openApp(page, "/lessons/list", { settings: { hsk: 1 } });
  const lesson = page.getByRole("article").first().getByRole("button").first();
  await lesson.press("Enter");
  await expect(page.locator("[aria-level='1']")).toBeFocused();
  await page.goBack();
  await expect(lesson).toBeFocused();
});
