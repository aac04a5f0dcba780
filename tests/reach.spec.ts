import { expect, test } from "@playwright/test";
import axe from "axe-core";
import { addDays, dayOf } from "../src/rules/calendar.ts";
import { buttonsOutside, coveredChoices, LARGE_TEXT, spoiledTexts } from "./support/reach.ts";
import { someWords, studiedOn } from "./support/studyDays.ts";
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
    await expect(page.getByRole("main").getByRole("heading", { level: 1 })).toHaveCount(1);
    await expect(page.locator(".late:visible, .splash")).toHaveCount(0);
    await page.addScriptTag({ content: axe.source });
    const { violations } = await page.evaluate(() =>
      axe.run({
        runOnly: ["wcag2a", "wcag2aa", "wcag21a", "wcag21aa"],
        // The pinyin beside a character is no part of what its button is called.
        rules: {
          "label-content-name-mismatch": { enabled: false },
          "landmark-no-duplicate-main": { enabled: true },
        },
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

test("on narrow phones and enlarged pages no mist lies over where one types or goes on", async ({ page }) => {
  await silence(page);
  await openApp(page, "/dictionary", { known: ["茶"] });
  const controls = [
    ["/dictionary", page.getByRole("searchbox")],
    ["/practice/review", page.getByRole("button", { name: "Start training session" })],
    ["/people/friends", page.getByRole("searchbox")],
  ] as const;
  for (const viewport of [LARGE_TEXT, { width: 280, height: 653 }]) {
    await page.setViewportSize(viewport);
    for (const [address, control] of controls) {
      await page.goto(address);
      await control.click({ trial: true });
      const isClear = async () => {
        const seen = await control.screenshot();
        return seen.equals(
          await control.screenshot({ style: ".dock::before, .dock::after { display: none }" }),
        );
      };
      // Between two pictures something else may still come in.
      await expect.poll(isClear, `${address}, ${viewport.width} px`).toBe(true);
    }
  }
});

/** All pages that one person can open by their address. */
const READ = [
  ...SCREENS,
  "/lessons/favourites",
  "/read/8031",
  "/word/茶叶",
  "/words",
  "/articles/own",
  "/write",
  "/practice/words",
  "/training?words=茶,水,人,大&skills=writing",
  "/training?words=茶,水,人,大&skills=listening",
  "/user/profile",
  "/user/awards",
  "/people/friends",
  "/family",
  "/support",
  "/feedback",
  "/delete-account",
];

for (const [way, typeSize, viewport] of [
  ["type is set twice as large", 32, { width: 320, height: 568 }],
  ["type is a step larger on a small phone", 21, { width: 320, height: 568 }],
  ["the page is enlarged to twice its size", 16, LARGE_TEXT],
  ["the phone is as most are", 16, { width: 360, height: 740 }],
] as const) {
  test(`where ${way}, all texts can be read, and no button lies outside or under another`, async ({
    playwright,
    launchOptions,
    baseURL,
  }) => {
    test.slow();
    const args = [`--blink-settings=defaultFontSize=${typeSize}`];
    const browser = await playwright.chromium.launch({ ...launchOptions, args });
    const page = await browser.newPage({
      baseURL,
      viewport,
      isMobile: true,
      reducedMotion: "reduce",
      permissions: ["notifications"],
    });
    await silence(page);
    const today = dayOf(Date.now());
    const days = Object.fromEntries([0, 1, 2, 3].map((ago) => [addDays(today, -ago), someWords(12 + ago)]));
    const texts = { 8031: { completion: 1, read: true, completed_date: Date.now(), words: ["茶"] } };
    // With a new word its sheet would come up over the lesson.
    const known = ["茶", "水", "人", "大", "朋友", "火车站", "你好"];
    const documents = {
      ...studiedOn(days),
      // The guide through the path would lie over it.
      "private/data_background": { played_showcase: { g764: true } },
    };
    const uid = await openApp(page, "/", { name: "Alexandra Papadopoulou", known, texts, documents });
    for (const address of [...READ, `/person/${uid}/followers`]) {
      await page.goto(address);
      await expect(page.getByRole("main")).toBeVisible();
      await expect(page.locator(".late:visible, .splash, .bone:visible")).toHaveCount(0);
      await expect(page.getByText("Here come your words")).toHaveCount(0);
      await page.evaluate(() => document.fonts.ready.then(() => undefined));
      expect.soft(await buttonsOutside(page), address).toEqual([]);
      expect.soft(await coveredChoices(page), address).toEqual([]);
      expect.soft(await spoiledTexts(page), address).toEqual([]);
    }
    await browser.close();
  });
}
