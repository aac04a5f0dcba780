import { expect, test, type Locator, type Page } from "@playwright/test";
import { anotherPhone, openApp, silence } from "./support/visitor.ts";

/** Answers every exercise about tea, whatever its kind, until the session is over. */
async function practiseTea(page: Page) {
  const done = page.getByRole("heading", { name: "Congratulations!" });
  const goOn = page.locator(".btn:enabled").filter({ hasText: /^(Check|Continue)$/ });
  const tiles = page.locator(".tile:enabled:not(.right, .wrong)");
  const pairs = page.getByText("Select the matching pairs");
  const tea = tiles.filter({ hasText: /^(茶|chá|tea)$/ });
  // What moves away under the finger is tapped again in the next round.
  const tap = (button: Locator) => button.click({ timeout: 1000 }).catch(() => {});
  while (!(await done.isVisible())) {
    if ((await goOn.count()) > 0) await tap(goOn);
    else if (!(await pairs.isVisible())) await tap(tea);
    else {
      // Each word with each partner that is left.
      const [words, partners] = [tiles.and(page.locator(".zh")), tiles.and(page.locator(":not(.zh)"))];
      for (let place = 0; place < (await partners.count()); place++) {
        await tap(words.first());
        await tap(partners.nth(place));
      }
    }
    await page.waitForTimeout(50);
  }
}

test("a training without a connection is complete on another phone", async ({ page, context }) => {
  await silence(page);
  await openApp(page, "/training?words=茶&skills=reading");
  await expect(page.getByText("Choose the word")).toBeVisible();
  await context.setOffline(true);
  await practiseTea(page);
  // Pairs to match practise other words as well.
  const [count] = (await page.getByText("of 10 words today").innerText()).split(" ");
  await expect(page.getByText("Level up")).toBeVisible();

  await page.getByRole("button", { name: "Return" }).click();
  await context.setOffline(false);
  const phone = await anotherPhone(page);
  await phone.goto("/lessons/list");
  await phone.getByRole("button", { name: /^Streak/ }).click();
  await expect(phone.getByText(`${count} / 10`)).toBeVisible();
  await phone.goto("/practice/words");
  await phone.getByRole("button", { name: "Show all my words" }).click();
  await expect(phone.getByRole("button", { name: /茶.*HSK 1/ })).toBeVisible();
});
