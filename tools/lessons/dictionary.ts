import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { Dictionary as DictionaryFile } from "../../src/content/dictionary/index.ts";
import type { Dictionary, DictionaryWord } from "./readings.ts";

/** The whole dictionary in memory, and the level at which a learner can read a word. */
export function openDictionary() {
  const file = new DictionaryFile(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
  const dictionary: Dictionary = (word): DictionaryWord | undefined => {
    const row = file.find(word);
    if (row === undefined) return undefined;
    const readings = file.readings(row);
    const [first] = readings;
    return {
      readings: readings.map((reading) => reading.pinyin),
      senses: [first?.gloss ?? "", ...(first?.senses ?? [])],
      isListed: file.cell("level", row) !== "",
      kind: file.cell("kind", row),
    };
  };

  const levels = new Map<string, number>();
  const ofCharacter = new Map<string, number>();
  for (let row = 0; row < file.size; row++) {
    const level = Number(file.cell("level", row));
    if (level === 0) continue;
    const word = file.cell("word", row);
    levels.set(word, level);
    for (const character of word) {
      ofCharacter.set(character, Math.min(level, ofCharacter.get(character) ?? 8));
    }
  }
  /** 每天 is no listed word, but anyone who knows 每 and 天 can read it. */
  const levelOf = (word: string) =>
    levels.get(word) ?? Math.max(...Array.from(word, (character) => ofCharacter.get(character) ?? 8));

  return { dictionary, levelOf, levels };
}
