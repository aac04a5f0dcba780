import { escaped } from "../patterns.ts";
import { pinyinNumbersToMarks } from "../pinyin.ts";
import type { WordMeaning } from "../texts.ts";
import { counts } from "./readings.ts";
import type { KnownWord, WordBook } from "./wordBook.ts";

/** Names are no words to learn: their readings begin with a capital, as do those of 中国 and 星期天. */
export const isVocabulary = (word: string, reading: string, known: KnownWord | undefined) =>
  /\p{Script=Han}/u.test(word) && (!/^\p{Lu}/u.test(reading) || known?.isListed === true);

/**
 * What a word means in this very line: the sense whose English stands in the translation. Without a hit the word's
 * own entry is the better guide.
 */
export function meaningHere(
  senses: readonly string[],
  pinyin: string,
  translation: string,
): WordMeaning | undefined {
  for (const sense of senses.flatMap((text) => text.split(/[;,]/)).map((text) => text.trim())) {
    const core = sense
      .replace(/\([^)]*\)/g, "")
      .trim()
      .replace(/^(?:to be|to|an?|the) /, "");
    if (core.length < 2) continue;
    const found = new RegExp(`(?<![a-z])${escaped(core)}(?:s|es|ed|ing)?(?![a-z])`, "i").exec(translation);
    if (found) return { here: found[0], pinyin, tag: "", english: sense };
  }
  return undefined;
}

/** No meanings: "CL:個|个[ge4]", "also pr. [fu4 qin5]", "surname Wang". */
const REMARK = /^(?:CL:|see |also |(?:two-character )?surname |(?:old )?variant |abbr\. )/;

/** The first thing that a word means, as short as it can be said. */
export const briefly = (senses: readonly string[]): string =>
  senses
    .filter((sense) => !REMARK.test(sense))
    .map((sense) =>
      sense
        .replace(/\([^)]*\)/g, "")
        .split(/[;,]/)[0]!
        .trim(),
    )
    .find((sense) => sense !== "") ?? "";

/**
 * What stands for a word in a line that is told word by word; empty for words that only hold others together, as
 * measure words do. Names are told as they are read.
 */
export function glossOf(
  word: string,
  reading: string,
  before: string,
  { find }: Pick<WordBook, "find">,
): string {
  const known = find(word);
  const inParts = () => Array.from(word, (part) => briefly(find(part)?.senses ?? []));
  if (!known) {
    if (counts(word)) return inParts().join(" ");
    const isDoubledVerb = /^(.)\1$/u.test(word) && find(word.charAt(0))?.kind === "verb";
    return isDoubledVerb ? inParts()[0]! : reading;
  }
  const { senses, readings, kind } = known;
  const [usual = ""] = readings;
  const isName = /^\p{Lu}/u.test(reading);
  if (isName && !/^\p{Lu}/u.test(usual)) return reading;
  const isGrammar = kind === "particle" || /^\([^)]*\)$/.test(senses[0] ?? "");
  // 只 after a number is read, and means, something else than "only".
  const isMeasure =
    counts(before) &&
    (/measure word/.test(senses[0] ?? "") || reading !== pinyinNumbersToMarks(usual).normalize("NFC"));
  return isGrammar || isMeasure ? "" : briefly(senses) || (isName ? reading : "");
}
