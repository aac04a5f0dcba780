/**
 * Answers questions about Chinese as this version of the app does. `npm run compare` asks today's version and an earlier
 * one, each by its own copy of this file: what it calls may change its name, but questions and answers keep their form.
 * A version that lacks this file borrows today's.
 */

import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { isPunctuation } from "../../src/rules/chinese/chineseText.ts";
import { judgeOwnSentence } from "../../src/rules/chinese/ownSentences.ts";
import { judgeByWordOrder } from "../../src/rules/chinese/wordOrder.ts";
import {
  Dictionary,
  DictionarySearch,
  kindsIn,
  piecesOf,
  readLine,
  remembering,
} from "../../src/rules/dictionary/index.ts";
import { describeLine } from "../../src/server/articles/describeLine.ts";
import { languageOf } from "../../src/server/articles/workshop.ts";

const SHOWN = 3;

const dictionary = new Dictionary(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
const search = new DictionarySearch(dictionary);
const uncached = languageOf(dictionary);
const language = { ...uncached, book: remembering(uncached.book) };
const kindOf = kindsIn(language.book.find);
const measuresOf = (thing: string) => language.dictionary.measuresOf(thing);

/** "我 喝 茶 。" as a lesson has it. */
function lineOf(words: string) {
  const tSimplified = words.split(" ");
  const readings = readLine(
    tSimplified.map((text) => ({ text })),
    new Map(),
    language.book,
  );
  return { tSimplified, tPinyin: readings.map((reading) => reading ?? "") };
}

const ANSWERS: Readonly<Record<string, (text: string, ...others: string[]) => string[]>> = {
  /** The first words that the dictionary finds. */
  search: (text) =>
    search
      .search(text, false)
      .slice(0, SHOWN)
      .map(({ simplified }) => simplified),

  /** The words of a line that somebody wrote, each with its reading and meaning. */
  read(text) {
    const typed = { text, isTraditional: language.isTraditional(text) ?? false };
    const line = describeLine(language.simplify(text), { typed }, new Map(), language);
    return line.tSimplified.flatMap((word, index) =>
      isPunctuation(word) ? [] : [`${word} ${line.tPinyin[index]} “${line.literal[index] ?? ""}”`],
    );
  },

  /** A sentence of one's own, beside those that are known to be right. */
  judge(text, ...models) {
    const lines = models.map(lineOf);
    const words = new Set([
      ...piecesOf(dictionary, text),
      ...lines.flatMap(({ tSimplified }) => tSimplified),
    ]);
    const vocabulary = { kindOf, measuresOf, isWord: (word: string) => words.has(word) };
    const { judgement, explanation } = judgeOwnSentence(text, lines, vocabulary);
    return [judgement, explanation];
  },

  /** The words of a line in another order. */
  order(text, line = "") {
    const { judgement, explanation } = judgeByWordOrder(lineOf(line), text.split(" "), kindOf);
    return [judgement, explanation];
  },
};

/** A question begins with its kind. What this version knows nothing of stays without an answer. */
process.on("message", (questions: readonly (readonly [kind: string, text: string, ...others: string[]])[]) =>
  process.send!(questions.map(([kind, ...texts]) => ANSWERS[kind]?.(...texts))),
);
process.send!("ready");
