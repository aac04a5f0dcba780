import { inTraditional, type Dictionary } from "../../rules/dictionary/index.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";

/**
 * Words that an author of traditional text writes in another way than the app: 松 as 鬆. `typed` is one line of the
 * text, and its words are made of the same characters in simplified form.
 */
export function ownForms(
  typed: string,
  { tSimplified = [], tPinyin = [] }: Partial<Pick<DialogueLine, "tSimplified" | "tPinyin">>,
  dictionary: Dictionary,
): Record<string, string> {
  const characters = Array.from(typed.replace(/\s/g, ""));
  const formOf = dictionary.formOf.bind(dictionary);
  const forms: Record<string, string> = {};
  let at = 0;
  for (const [place, word] of tSimplified.entries()) {
    const own = characters.slice(at, (at += Array.from(word).length)).join("");
    if (
      /\p{Script=Han}/u.test(word) &&
      own !== inTraditional(formOf, word, tPinyin[place], { words: tSimplified, place })
    )
      forms[word] ??= own;
  }
  return forms;
}
