import { expect, test, type Page } from "@playwright/test";
import { DOUBLE_TAP } from "../src/controls/buttons/doubleTap.ts";
import { anotherPhone, openApp, press, silence } from "./support/visitor.ts";

type Point = readonly [x: number, y: number];

/** Follows the strokes of a character with the finger. */
async function write(page: Page, medians: readonly (readonly Point[])[]) {
  const paper = (await page.getByRole("img", { name: "Paper to write on" }).boundingBox())!;
  const place = ([x, y]: Point) =>
    [paper.x + ((x + 70) / 1164) * paper.width, paper.y + ((970 - y) / 1164) * paper.height] as const;
  for (const [start, ...others] of medians) {
    await page.mouse.move(...place(start!));
    await page.mouse.down();
    for (const point of others) await page.mouse.move(...place(point), { steps: 4 });
    await page.mouse.up();
  }
}

test("a word written without a connection counts on another phone", async ({ page, context }) => {
  await silence(page);
  await openApp(page, "/training?words=口&skills=writing");
  const answer = await page.request.get(`/api/strokes/${encodeURIComponent("口")}`);
  const { strokes_data } = (await answer.json()) as { strokes_data: string };
  const { medians } = JSON.parse(strokes_data) as { medians: Point[][] };
  const begins = page.getByText("Stroke 1 of 3");
  const done = page.getByRole("heading", { name: "Congratulations!" });
  await expect(page.getByRole("heading", { name: "New word" })).toBeVisible();
  await context.setOffline(true);
  await press(page, "Continue");
  await expect(begins).toBeVisible();
  while (!(await done.isVisible())) {
    await write(page, medians);
    await expect(page.getByText("Correct")).toBeVisible();
    await page.getByRole("button", { name: "Continue" }).click();
    await expect(begins.or(done)).toBeVisible();
  }
  await context.setOffline(false);
  const phone = await anotherPhone(page);
  await phone.goto("/practice/words");
  await expect(phone.getByRole("button", { name: /口.*HSK/ })).toBeVisible();
});

test("a mistake in a sentence of one's own is found without a connection", async ({ page, context }) => {
  await silence(page);
  // Of the exercises that fit this word, chance takes the second: the sentence.
  await page.addInitScript(() => (Math.random = () => 0.35));
  const settings = { hsk: 1, exercise_settings: [false, false, false, true, true, false, false, false] };
  await openApp(page, "/training?text=8032&words=喜欢", { settings, known: ["喜欢"] });
  const check = page.getByRole("button", { name: "Check" });
  await expect(page.getByText("Write a sentence using the words below")).toBeVisible();
  await context.setOffline(true);
  // It says what is missing, though it is out of use for screen readers.
  await expect(async () => {
    // By force it is tapped at once, also while the page still moves.
    await check.click({ force: true });
    await expect(page.getByText("Include all the words in your sentence")).toBeVisible({ timeout: 4000 });
  }).toPass();
  await page.getByRole("textbox").fill("老师不有牛奶,它很喜欢牛奶.");
  await page.waitForTimeout(DOUBLE_TAP);
  await check.click();
  await expect(page.getByText("有 is denied with 没, never with 不.")).toBeVisible();
  await expect(page.getByRole("deletion")).toHaveText("不");
  // Nobody knows whether the rest is right.
  await expect(page.getByText("Your corrected answer")).toBeHidden();
});
