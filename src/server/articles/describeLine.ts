import {
  WEB_ADDRESS,
  hasHan,
  inCharactersOf,
  isBlank,
  isPunctuation,
} from "../../rules/chinese/chineseText.ts";
import { shownPinyin, realignWordPinyin } from "../../rules/chinese/pinyin.ts";
import {
  asTyped,
  bookAsTyped,
  type Dictionary,
  mayBeName,
  likelyMeanings,
  meaningsHere,
  type NameReadings,
  piecesOf,
  readLine,
  type Simplifier,
  type WordBook,
} from "../../rules/dictionary/index.ts";
import { EMOJI } from "../../rules/texts/sentences.ts";
import { type DialogueLine, storedMeanings } from "../../rules/texts/texts.ts";
import { arePartingWords, bookWithSet, isSpacedOut, withBlanks, withoutGaps, wordsSet } from "./blanks.ts";

/** What is known of the language. */
export interface Language extends Simplifier {
  readonly dictionary: Dictionary;
  readonly book: WordBook;
}

/** What a line says of its words. */
export type Described = Pick<
  DialogueLine,
  | "tSimplified"
  | "tTraditional"
  | "tTyped"
  | "typed"
  | "tPinyin"
  | "pinyin"
  | "translation"
  | "words"
  | "literal"
  | "failed"
>;

const syllablesIn = (pinyin: string) => pinyin.split(/\s+/).filter((syllable) => syllable !== "").length;

/** Names that no dictionary has are read character by character. */
function readApart(name: string, { find }: WordBook) {
  const typed = Array.from(name, (character) => find(character)?.readings[0] ?? character).join(" ");
  const reading = shownPinyin(typed);
  return reading.charAt(0).toUpperCase() + reading.slice(1);
}

/** Parts a sentence into words. Names, addresses and emoji stay whole, and blanks are words of their own. */
function wordsOfSentence(sentence: string, names: NameReadings, { dictionary }: Language): string[] {
  if (isSpacedOut(sentence, dictionary)) return piecesOf(dictionary, sentence.replace(/\s/g, ""));
  const whole = new RegExp(`(${[...names.keys(), WEB_ADDRESS, EMOJI].join("|")})`, "u");
  const isSet = arePartingWords(sentence, dictionary);
  const cut = (text: string) =>
    isSet
      ? withBlanks(text, piecesOf(dictionary, text))
      : text.split(/(\s+)/).flatMap((part) => (isBlank(part) ? [part] : piecesOf(dictionary, part)));
  // What a pattern in brackets parts stands at the odd places.
  return sentence.split(whole).flatMap((part, index) => (index % 2 === 1 ? [part] : cut(part)));
}

/** What somebody typed, where its characters aren't those of the words. */
export interface TypedText {
  readonly text: string;
  readonly isTraditional: boolean;
}

/** Each word in the author's own characters. */
export function ownCharacters(
  typed: TypedText,
  words: readonly string[],
): Pick<DialogueLine, "tTraditional" | "tTyped"> {
  const { text, isTraditional } = typed;
  const own = asTyped(text, words);
  // The other script has only other characters: a wide colon stays.
  const simplified = isTraditional ? own.map((word, index) => inCharactersOf(words[index]!, word)) : own;
  return {
    tTraditional: isTraditional ? own : undefined,
    tTyped: simplified.join("") === words.join("") ? undefined : simplified,
  };
}

interface KnownOfLine {
  /** That fits the characters. */
  readonly pinyin?: string;
  readonly translation?: string;
  readonly typed?: TypedText | undefined;
  /** Where blanks set the words of the sentence: the text without these. */
  readonly unparted?: string | undefined;
  /** The sentence in pieces: words that were read before, and between them what is new and has no reading. */
  readonly pieces?: readonly Piece[] | undefined;
}
interface Piece {
  readonly text: string;
  readonly reading?: string;
}

/** 于, 游 and 钟 are surnames, and these are not: 婚禮於新竹舉行, 遊永康街. */
const NOBODYS = /^[於遊鐘餘週薑範]/;

