import { expect, test } from "vitest";
import { dictionary } from "../../../tests/support/dictionary.ts";
import { languageOf, openWorkshop } from "./workshop.ts";

test("a sentence that would take for ever isn't judged, and the next one is", async () => {
  const language = languageOf(dictionary);
  let isStuck = true;
  const find = (word: string) => {
    while (isStuck);
    return language.book.find(word);
  };
  const workshop = openWorkshop({ ...language, book: { ...language.book, find } });
  const asked = { answer: "我喝茶。", isSimplified: true, words: [], model: "他喝茶。" };
  expect(await workshop.judgeSentence(asked)).toEqual([false, false, "我喝茶。", ""]);
  isStuck = false;
  expect(await workshop.judgeSentence(asked)).toEqual([true, true, "我喝茶。", ""]);
});
