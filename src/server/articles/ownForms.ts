import { inTraditional, type Dictionary, type WordBook } from "../../rules/dictionary/index.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";

/** The words of a line in its author's own characters: each has as many as the simplified word. */
function asTyped(typed: string, words: readonly string[]): string[] {
  const characters = Array.from(typed.replace(/\s/g, ""));
  let at = 0;
  return words.map((word) => characters.slice(at, (at += Array.from(word).length)).join(""));
}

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
  for (const [place, word] of tSimplified.entries()) {
    const usual = inTraditional(formOf, word, tPinyin[place], { words: tSimplified, place });
    if (/\p{Script=Han}/u.test(word) && own[place] !== usual) forms[word] ??= own[place]!;
  }
  return forms;
}

/** 乾 is only read gān, and only means "dry": what the author's own characters leave of the words of a line. */
export function bookAsTyped(
  typed: string,
  words: readonly string[],
  { dictionary, book }: { dictionary: Dictionary; book: WordBook },
): WordBook {
  const forms = new Map(asTyped(typed, words).map((form, place) => [words[place]!, form]));
  return {
    ...book,
    find(word) {
      const known = book.find(word);
      const row = dictionary.find(word);
      if (!known || row === undefined) return known;
      const readings = dictionary.readings(row).map(({ forms: apart = [], traditional }, place) => ({
        senses: apart.find((one) => one.traditional === forms.get(word))?.senses,
        isWritten: traditional.includes(forms.get(word)!),
        place,
      }));
      const left = readings.filter(({ isWritten }) => isWritten);
      if (left.length === 0) return known;
      return {
        ...known,
        readings: left.map(({ place }) => known.readings[place]!),
        senses: left.map(({ place, senses }) => senses ?? known.senses[place]!),
        others: left.map(({ place, senses }) => (senses ? [] : (known.others?.[place] ?? []))),
      };
    },
  };
}
