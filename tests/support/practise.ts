import { briefDetailsOf } from "../../src/rules/dictionary/index.ts";
import { pause } from "../../src/rules/time.ts";
import { askedEntry, meaningOf, shortMeaning } from "../../src/subjects/exercises/engine/answerMeanings.ts";
import { dictionary } from "./dictionary.ts";
import type { Screen } from "./screen.ts";

/** What may stand on the tile that belongs to a word. Trying all pairs takes minutes on a busy machine. */
function partnersOf(word: string): readonly (string | undefined)[] {
  const details = briefDetailsOf(dictionary, word);
  if (!details) return [];
  const entry = askedEntry(details);
  return [entry.pinyin, shortMeaning(meaningOf(entry))];
}

type Partners = Readonly<Record<string, ReturnType<typeof partnersOf>>>;

/**
 * In the page: marks what leads on or answers, in the order of `data-next`. Returns the words that wait for their
 * partners, and null at the end.
 */
function markNext(partners: Partners) {
  const all = (of: string) => [...document.querySelectorAll<HTMLElement>(of)];
  if (all("h1").some(({ textContent }) => textContent === "Congratulations!")) return null;
  const goOn = all(".btn:enabled").find(({ textContent }) => /^(Check|Continue)$/.test(textContent));
  const tiles = all(".tile:enabled:not(.right, .wrong)");
  const tileOf = (answers: readonly unknown[]) =>
    tiles.find(({ textContent }) => answers.includes(textContent));
  const next: (HTMLElement | undefined)[] = [];
  const arePairs = document.body.textContent.includes("Select the matching pairs");
  const words = arePairs ? tiles.filter((tile) => tile.matches(".zh")) : [];
  const [word] = words;
  const ofWord = word && partners[word.textContent];
  if (goOn) {
    // On a busy machine it is still there a moment later: a second tap would pass over the next exercise.
    const isTapped = goOn.dataset.tapped === goOn.textContent;
    goOn.dataset.tapped = goOn.textContent;
    if (!isTapped) next.push(goOn);
  } else if (!arePairs) next.push(tileOf(["茶", "chá", "tea"]));
  else if (ofWord) next.push(word, tileOf(ofWord));
  for (const old of all("[data-next]")) delete old.dataset.next;
  next.forEach((one, index) => one && (one.dataset.next = String(index)));
  return words.map(({ textContent }) => textContent);
}

/** Answers every exercise about tea, whatever its kind, until the session is over. `tap`: otherwise than by code. */
export async function practiseTea(
  page: Screen,
  tap = (marked: string) => page.evaluate((one) => document.querySelector<HTMLElement>(one)?.click(), marked),
) {
  const partners: Record<string, ReturnType<typeof partnersOf>> = {};
  for (let words; (words = await page.evaluate(markNext, partners)); await pause(50)) {
    for (const word of words) partners[word] ??= partnersOf(word);
    for (const index of [0, 1]) await tap(`[data-next="${index}"]`);
  }
}
