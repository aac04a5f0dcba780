/** Where the words of a text stand: its short lines, groups of lines, and questions. */

import { isAddress, isPunctuation } from "../../../rules/chinese/chineseText.ts";
import {
  type DialogueLine,
  guessAt,
  type LearningText,
  type OpenQuestion,
} from "../../../rules/texts/texts.ts";
import { detailsHere, isMeant } from "../../../rules/words/detailsHere.ts";
import { asOneLine, type TraditionalOf, wordAt, wordIn } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { canMean, isDrawn } from "./answerMeanings.ts";

export interface TextIndex {
  readonly lines: ReadonlyMap<string, DialogueLine>;
  /** Ids of lines that are short enough to be put in order or spoken. */
  readonly linesByWord: ReadonlyMap<string, ReadonlySet<string>>;
  readonly openQuestions: ReadonlyMap<string, OpenQuestion>;
  readonly openQuestionsByWord: ReadonlyMap<string, ReadonlySet<string>>;
  /** Only for learners of traditional characters. */
  readonly traditionalOf?: TraditionalOf | undefined;
}

/** The pieces of a line without its punctuation. */
const wordsOfLine = (line: DialogueLine) => line.tSimplified.filter((word) => !isPunctuation(word));

/** At least three words, and not too long for the phone and the memory. Latin letters take little room. */
function isShortLine(line: DialogueLine, level: number) {
  const { tSimplified } = line;
  const words = isPunctuation(tSimplified.at(-1) ?? "") ? tSimplified.slice(0, -1) : tSimplified;
  const characters = words.join("").replace(/[a-z]/gi, "").length;
  const [mostCharacters, mostWords] = level < 4 ? [12, 5] : [16, 7];
  const isShort = characters <= mostCharacters || words.length <= mostWords;
  return wordsOfLine(line).length > 2 && isShort && !words.some(isAddress);
}

/** Words with Latin letters, digits or a final 儿 can't be judged by their sound. */
export const isSpeakable = (line: DialogueLine) =>
  line.tSimplified.every((word) => !/[a-z\d]/i.test(word) && !word.endsWith("儿"));

function addTo<T>(index: Map<string, Set<T>>, word: string, item: T) {
  const items = index.get(word) ?? new Set();
  index.set(word, items.add(item));
}

export function indexText(text: LearningText, traditionalOf?: TraditionalOf): TextIndex {
  const linesByWord = new Map<string, Set<string>>();
  const openQuestionsByWord = new Map<string, Set<string>>();
  for (const line of text.sentences) {
    if (isShortLine(line, text.hskLevel)) {
      for (const word of wordsOfLine(line)) addTo(linesByWord, word, line.id);
    }
  }
  const openQuestions = text.openQuestions ?? [];
  for (const { id, words } of openQuestions) {
    for (const word of words) addTo(openQuestionsByWord, word, id);
  }
  return {
    lines: new Map(text.sentences.map((line) => [line.id, line])),
    linesByWord,
    openQuestions: new Map(openQuestions.map((question) => [question.id, question])),
    openQuestionsByWord,
    traditionalOf,
  };
}

/** A word as this text reads and writes it: 假 is a holiday in 请假. Where 花 is likely "to spend", no flower is shown. */
export function asRead(text: TextIndex, word: WordDetails): WordDetails {
  const lines = [...text.lines.values()];
  const here = wordIn(lines, word.word, text.traditionalOf);
  const read = detailsHere(word, here, text.traditionalOf !== undefined);
  const { icon, ...others } = read;
  const guesses = guessesIn(text, lines, read);
  return icon && guesses.length > 0 && !guesses.some((guess) => isDrawn(icon, guess)) ? others : read;
}

/** What the word likely means in lines that nobody has translated, if the dictionary knows it as one of its meanings. */
export const guessesIn = (text: TextIndex, lines: readonly DialogueLine[], word: WordDetails): string[] =>
  lines.flatMap((line) =>
    positionsIn(text, line, word).flatMap((index) => {
      const guess = guessAt(line, index);
      // What two words mean together is said of neither.
      const isAlone = [index - 1, index + 1].every((near) => line.literal[near] !== guess);
      return guess && isAlone && canMean(word, guess) ? [guess] : [];
    }),
  );

/** The places of a line where this very word stands, and not another one that looks the same: 长 is also cháng. */
export const positionsIn = (text: TextIndex, line: DialogueLine, word: WordDetails): number[] =>
  line.tSimplified.flatMap((_, index) =>
    isMeant(word, wordAt(line, index, text.traditionalOf)) ? [index] : [],
  );

/** Two lines as one. The second follows in everything that has an order. */
function joinLines(first: DialogueLine, second: DialogueLine): DialogueLine {
  const words = new Set([...Object.keys(first.words), ...Object.keys(second.words)]);
  const both = <T>(one: readonly T[] = [], other: readonly T[] = []) => [...one, ...other];
  const bothOrNone = <T>(one?: readonly T[], other?: readonly T[]) =>
    one || other ? both(one, other) : undefined;
  // Positions go by the place of a word in its line.
  const shift = first.tSimplified.length;
  const shifted = Object.entries(second.positions).map(([index, position]) => [
    Number(index) + shift,
    position,
  ]);
  return {
    ...first,
    ...asOneLine([first, second]),
    id: `${first.id}-${second.id}`,
    literal: both(first.literal, second.literal),
    pinyin: `${first.pinyin} ${second.pinyin}`,
    translation: `${first.translation} ${second.translation}`,
    words: Object.fromEntries([...words].map((word) => [word, both(first.words[word], second.words[word])])),
    failed: first.failed || second.failed,
    positions: { ...first.positions, ...Object.fromEntries(shifted) },
    simplifiedAlt: bothOrNone(first.simplifiedAlt, second.simplifiedAlt),
    tSimplifiedAlt: bothOrNone(first.tSimplifiedAlt, second.tSimplifiedAlt),
    possibleMatchesIds: bothOrNone(first.possibleMatchesIds, second.possibleMatchesIds),
    matches: bothOrNone(first.matches, second.matches),
  };
}

/** All that the speaker of a line says around it: the lines of its group up to the next speaker, as one. */
export function passageOf({ lines }: Pick<TextIndex, "lines">, line: DialogueLine): DialogueLine {
  const all = [...lines.values()];
  const isElsewhere = (other: DialogueLine) =>
    other.groupId !== line.groupId || other.speaker !== line.speaker;
  const index = all.indexOf(line);
  const start = all.slice(0, index).findLastIndex(isElsewhere) + 1;
  const end = all.findIndex((other, at) => at > index && isElsewhere(other));
  return all.slice(start, end < 0 ? undefined : end).reduce(joinLines);
}
