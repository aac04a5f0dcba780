/** Words where somebody meets them. */
import type { PositionInLine } from "../dictionary/traditional.ts";
import { hasCapital } from "../dictionary/names.ts";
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

/** Older ones are words only. */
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

export interface ReadLine {
  readonly tSimplified: readonly string[];
  readonly tPinyin: readonly string[];
}

/** A word as it stands in a line; its form is known to those who read traditional characters. */
export function wordAt(
  { tSimplified: words, tPinyin }: ReadLine,
  index: number,
  traditionalOf?: TraditionalOf,
): WordHere {
  const [word = "", pinyin = ""] = [words[index], tPinyin[index]];
  return { word, pinyin, form: traditionalOf?.(word, pinyin, { words, index }) ?? "" };
}

/** For a text whose author writes some words in another way. */
export const asAuthorWrites =
  (ownForms: Readonly<Record<string, string>> | undefined, traditionalOf?: TraditionalOf): TraditionalOf =>
  (word, pinyin, line) =>
    ownForms && Object.hasOwn(ownForms, word) ? ownForms[word] : traditionalOf?.(word, pinyin, line);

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