/** The author's own characters tell where no name begins: what follows is cut once more, up to the next mark. */
function withoutFalseNames(
  all: readonly Piece[],
  typed: string,
  names: NameReadings,
  dictionary: Dictionary,
): Piece[] {
  const own = asTyped(
    typed,
    all.map(({ text }) => text),
  );
  const isNew = ({ text, reading }: Piece) => !reading && hasHan(text) && !names.has(text);
  const at = all.findIndex(
    (piece, index) =>
      NOBODYS.test(own[index]!) &&
      isNew(piece) &&
      mayBeName(piece.text) &&
      dictionary.find(piece.text) === undefined,
  );
  if (at < 0) return [...all];
  const length = all.slice(at).findIndex((piece) => !isNew(piece));
  const end = length < 0 ? all.length : at + length;
  const [first = "", ...others] = all
    .slice(at, end)
    .map(({ text }) => text)
    .join("");
  const cut = [first, ...piecesOf(dictionary, others.join(""))].map((text): Piece => ({ text }));
  return withoutFalseNames([...all.slice(0, at), ...cut, ...all.slice(end)], typed, names, dictionary);
}

/**
 * Words, readings and meanings of a line. `known` is what its author says of it. Without a translation the meanings of
 * the words stand in its place, and the line is marked.
 */
export function describeLine(
  sentence: string,
  known: KnownOfLine,
  names: NameReadings,
  language: Language,
): Described {
  const { typed, pieces = [{ text: sentence }], unparted } = known;
  const isSet = unparted !== undefined;
  const wordPieces = isSet
    ? wordsSet(sentence, unparted, language.dictionary).map((text): Piece => ({ text }))
    : pieces.flatMap((piece) =>
        piece.reading
          ? [piece]
          : wordsOfSentence(piece.text, names, language).map((text): Piece => ({ text })),
      );
  const finalPieces =
    typed?.isTraditional && !isSet
      ? withoutFalseNames(wordPieces, typed.text, names, language.dictionary)
      : wordPieces;
  const tokens = finalPieces.map(({ text }) => text);
  const typedBook = typed?.isTraditional ? bookAsTyped(typed.text, tokens, language) : language.book;
  const book = isSet ? bookWithSet(tokens, { ...language, book: typedBook }) : typedBook;
  const { only, restore } = withoutGaps(tokens);
  const likelyReadings = restore(readLine(only(finalPieces), names, book), (blank) => blank).map(
    (reading, index) => reading ?? readApart(tokens[index]!, book),
  );
  const pinyinOf = (readings: readonly string[]) =>
    readings.filter((_, index) => !isPunctuation(tokens[index]!)).join(" ");
  const fits = known.pinyin && syllablesIn(known.pinyin) === syllablesIn(pinyinOf(likelyReadings));
  const readings = fits ? withReadings(tokens, likelyReadings, known.pinyin) : likelyReadings;
  return {
    tSimplified: tokens,
    ...ownCharacters(typed ?? { text: sentence, isTraditional: false }, tokens),
    typed: isSet ? sentence : undefined,
    tPinyin: readings,
    pinyin: pinyinOf(readings),
    // "OK" and 😂 are understood as they are.
    ...meaningsInLine(tokens, readings, hasHan(sentence) ? (known.translation ?? "") : sentence, book),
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
 * What the words mean in this line, by its translation. Without one nobody knows: what they likely mean takes its place,
 * in their order, and is kept with them so that a tap says the same.
 */
export function meaningsInLine(
  tokens: readonly string[],
  readings: readonly string[],
  translation: string,
  book: WordBook,
): Pick<Described, "translation" | "words" | "literal" | "failed"> {
  const { only, restore } = withoutGaps(tokens);
  const [words, read] = [only(tokens), only(readings)];
  if (translation)
    return {
      translation,
      words: storedMeanings(words, meaningsHere(words, read, translation, book)),
      literal: [],
      failed: false,
    };
  const { translation: likely, literal } = likelyMeanings(words, read, book);
  return {
    translation: likely,
    words: {},
    literal: restore(literal, () => ""),
    failed: true,
  };
}
