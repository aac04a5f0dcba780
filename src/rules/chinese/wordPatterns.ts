/** What the rules for learners' sentences are written in: patterns that read words, not characters. */

import type { Word } from "./clauses.ts";

/** "别/x 很/g 忙/a ": what patterns read. */
export const taggedText = (words: readonly Word[]) =>
  words.map(({ text, part }) => `${text}/${part} `).join("");
export const untagged = (text: string) => text.replace(/\/[A-Za-z] /g, "").replaceAll("_", " ");

/**
 * A pattern that reads words, not characters: "别 很" isn't found in 区别 很 大. Chinese is a word, a letter any word that
 * does this in its clause (see partsOfSentence.ts; Z is a mark); "~见" ends in 见, and "这…" may be a word or the beginning of one.
 */
export const wordPattern = (source: string) =>
  new RegExp(
    `(?<!\\S)(?:${source
      .replace(/(~?)(\p{Script=Han}+)(…?)|\[\^?[A-Za-z]+\]|[A-Za-z]/gu, (piece, ends, han, begins) =>
        han
          ? `(?:${ends ? "\\S*" : ""}${han}${begins ? "(?:/.\\x20)?" : "/.\\x20"})`
          : `(?:\\S+/${piece}\\x20)`,
      )
      .replaceAll(" ", "")})`,
    "g",
  );
