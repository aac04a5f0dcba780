/** The words of a sentence that a learner wrote, and what they do in it. */

import { isPersonsName } from "../dictionary/names.ts";
import { isDate, isNumber } from "../dictionary/numbers.ts";
import { FOREIGN_LETTER, isPunctuation } from "./chineseText.ts";
import type { Word } from "./clauses.ts";
import { type KindOf, partsOf } from "./partsOfSentence.ts";

/** What a dictionary knows of the words that a learner and the lesson use. */
export interface Vocabulary {
  /** Missing where only the words are known: without a connection, before the dictionary has come. */
  readonly kindOf?: KindOf;
  /** The measure words of a thing, as far as somebody knows. */
  readonly measuresOf?: (thing: string) => readonly string[];
  isWord(text: string): boolean;
}

const LONGEST_WORD = 6;
const FOREIGN = new RegExp(`^${FOREIGN_LETTER}+(?:[.:]${FOREIGN_LETTER}+)*%?`, "u");
const NEEDLESS_BLANK = new RegExp(`(?<!${FOREIGN_LETTER}) +| +(?!${FOREIGN_LETTER})`, "gu");
/** The longest words first. Marks stay, each for itself; blanks fall out, save between foreign words. */
export function cutOwnWords(sentence: string, { isWord, kindOf }: Vocabulary): string[] {
  // 王明 stands in no dictionary; 钱来 in 没钱来 is nobody.
  const isName = (word: string) =>
    word.length === 2 &&
    isPersonsName(word) &&
    Array.from(word).every(isWord) &&
    kindOf?.(word[1]!) !== "verb";
  const text = sentence.replace(NEEDLESS_BLANK, "").replaceAll(" ", "_");
  const words: string[] = [];
  for (let at = 0; at < text.length; at += words.at(-1)!.length) {
    let length = Math.min(LONGEST_WORD, text.length - at);
    const isOne = (word: string) => isWord(word) || isNumber(word) || isDate(word) || isName(word);
    while (length > 1 && !isOne(text.slice(at, at + length))) length--;
    words.push((length === 1 && FOREIGN.exec(text.slice(at))?.[0]) || text.slice(at, at + length));
  }
  return words;
}

const MARK = "Z";
/** A sentence with its marks, and what each word does in its clause. */
export function ownWordsIn(sentence: string, vocabulary: Vocabulary): Word[] {
  const { kindOf = () => "", isWord } = vocabulary;
  const pieces = cutOwnWords(sentence, vocabulary);
  // 高兴 isn't Mr Gao.
  const isName = (word: string) => !isWord(word) && isPersonsName(word);
  const words: Word[] = [];
  let clause: string[] = [];
  const end = () => {
    const parts = partsOf(clause, kindOf, isName);
    words.push(...clause.map((text, index) => ({ text, part: parts[index]! })));
    clause = [];
  };
  for (const piece of pieces) {
    if (!isPunctuation(piece)) clause.push(piece);
    else {
      end();
      words.push({ text: piece, part: MARK });
    }
  }
  end();
  return words;
}
