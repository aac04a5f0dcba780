import type { Locator, Page } from "@playwright/test";
import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { briefDetailsOf, Dictionary } from "../../src/rules/dictionary/index.ts";
import { askedEntry, meaningOf, shortMeaning } from "../../src/subjects/exercises/engine/answerMeanings.ts";

const packed = readFileSync("data/dictionary/dictionary.txt.br");
const dictionary = new Dictionary(brotliDecompressSync(packed));

/** What may stand on the tile that belongs to a word. Trying all pairs takes minutes on a busy machine. */
function partnersOf(word: string): readonly (string | undefined)[] {
  const details = briefDetailsOf(dictionary, word);
  if (!details) return [];
  const entry = askedEntry(details);
  return [entry.pinyin, shortMeaning(meaningOf(entry))];
}

/** Answers every exercise about tea, whatever its kind, until the session is over. */
export async function practiseTea(page: Page) {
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
      const word = tiles.and(page.locator(".zh")).first();
      const partners = partnersOf((await word.textContent({ timeout: 1000 }).catch(() => null)) ?? "");
      const texts = await tiles.allInnerTexts();
      await tap(word);
      await tap(tiles.nth(texts.findIndex((text) => partners.includes(text))));
    }
    await page.waitForTimeout(50);
  }
}
