import type { Dictionary } from "../../content/dictionary/index.ts";

/** The way the app writes simplified text for learners of traditional characters. */
export const traditionalWith = (dictionary: Pick<Dictionary, "entryOf">) => (text: string) => {
  const form = (word: string) => dictionary.entryOf(word)?.traditional;
  return form(text) ?? Array.from(text, (character) => form(character) ?? character).join("");
};
