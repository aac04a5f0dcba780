/** How long articles may be: what is typed, and its translations. */

import { sum } from "../lists.ts";
import { isEditor, type UserRole } from "../records/codes.ts";
import { linesFor } from "./sentences.ts";

export const LONGEST_TITLE = 50;
/** A translation has room for so many letters for each Chinese character. */
const LETTERS = 8;

/** How many characters learners may write, and how many editors. */
const LONGEST_OWN_ARTICLE = 1000;
export const LONGEST_OF_EDITORS = 5000;
export const LONGEST_TRANSLATION = LETTERS * LONGEST_OF_EDITORS;
const articleLimit = (role: UserRole) => (isEditor(role) ? LONGEST_OF_EDITORS : LONGEST_OWN_ARTICLE);
/** With the title. The longest article has fewer, unless it is a list of words. */
export const MOST_LINES = 1200;

export interface ArticleLengths {
  readonly title: number;
  readonly titleTranslation: number;
  readonly article: number;
  readonly articleTranslation: number;
  readonly lines: number;
}
export type LengthName = keyof ArticleLengths;

export const limitsFor = (role: UserRole): ArticleLengths => ({
  title: LONGEST_TITLE,
  titleTranslation: LETTERS * LONGEST_TITLE,
  article: articleLimit(role),
  articleTranslation: LETTERS * articleLimit(role),
  lines: MOST_LINES,
});

/** Of a line. */
interface Measured {
  readonly tSimplified: readonly string[];
  readonly translation: string;
  readonly failed: boolean;
}

/** Words without letters count too: a title of a hundred thousand of them would fill the list of everybody who gets it. */
const lengthOf = (words: readonly string[]) =>
  words.join("") === "" ? 0 : sum(words.map((word) => word.length || 1));

/** The first line is the title. Meanings of words that stand in for a translation are none. */
export function lengthsOf(lines: readonly Measured[]): ArticleLengths {
  const chinese = lines.map((line) => lengthOf(line.tSimplified));
  const english = lines.map(({ translation, failed }) => (failed ? 0 : translation.length));
  return {
    title: chinese[0] ?? 0,
    titleTranslation: english[0] ?? 0,
    article: sum(chinese.slice(1)),
    articleTranslation: sum(english.slice(1)),
    lines: lines.length,
  };
}

/** Those of an article as somebody typed it. */
export const typedLengths = (title: string, text: string): ArticleLengths => ({
  title: title.trim().length,
  titleTranslation: 0,
  article: text.trim().length,
  articleTranslation: 0,
  lines: 1 + linesFor(text),
});

/** The first length that is beyond its limit, or none where there must be something. */
export function wrongLength(lengths: ArticleLengths, limits: ArticleLengths): LengthName | undefined {
  if (lengths.title === 0) return "title";
  if (lengths.article === 0) return "article";
  return (["title", "article", "lines", "titleTranslation", "articleTranslation"] as const).find(
    (name) => lengths[name] > limits[name],
  );
}
