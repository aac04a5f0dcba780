/** Words where somebody meets them. */

import { hasCapital } from "../dictionary/names.ts";
import type { PositionInLine } from "../dictionary/traditional.ts";
import { groupBy } from "../lists.ts";
import { type DialogueLine, meaningAt } from "../texts/texts.ts";
import type { WordDetails, WordEntry } from "./words.ts";

/**
 * 长 is read zhǎng in 长大, and 发 is written 髮 in 头发. Whatever opens, shows, says or asks a word takes one of these, so
 * that the next screen means the same word.
 */
export interface WordHere {
  /** In simplified characters. */
  readonly word: string;
  /** "": nobody knows. It is read as it mostly is. */
  readonly pinyin: string;
  /** In traditional characters. "": nobody knows. The reading tells, as far as it can. */
  readonly form: string;
}

/** What can be heard of it. */
export type SpokenWord = Pick<WordHere, "word" | "pinyin">;

/** A word that is kept by its characters alone, as records are. */
export const mostly = (word: string): WordHere => ({ word, pinyin: "", form: "" });

/** A word as its details tell it. Where they tell of 麵 and 面 at once, nobody has chosen between them. */
export function hereOf({ word, primary, readings, traditional }: WordDetails): WordHere {
  const { pinyin = "" } = primary;
  return { word, pinyin, form: readings[pinyin]?.forms ? "" : traditional };
}

interface NamedWord {
  readonly simplified: string;
  readonly pinyin: string;
  readonly traditional?: string | undefined;
}

/** A word as an entry, a row or a part of another word names it. */
export const hereOfEntry = ({ simplified, pinyin, traditional = "" }: NamedWord): WordHere => ({
  word: simplified,
  pinyin,
  form: traditional,
});

/** A word that another entry names. */
export const hereOfRelated = ({ word = "", pinyin = "", traditional = "" }: WordEntry): WordHere => ({
  word,
  pinyin,
  form: traditional,
});

/** "长/zhǎng/長": for addresses, and for what is kept on the phone. */
export const wordKey = ({ word, pinyin, form }: WordHere) => [word, pinyin, form].join("/");

/** The characters of a word, each as it is read and written in it: the 长 of 馆长 is zhǎng. */
export function eachCharacter({ word, pinyin, form }: WordHere): WordHere[] {
  const [characters, syllables, written] = [Array.from(word), pinyin.split(" "), Array.from(form)];
  const isSpelt = syllables.length === characters.length;
  return characters.map((character, index) => ({
    word: character,
    pinyin: (isSpelt && syllables[index]) || "",
    form: written[index] ?? "",
  }));
}

/** Some are words only. */
export function wordOfKey(key: string): WordHere {
  const [word = "", pinyin = "", form = ""] = key.split("/");
  return { word, pinyin, form };
}

/** How a word is written in traditional characters, best with its reading and its line. */
export type TraditionalOf = (
  simplified: string,
  pinyin?: string,
  line?: PositionInLine,
) => string | undefined;

/** What a line needs to be read. Its author's own characters belong to their places: 妳 may stand beside 你. */
export type ReadLine = Pick<DialogueLine, "tSimplified" | "tPinyin" | "tTraditional" | "tTyped">;

/** A word in the author's own simplified characters. */
const typedAt = ({ tSimplified, tTyped }: ReadLine, index: number) =>
  tTyped?.[index] || (tSimplified[index] ?? "");

/** Undefined where nobody knows. */
const traditionalAt = (line: ReadLine, index: number, traditionalOf: TraditionalOf) =>
  line.tTraditional?.[index] ||
  traditionalOf(typedAt(line, index), line.tPinyin[index] ?? "", { words: line.tSimplified, index });

/** A word of a line in the characters of the reader: as it was typed, or else as the app writes it. */
export const writtenAt = (line: ReadLine, index: number, traditionalOf?: TraditionalOf): string =>
  (traditionalOf && traditionalAt(line, index, traditionalOf)) ?? typedAt(line, index);

/** Several lines as one. Where nobody typed the characters of a word, the app goes on writing them. */
export function asOneLine(lines: readonly ReadLine[]): ReadLine {
  const each = (list: "tPinyin" | "tTraditional" | "tTyped") =>
    lines.flatMap((line) => line.tSimplified.map((_, index) => line[list]?.[index] ?? ""));
  const typed = (list: "tTraditional" | "tTyped") =>
    lines.some((line) => line[list]) ? { [list]: each(list) } : {};
  return {
    tSimplified: lines.flatMap(({ tSimplified }) => tSimplified),
    // A line may lack readings: the next one keeps its own all the same.
    tPinyin: each("tPinyin"),
    ...typed("tTraditional"),
    ...typed("tTyped"),
  };
}

/** A word as it stands in a line; its form is known to those who read traditional characters. */
export const wordAt = (line: ReadLine, index: number, traditionalOf?: TraditionalOf): WordHere => ({
  word: line.tSimplified[index] ?? "",
  pinyin: line.tPinyin[index] ?? "",
  form: (traditionalOf && traditionalAt(line, index, traditionalOf)) ?? "",
});

/**
 * A word as a text teaches it: as it is read most often there, best where a translation tells what it means, and where it
 * is no name.
 */
export function wordIn(
  lines: readonly DialogueLine[],
  word: string,
  traditionalOf?: TraditionalOf,
): WordHere {
  const positions = lines.flatMap((line) =>
    line.tSimplified.flatMap((other, index) => (other === word ? [{ line, index }] : [])),
  );
  type Position = (typeof positions)[number];
  const readingOf = ({ line, index }: Position) => line.tPinyin[index] ?? "";
  const isExplained = ({ line, index }: Position) => meaningAt(line, index) !== undefined;
  // 了 liǎo is explained once where le, which no translation explains, stands five times.
  const [usual = []] = [...groupBy(positions, readingOf).values()].toSorted(
    (one, other) =>
      Number(hasCapital(readingOf(one[0]!))) - Number(hasCapital(readingOf(other[0]!))) ||
      other.length - one.length ||
      Number(other.some(isExplained)) - Number(one.some(isExplained)),
  );
  const found = usual.find(isExplained) ?? usual[0];
  return found
    ? wordAt(found.line, found.index, traditionalOf)
    : { word, pinyin: "", form: traditionalOf?.(word) ?? "" };
}
