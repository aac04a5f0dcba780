import { asTyped, inTraditional, type Dictionary } from "../../rules/dictionary/index.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";

/**
 * Words that an author of traditional text writes in another way than the app: 你 as 妳. `typed` is one line of the
 * text, and its words are made of the same characters in simplified form.
 */
export function ownForms(
  typed: string,
  { tSimplified = [], tPinyin = [] }: Partial<Pick<DialogueLine, "tSimplified" | "tPinyin">>,
  dictionary: Dictionary,
): Record<string, string> {
  const formOf = dictionary.formOf.bind(dictionary);
  const own = asTyped(typed, tSimplified);
  const forms: Record<string, string> = {};
  for (const [index, word] of tSimplified.entries()) {
    const usual = inTraditional(formOf, word, tPinyin[index], { words: tSimplified, index });
    if (/\p{Script=Han}/u.test(word) && own[index] !== usual) forms[word] ??= own[index]!;
  }
  return forms;
}
