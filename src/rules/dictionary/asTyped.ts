import type { Dictionary } from "./dictionary.ts";
import type { WordBook } from "./wordBook.ts";

/** The words of a line in its author's own characters: each has as many as the simplified word. */
export function asTyped(typed: string, words: readonly string[]): string[] {
  const characters = Array.from(typed.replace(/\s/g, ""));
  let at = 0;
  return words.map((word) => characters.slice(at, (at += Array.from(word).length)).join(""));
}

/** 乾 is only read gān, and only means "dry": what the author's own characters leave of the words of a line. */
export function bookAsTyped(
  typed: string,
  words: readonly string[],
  { dictionary, book }: { dictionary: Dictionary; book: WordBook },
): WordBook {
  const forms = new Map(asTyped(typed, words).map((form, index) => [words[index]!, form]));
  return {
    ...book,
    find(word) {
      const known = book.find(word);
      const row = dictionary.find(word);
      if (!known || row === undefined) return known;
      const readings = dictionary.readings(row).map(({ forms: apart = [], traditional }, index) => ({
        senses: apart.find((one) => one.traditional === forms.get(word))?.senses,
        isWritten: traditional.includes(forms.get(word)!),
        index,
      }));
      const left = readings.filter(({ isWritten }) => isWritten);
      if (left.length === 0) return known;
      return {
        ...known,
        readings: left.map(({ index }) => known.readings[index]!),
        senses: left.map(({ index, senses }) => senses ?? known.senses[index]!),
        others: left.map(({ index, senses }) => (senses ? [] : (known.others?.[index] ?? []))),
      };
    },
  };
}
