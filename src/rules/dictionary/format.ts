/**
 * The dictionary file: one text, a column after the other, each with one line per word. Words stand in
 * rank order, so the line number is the rank, and a search may stop at its first hits.
 *
 * Columns instead of rows: each condition of a search looks through one text with `indexOf`, and the
 * file is a fifth smaller.
 *
 * A word with several readings has its parts in `pinyin`, `traditional`, `senses` and `sensitive` side by
 * side, the most common reading first.
 */
export const COLUMNS = [
  /** In simplified characters; each word stands once. */
  "word",
  /** Traditional forms, divided by blanks; an empty line when it is written like the simplified word. */
  "traditional",
  /** HSK 1 to 7, where 7 stands for the band 7-9; empty when not listed. */
  "level",
  /** What kind of word a listed one is: "noun", "verb"; empty where nobody can say. */
  "kind",
  /** With tone digits: "xue2 xi2". */
  "pinyin",
  /** English, divided by SENSE_END; our own short meaning comes first and ends with GLOSS_END. */
  "senses",
  /** Senses that only show when the learner allows sensitive words. */
  "sensitive",
  /** Measure words, divided by blanks. */
  "classifiers",
  /** What a single character is made of, written together: "女子". */
  "parts",
  /** What a character means inside words and other characters, for each reading; mostly empty. */
  "inside",
  /**
   * How rare a word is in print: "9" is 的, "30" next to unknown. What people say together and is no word has the
   * lengths of its words behind it: "13:1" is 一个, 一 and 个. Phones with a file of 2026 lack this column.
   */
  "rarity",
  /**
   * For each reading whose traditional forms mean different things what each of them does, with the number of senses
   * that are its own in front: "4loose/1pine". The senses of all forms stand last, in their order.
   */
  "forms",
] as const;
export type Column = (typeof COLUMNS)[number];

export const COLUMN_END = "\f";
export const READING_END = "\t";
export const SENSE_END = "/";
export const GLOSS_END = "\v";
