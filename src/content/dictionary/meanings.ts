import { escaped } from "../patterns.ts";
import type { WordMeaning } from "../texts.ts";
import { shownPinyin } from "../pinyin.ts";
import { hasCapital, isSomebody } from "./names.ts";
import { counts } from "./readings.ts";
import { type KnownWord, sensesAs, type WordBook } from "./wordBook.ts";

/**
 * Names are no words to learn: their readings begin with a capital. Those of 中国 and 星期天 always do, that of 张 only
 * where somebody is called so.
 */
export const isVocabulary = (
  word: string,
  reading: string,
  known: Pick<KnownWord, "isListed" | "readings"> | undefined,
) =>
  /\p{Script=Han}/u.test(word) &&
  (!hasCapital(reading) || (known?.isListed === true && hasCapital(known.readings[0])));

/** No meanings: "CL:個|个[ge4]", "also pr. [fu4 qin5]", "surname Wang". */
const REMARK =
  /^(?:CL:|see |also |(?:two-character )?surname |(?:old )?variant |abbr\. |\((?:bound form|dialect|literary|old|Tw|slang)\b)/;

/** Not those inside brackets: "time (once, twice)" is one meaning. */
const BETWEEN_MEANINGS = /[;,](?![^(]*\))/;
const BRACKETS = /\([^)]*\)/g;

/** All that a word can mean, one by one: "to look", "to watch". */
const meaningsIn = (senses: readonly string[]) =>
  senses
    .filter((sense) => !REMARK.test(sense))
    .flatMap((sense) => sense.split(BETWEEN_MEANINGS))
    // "similar to modern 了[le5]" tells nobody anything.
    .filter((meaning) => !/\p{Script=Han}/u.test(meaning.replace(BRACKETS, "")))
    .map((meaning) => meaning.trim());

/** The first thing that a word means, as short as it can be said. */
export const briefly = (senses: readonly string[]): string =>
  meaningsIn(senses)
    .map((meaning) => meaning.replace(BRACKETS, "").trim())
    .find((meaning) => meaning !== "") ?? "";

/** "to stop" also stands in "stopped", "child" in no "used": only verbs have an -ed. */
function formsOf(meaning: string): RegExp | undefined {
  const [, to, core = ""] = /^(to be |to |an? |the )?(.*)$/.exec(meaning.replace(BRACKETS, "").trim())!;
  const [first = "", ...others] = core.split(/(?= )/).map(escaped);
  if (core.length < 2 || core === "to") return undefined;
  const last = first.at(-1)!;
  const endings =
    to === "to "
      ? `${first}(?:s|es|d|ed|ing|${last}ed|${last}ing)?|${first.slice(0, -1)}(?:ing|ied|ies)`
      : first;
  const plural = to !== "to " && core.length > 2 ? "(?:s|es)?" : "";
  return new RegExp(`(?<![a-z])(?:${endings})${others.join("")}${plural}(?![a-z])`, "i");
}

/**
 * What a word means in this very line: the meaning whose English stands in the translation. Without a hit the word's
 * own entry is the better guide.
 */
export function meaningHere(
  senses: readonly string[],
  pinyin: string,
  translation: string,
): WordMeaning | undefined {
  for (const english of meaningsIn(senses)) {
    const found = formsOf(english)?.exec(translation);
    if (found) return { here: found[0], pinyin, tag: "", english };
  }
  return undefined;
}

/** What a verb means with its object: 打 is "to play" in 打篮球, since 打球 is "to play ball". */
function withObject(
  senses: readonly string[],
  [verb, object]: readonly [string, string],
  find: WordBook["find"],
) {
  const together = find(verb + object) ?? find(verb + object.slice(-1));
  const meaning = together && meaningHere(senses, "", briefly(together.senses[0] ?? []))?.english;
  return meaning && briefly([meaning]);
}

/**
 * What stands for a word in a line that is told word by word; empty for words that only hold others together, as
 * measure words do. Names are told as they are read.
 */
export function glossOf(
  word: string,
  reading: string,
  [before, after]: readonly [before: string, after: string],
  { find }: Pick<WordBook, "find">,
): string {
  const known = find(word);
  const inParts = () => Array.from(word, (part) => briefly(find(part)?.senses[0] ?? []));
  if (!known) {
    if (counts(word)) return inParts().join(" ");
    const isDoubledVerb = /^(.)\1$/u.test(word) && find(word.charAt(0))?.kind === "verb";
    return isDoubledVerb ? inParts()[0]! : reading;
  }
  const { readings, kind } = known;
  const senses = sensesAs(known, reading);
  const [usual = ""] = readings;
  const isName = hasCapital(reading);
  if (isName && (!hasCapital(usual) || isSomebody(word, reading, readings.map(shownPinyin)))) return reading;
  const isGrammar = kind === "particle" || /^\([^)]*\)$/.test(senses[0] ?? "");
  // 只 after a number is read, and means, something else than "only".
  const isMeasure =
    counts(before) && (/measure word/.test(senses[0] ?? "") || reading !== shownPinyin(usual));
  if (isGrammar || isMeasure) return "";
  const asVerb = kind === "verb" && find(after)?.kind === "noun" && withObject(senses, [word, after], find);
  return asVerb || briefly(senses) || (isName ? reading : "");
}
