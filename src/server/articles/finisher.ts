import type { Data } from "../../cloud/documents.ts";
import { type Dictionary, openSimplifier, remembering, wordBookOf } from "../../rules/dictionary/index.ts";
import { finishArticle } from "./finishArticle.ts";

export interface Unfinished {
  readonly id: string;
  readonly document: Data;
  /** Of the sentences that were missing theirs, undefined where there is none. */
  readonly translations?: readonly (string | undefined)[];
}

/** The fields that the text lacked, or first the sentences to translate. */
export interface Finished {
  readonly fields?: Data;
  readonly untranslated?: readonly string[];
  readonly faults: readonly string[];
}

export type Finish = (text: Unfinished) => Promise<Finished>;

/** Finishes texts without asking anybody else: how long that takes depends on what people wrote. */
export function finisher(dictionary: Dictionary, book = wordBookOf(dictionary)): Finish {
  const simplify = openSimplifier(dictionary);
  return async ({ id, document, translations }) => {
    const faults: string[] = [];
    let untranslated: readonly string[] | undefined;
    try {
      const fields = await finishArticle(id, document, {
        language: { dictionary, book: remembering(book), simplify },
        async translate(sentences) {
          if (translations) return translations;
          untranslated = sentences;
          throw new Error("The translations are missing");
        },
        random: Math.random,
        report: (fault) => faults.push(fault),
      });
      return { fields, faults };
    } catch (error) {
      if (untranslated) return { untranslated, faults };
      throw error;
    }
  };
}
