import { ADDRESS, hasHan, isPunctuation } from "../../rules/chinese/chineseText.ts";
import {
  bookAsTyped,
  type Dictionary,
  meaningsHere,
  type Names,
  piecesOf,
  readLine,
  type WordBook,
  wordByWord,
} from "../../rules/dictionary/index.ts";
import { shownPinyin, realignWordPinyin } from "../../rules/chinese/pinyin.ts";
import { type DialogueLine, storedMeanings } from "../../rules/texts/texts.ts";
import { withBlanks } from "./blanks.ts";
import { EMOJI } from "../../rules/texts/sentences.ts";

/** What is known of the language. */
export interface Language {
  readonly dictionary: Dictionary;
  readonly book: WordBook;
  /** Texts may come in traditional characters. */
  simplify(text: string): string;
}

/** What a line says of its words. */
export type Described = Pick<
  DialogueLine,
  "tSimplified" | "typed" | "tPinyin" | "pinyin" | "translation" | "words" | "failed"
>;

const syllablesIn = (pinyin: string) => pinyin.split(/\s+/).filter((syllable) => syllable !== "").length;

/** Names that no dictionary has are read character by character. */
function readApart(name: string, { find }: WordBook) {
  const typed = Array.from(name, (character) => find(character)?.readings[0] ?? character).join(" ");
  const reading = shownPinyin(typed);
  return reading.charAt(0).toUpperCase() + reading.slice(1);
}

/** Parts a sentence into words. Names, addresses and emoji stay whole. */
function wordsIn(sentence: string, names: Names, { dictionary }: Language): string[] {
  const whole = new RegExp(`(${[...names.keys(), ADDRESS, EMOJI].join("|")})`, "u");
  // What a pattern in brackets parts stands at the odd places.
  const words = sentence
    .split(whole)
    .flatMap((part, index) => (index % 2 === 1 ? [part] : piecesOf(dictionary, part)));
  return /\S\s+\S/.test(sentence) ? withBlanks(sentence, words, dictionary) : words;
}

interface Known {
  /** That fits the characters. */
  readonly pinyin?: string;
  readonly translation?: string;
  /** The sentence as it was typed in traditional characters. */
  readonly typed?: string | undefined;
  /** The sentence in pieces: words that were read before, and between them what is new and has no reading. */
  readonly pieces?: readonly Piece[] | undefined;
}
interface Piece {
  readonly text: string;
  readonly reading?: string;
}

/**
 * Words, readings and meanings of a line. `known` is what its author says of it. Without a translation the meanings of
 * the words stand in its place, and the line is marked.
 */
export function describeLine(sentence: string, known: Known, names: Names, language: Language): Described {
  const { typed, pieces = [{ text: sentence }] } = known;
  const read = pieces.flatMap((piece) =>
    piece.reading ? [piece] : wordsIn(piece.text, names, language).map((text): Piece => ({ text })),
  );
  const tokens = read.map(({ text }) => text);
  const book = typed === undefined ? language.book : bookAsTyped(typed, tokens, language);
  const proposed = readLine(read, names, book).map(
    (reading, index) => reading ?? readApart(tokens[index]!, book),
  );
  const spoken = (readings: readonly string[]) =>
    readings.filter((_, index) => !isPunctuation(tokens[index]!)).join(" ");
  const fits = known.pinyin && syllablesIn(known.pinyin) === syllablesIn(spoken(proposed));
  const readings = fits ? withReadings(tokens, proposed, known.pinyin!) : proposed;
  return {
    tSimplified: tokens,
    typed: tokens.join("") === sentence ? undefined : sentence,
    tPinyin: readings,
    pinyin: spoken(readings),
    // "OK" and 😂 are understood as they are.
    ...meaningsOf(tokens, readings, hasHan(sentence) ? (known.translation ?? "") : sentence, book),
  };
}

/** Gives the words the syllables that somebody wrote for the whole line. */
function withReadings(tokens: readonly string[], readings: readonly string[], pinyin: string) {
  const words = tokens.flatMap((token, index) => (isPunctuation(token) ? [] : [index]));
  const realigned = realignWordPinyin(
    pinyin,
    words.map((index) => readings[index]!),
  );
  return readings.map((reading, index) => realigned[words.indexOf(index)] ?? reading);
}

/**
 * What the words mean in this line, by its translation. Without one nobody knows: what they mostly mean takes its place,
 * in their order.
 */
export function meaningsOf(
  tokens: readonly string[],
  readings: readonly string[],
  translation: string,
  book: WordBook,
): Pick<Described, "translation" | "words" | "failed"> {
  const meanings = translation ? meaningsHere(tokens, readings, translation, book) : [];
  return {
    translation: translation || wordByWord(tokens, readings, book),
    words: storedMeanings(tokens, meanings),
    failed: translation === "",
  };
}
