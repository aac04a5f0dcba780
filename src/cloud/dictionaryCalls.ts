/** What phones ask of the server's dictionary until they have their own: a POST with the list of arguments. */

import type { DictionaryAnswers } from "../rules/dictionary/index.ts";
import { flag, type Kind, list, text, textUpTo, whole } from "../rules/records/kinds.ts";

export type DictionaryQuestion = Exclude<keyof DictionaryAnswers, "gettingReady">;
export type DictionaryArguments<Name extends DictionaryQuestion> = Parameters<DictionaryAnswers[Name]>;
export type DictionaryAnswer<Name extends DictionaryQuestion> = Awaited<ReturnType<DictionaryAnswers[Name]>>;

export const questionAddress = (question: string) => `/api/dictionary/questions/${question}`;

/** A message that somebody wants to understand. Each hundred characters take some milliseconds. */
const sentence = textUpTo(500);
/** The server hears so many at once: each one of a long text. */
const words = list(text, 600);

export const DICTIONARY_QUESTIONS: Readonly<Record<DictionaryQuestion, readonly Kind<unknown>[]>> = {
  search: [sentence, flag],
  wordsIn: [sentence],
  inSimplified: [sentence],
  partsOf: [text],
  details: [text],
  briefDetails: [words],
  entries: [words],
  levels: [],
  wordsOfLevel: [whole],
  traditionalForms: [],
};
