import { isBlank } from "../chinese/chineseText.ts";
import type { Dictionary } from "./dictionary.ts";
import type { WordBook } from "./wordBook.ts";

/**
 * The words of a line in its author's own characters: each has as many as the simplified word. Blanks may stand in one of
 * both alone, where they only part the words. Inside a word they stay: 公 告.
 */
export function asTyped(typed: string, words: readonly string[]): string[] {
  const characters = Array.from(typed);
  let at = 0;
  return words.map((word) =>
    Array.from(word, (one, index) => {
      if (isBlank(one)) return isBlank(characters[at] ?? "") ? characters[at++]! : one;
      const start = at;
      while (isBlank(characters[at] ?? "")) at++;
      const blanks = index > 0 ? characters.slice(start, at).join("") : "";
      return blanks + (characters[at++] ?? one);
    }).join(""),
  );
}

/** 乾 is only read gān, and only means "dry": what the author's own characters leave of the words of a line. */
export function bookAsTyped(
  typed: string,
  words: readonly string[],
  { dictionary, book }: { dictionary: Dictionary; book: WordBook },
): WordBook {
  const forms = new Map<string, Set<string>>();
  asTyped(typed, words).forEach((form, index) => {
    const word = words[index]!;
    forms.set(word, (forms.get(word) ?? new Set()).add(form));
  });
  return {
    ...book,
    find(word) {
      const entry = book.find(word);
      const row = dictionary.find(word);
      if (!entry || row === undefined) return entry;
      const typedForms = [...(forms.get(word) ?? [])];
      const readings = dictionary.readings(row).map(({ forms: apart = [], traditional }, index) => ({
        senses: apart.find((one) => typedForms.length === 1 && one.traditional === typedForms[0])?.senses,
        isWritten: typedForms.some((form) => traditional.includes(form)),
        index,
      }));
      // 盡快 only says that it is 儘快.
      const writtenReadings = readings.filter(
        ({ isWritten, index }) => isWritten && entry.senses[index]!.length > 0,
      );
      if (writtenReadings.length === 0) return entry;
      return {
        ...entry,
        readings: writtenReadings.map(({ index }) => entry.readings[index]!),
        senses: writtenReadings.map(({ index, senses }) => senses ?? entry.senses[index]!),
        others: writtenReadings.map(({ index, senses }) => (senses ? [] : (entry.others?.[index] ?? []))),
      };
    },
  };
}
