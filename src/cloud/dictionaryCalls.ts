/** What phones ask of the server's dictionary until they have their own: a POST with the list of arguments. */
import type { DictionaryAnswers } from "../rules/dictionary/index.ts";
import { flag, type Kind, list, text } from "../rules/records/kinds.ts";

export type Question = Exclude<keyof DictionaryAnswers, "gettingReady">;
export type Asked<Name extends Question> = Parameters<DictionaryAnswers[Name]>;
export type Answered<Name extends Question> = Awaited<ReturnType<DictionaryAnswers[Name]>>;

export const questionAddress = (question: string) => `/api/dictionary/questions/${question}`;

export const QUESTIONS: Readonly<Record<Question, readonly Kind<unknown>[]>> = {
  search: [text, flag],
  wordsIn: [text],
  inSimplified: [text],
  partsOf: [text],
  details: [text],
  briefDetails: [list(text)],
  entries: [list(text)],
  levels: [],
  traditionalForms: [],
};
