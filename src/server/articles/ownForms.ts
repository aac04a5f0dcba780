import type { Dictionary } from "../../content/dictionary/index.ts";
import { traditionalWith } from "../functions/traditional.ts";

/**
 * Words that an author of traditional text writes in another way than the app: 松 as 鬆. `typed` is one line of the
 * text, and `words` are made of its characters in simplified form.
 */
export function ownForms(
  typed: string,
  words: readonly string[],
  dictionary: Dictionary,
): Record<string, string> {
  const characters = Array.from(typed.replace(/\s/g, ""));
  const usual = traditionalWith(dictionary);
  const forms: Record<string, string> = {};
  let at = 0;
  for (const word of words) {
    const own = characters.slice(at, (at += Array.from(word).length)).join("");
    if (/\p{Script=Han}/u.test(word) && own !== usual(word)) forms[word] ??= own;
  }
  return forms;
}
