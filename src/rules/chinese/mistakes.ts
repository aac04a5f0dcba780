/** What the tables of mistakes are written in, and the phrases that many of their rows share. */

import type { Vocabulary } from "./ownWords.ts";

export interface Mistake {
  /** Of words and what they do: see wordPatterns.ts. */
  readonly pattern: string;
  /** Takes the place of what was found. */
  readonly right: string;
  /** @ is what takes its place, in the learner's own words, and $1 what was found. */
  readonly because: string;
  /** Where the pattern alone can't tell; `found` are its groups, in plain words. */
  readonly holds?: (found: readonly string[], vocabulary: Vocabulary) => boolean;
}

/** Nothing follows: what stands there can't belong to another clause. */
export const END = "(?=Z?$)";
/** The end of what is told, not asked. */
export const TOLD = "(?!？)(?=Z?$)";
/** 他, 我 的 老师. */
export const SOMEBODY = "(?:s的?)*s";
export const WHO = `(${SOMEBODY})${END}`;
/** 中国 历史, 这 本 书. */
export const SOMETHING = "(?!的|们)[aDjmnqs]*n";
export const THING = `(${SOMETHING})${END}`;
export const NUMBER = "(?:两|三|四|五|六|七|八|九|十|几)";
