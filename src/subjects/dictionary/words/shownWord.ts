import { cleanDefinition } from "../../../controls/index.ts";
import type { DictionaryEntry } from "../../../rules/dictionary/index.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { ONLY_SENSITIVE } from "../definitions/definition.ts";

/** What a row or card shows of a word, wherever it comes from. */
interface ShownWord {
  readonly simplified: string;
  readonly traditional?: string;
  readonly pinyin: string;
  /** 0 for none. */
  readonly hskLevel: number;
  readonly meanings: readonly string[];
}

/** A row shows the word itself also while the dictionary hasn't told the rest of it. */
export type WordInRow = Pick<ShownWord, "simplified" | "hskLevel"> & Partial<ShownWord>;

const MOST_MEANINGS = 5;
/** Remarks about the entry, which a row has no room for. */
const REMARK = /^(?:.{0,15} pr\. |see |surname |also written )/;

/** The first meanings: our own few words as they are, then those of the dictionary, remarks only if need be. */
function short(own: readonly string[], meanings: readonly string[]) {
  const telling = meanings.filter((meaning) => !REMARK.test(meaning));
  const others = own.length + telling.length > 0 ? telling : meanings;
  const shownParts = new Set<string>();
  // "row; line" says nothing new after "row; line; trade".
  const isNew = (meaning: string) => {
    const before = shownParts.size;
    for (const part of meaning.split("; ")) shownParts.add(part);
    return shownParts.size > before;
  };
  return [...own, ...others.map(cleanDefinition)].filter(isNew).slice(0, MOST_MEANINGS);
}

interface ReadingSettings {
  readonly sensitiveWords: boolean;
  readonly charSelection: "simplified" | "traditional";
}

/** Who reads traditional characters sees 鬆 or 松, and needs what only that one means. */
export function wordFromEntry(
  entry: DictionaryEntry,
  { sensitiveWords: showSensitive, charSelection }: ReadingSettings,
): ShownWord {
  const { simplified, traditional, pinyin, hskLevel = 0, sensitive, formSenses } = entry;
  const apart = charSelection === "traditional" ? formSenses : undefined;
  const [gloss, senses] = apart ? [apart[0], apart.slice(1)] : [entry.gloss, entry.senses];
  // What a beginner needs to know fits into our own few words.
  const others = [...(gloss ? [] : senses), ...(showSensitive ? sensitive : [])];
  const meanings = short(gloss ? [gloss] : [], others);
  const isHidden = meanings.length === 0 && sensitive.length > 0;
  return { simplified, traditional, pinyin, hskLevel, meanings: isHidden ? [ONLY_SENSITIVE] : meanings };
}

/** With the few words that exercises ask for. */
export const wordFromDetails = ({ word, traditional, primary, hskLevel }: WordDetails): ShownWord => ({
  simplified: word,
  traditional,
  pinyin: primary.pinyin ?? "",
  hskLevel,
  meanings: primary.english ? [cleanDefinition(primary.english)] : [],
});
