import type { Dictionary } from "./dictionary.ts";

/** Texts in traditional characters as the dictionary has them. */
export function openSimplifier(dictionary: Pick<Dictionary, "size" | "cell" | "find">) {
  const simplified = new Map<string, string>();
  for (let row = 0; row < dictionary.size; row++) {
    const character = dictionary.cell("word", row);
    if (Array.from(character).length > 1) continue;
    for (const form of dictionary.cell("traditional", row).split(/[ \t]/)) {
      // The best known character comes first.
      if (form && form !== character && !simplified.has(form)) simplified.set(form, character);
    }
  }
  const isWord = (word: string) => dictionary.find(word) !== undefined;

  /** Character by character: the result is as long as the text. */
  return (text: string): string => {
    const characters = Array.from(text);
    const isTraditional = characters.some((one) => simplified.has(one) && !isWord(one));
    const result = characters.map((one) => (isWord(one) ? one : (simplified.get(one) ?? one)));
    // Some belong to both scripts: 著 stands for 着, but not in 著名, and 乾 for 干, but not in 乾坤. The words with
    // their neighbours decide.
    characters.forEach((one, index) => {
      const other = simplified.get(one);
      if (!other || !isWord(one)) return;
      const [before, after] = [result[index - 1], result[index + 1]];
      const fits = (character: string) =>
        (before !== undefined && isWord(before + character)) ||
        (after !== undefined && isWord(character + after));
      // 沈 is Miss Shen, and "to sink" only in words like 沈重.
      const isUsual = (isTraditional && !/[沈宁]/.test(one)) || /[著乾]/.test(one);
      if (!fits(one) && (isUsual || fits(other))) result[index] = other;
    });
    return result.join("");
  };
}
