import type { Dictionary } from "../../content/dictionary/index.ts";

/** Texts in traditional characters as the dictionary has them. `pause` lets others go first now and then. */
export async function openSimplifier(
  dictionary: Pick<Dictionary, "size" | "cell" | "find">,
  pause: () => Promise<void>,
) {
  const simplified = new Map<string, string>();
  for (let row = 0; row < dictionary.size; row++) {
    if (row % 500 === 0) await pause();
    const character = dictionary.cell("word", row);
    if (Array.from(character).length > 1) continue;
    for (const form of dictionary.cell("traditional", row).split(/[ \t]/)) {
      // The best known character comes first.
      if (form && form !== character && !simplified.has(form)) simplified.set(form, character);
    }
  }
  const isWord = (word: string) => dictionary.find(word) !== undefined;

  return (text: string): string => {
    const characters = Array.from(text);
    const isTraditional = characters.some((one) => simplified.has(one) && !isWord(one));
    if (!isTraditional) return text;
    const result = characters.map((one) => (isWord(one) ? one : (simplified.get(one) ?? one)));
    // 著 stands for 着, but not in 著名: the words with its neighbours decide.
    characters.forEach((one, place) => {
      const other = simplified.get(one);
      if (!other || !isWord(one)) return;
      const [before = "", after = ""] = [result[place - 1], result[place + 1]];
      const fits = (character: string) => isWord(before + character) || isWord(character + after);
      if (!fits(one) || (before === "" && after === "")) result[place] = other;
    });
    return result.join("");
  };
}
