import type { DictionaryEntry } from "../../content/dictionary/index.ts";
import type { WordDetails } from "../../content/words.ts";

/** What a row or card shows of a word, wherever it comes from. */
export interface ShownWord {
  readonly simplified: string;
  readonly traditional?: string;
  readonly pinyin: string;
  /** 0 for none. */
  readonly hskLevel: number;
  readonly meanings: readonly string[];
}

const MOST_MEANINGS = 5;
/** Remarks about the entry, which a row has no room for. */
const REMARK = /^(?:.{0,15} pr\. |see |surname |also written )/;

/** The first meanings; remarks only when there is nothing else. */
function short(meanings: readonly string[]) {
  const telling = meanings.filter((meaning) => !REMARK.test(meaning));
  return (telling.length > 0 ? telling : meanings).slice(0, MOST_MEANINGS);
}

export function wordFromEntry(entry: DictionaryEntry, showSensitive = false): ShownWord {
  const { simplified, traditional, pinyin, hskLevel = 0, gloss, senses, sensitive } = entry;
  // What a beginner needs to know fits into our own few words.
  const telling = gloss ? [gloss] : senses;
  const meanings = showSensitive ? [...telling, ...sensitive] : telling;
  return { simplified, traditional, pinyin, hskLevel, meanings: short(meanings) };
}

export function wordFromDetails({ word, traditional, primary, readings, hskLevel }: WordDetails): ShownWord {
  const reading = readings[primary.pinyin ?? ""];
  const senses = [...(reading?.main ?? []), ...(reading?.entries ?? [])];
  const meanings = senses.flatMap(({ english, detail = [] }) => (english ? [english] : detail));
  const pinyin = primary.pinyin ?? "";
  return { simplified: word, traditional, pinyin, hskLevel, meanings: short(meanings) };
}
