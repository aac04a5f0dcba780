import type { Data } from "../../cloud/documents.ts";
import { type Dictionary, openSimplifier, remembering, wordBookOf } from "../../rules/dictionary/index.ts";
import { healText, type StoredText } from "../migrations/healText.ts";
import type { Language } from "./describeLine.ts";
import { finishArticle } from "./finishArticle.ts";
import { type Edits, type JoinedEdits, joinEdits } from "./joinEdits.ts";
import { type Translated, translateLines } from "./translateLines.ts";

interface Unfinished {
  readonly id: string;
  readonly document: Data;
  readonly readsTraditional: boolean;
  /** Of the sentences that were missing theirs, undefined where there is none. */
  readonly translations?: readonly (string | undefined)[];
}

/** The fields that the text lacked, or first the sentences to translate. */
interface Finished {
  readonly fields?: Data;
  readonly untranslated?: readonly string[];
  readonly faults: readonly string[];
}

/**
 * What the server works out about texts. How long that takes depends on what people wrote: it is done in a thread of its
 * own, and asks nobody else.
 */
export interface Workshop {
  finish(text: Unfinished): Promise<Finished>;
  join(edits: Edits): Promise<JoinedEdits>;
  heal(text: StoredText): Promise<Data | undefined>;
  translate(lines: Translated): Promise<Data | undefined>;
}

export const languageOf = (dictionary: Dictionary): Language => ({
  dictionary,
  book: wordBookOf(dictionary),
  ...openSimplifier(dictionary),
});

export const openWorkshop = (language: Language): Workshop => ({
  finish: (text) => finish(text, language),
  join: async (edits) => joinEdits(edits, language),
  heal: async (text) => healText(text, language),
  translate: async (lines) => translateLines(lines, language.book),
});

async function finish(
  { id, document, readsTraditional, translations }: Unfinished,
  language: Language,
): Promise<Finished> {
  const faults: string[] = [];
  let untranslated: readonly string[] | undefined;
  try {
    const fields = await finishArticle(id, document, {
      language: { ...language, book: remembering(language.book) },
      async translate(sentences) {
        if (translations) return translations;
        untranslated = sentences;
        throw new Error("The translations are missing");
      },
      readsTraditional,
      random: Math.random,
      report: (fault) => faults.push(fault),
    });
    return { fields, faults };
  } catch (error) {
    if (untranslated) return { untranslated, faults };
    throw error;
  }
}
