import { inTraditional, type Dictionary } from "../../rules/dictionary/index.ts";

/** The way the app writes simplified text for learners of traditional characters. */
export const traditionalWith = (dictionary: Pick<Dictionary, "formOf">) => (text: string) =>
  inTraditional((word, read) => dictionary.formOf(word, read), text);
