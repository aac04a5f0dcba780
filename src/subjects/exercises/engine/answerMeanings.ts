/** What a word means and how it sounds, in the short form that exercises show and compare. */

import { hereOf, type WordHere } from "../../../rules/words/wordHere.ts";
import type { WordDetails, WordEntry, WordIcon } from "../../../rules/words/words.ts";

const BRACKETS = /\([^)]+\)/g;
const LONG_BRACKETS = /\([^) ]+( [^) ]+)+\)/g;

/** Of 匹 "(measure word for horses, cloth); to match" the first meaning is all in brackets, and stays. */
const BETWEEN_SENSES = /; (?![^(]*\))/;

const tidy = (text: string, removed: RegExp) =>
  text
    .split(BETWEEN_SENSES)
    .map(
      (sense) =>
        sense
          .replace(removed, "")
          .replace(/ +(?=[ ;,])/g, "")
          .replace(/^[ ;,]+|[ ;,]+$/g, "") || sense,
    )
    .join("; ");

/** Without remarks in brackets, unless nothing would be left. In "as far as (sth) is concerned" they are none. */
export const shortMeaning = (english: string) =>
  tidy(english.replace(/\((sth|sb)\)(?= [a-z])/g, "$1"), BRACKETS);

/** Keeps single words in brackets: "to go (out)" is another answer than "to go". */
export const answerMeaning = (english: string) => tidy(english, LONG_BRACKETS);

const MOST_ON_TILE = 60;

/**
 * For a tile, which has room for three lines. The short ones among many senses say it best: of 成语 "idiom; proverb",
 * not "Chinese set expression, typically of 4 characters, often …".
 */
export function meaningOnTile(meaning: string) {
  if (meaning.length <= MOST_ON_TILE) return meaning;
  const [first = "", ...senses] = meaning.split("; ");
  const [start = ""] = first.split(/, | \(| – /);
  const fitting: string[] = [];
  for (const sense of [first, ...senses])
    if ([...fitting, sense].join("; ").length <= MOST_ON_TILE) fitting.push(sense);
  return fitting.join("; ") || start;
}

/** Where a word comes from or who says it is no part of what it means: "(loanword) chocolate". */
const LABEL = / ?\((?:loanword|coll\.|interj\.|onom\.|old|fig\.|lit\. and fig\.|idiom|computing|Tw)\)/g;

const isEnglish = (text: string) => !/\p{Script=Han}/u.test(text);

/** What a word means only beside another is not what it means: of 从来 "(with 不 or 没) never". */
const BESIDE = /^\(with [^()]*\p{Script=Han}[^()]*\)/u;

/**
 * Without labels, and without the dictionary's Chinese words, which may be the answer: "(person who does a job, as in
 * 服务员)".
 */
export const inEnglish = (text: string) =>
  text
    .split("; ")
    .filter((sense) => !BESIDE.test(sense))
    .join("; ")
    .replace(LABEL, "")
    .replace(/\(([^()]*)\)/g, (_, remark: string) => {
      const kept = remark.split(", ").filter(isEnglish).join(", ");
      return kept && `(${kept})`;
    })
    .split(/(?=[;,] )/)
    .filter(isEnglish)
    .join("")
    .replace(/^[;,] /, "")
    .trim();

export const meaningOf = ({ english, detail }: WordEntry) => inEnglish(english || (detail ?? []).join("\n"));

const entriesOf = ({ lead, primary, readings }: WordDetails) =>
  [lead, primary, ...Object.values(readings).flatMap(({ entries }) => entries)].filter(
    (entry) => entry !== undefined,
  );

/** Tone marks can be signs of their own or part of their letter, and names have capitals: for comparing. */
export const samePinyin = (pinyin: string) => pinyin.normalize("NFC").toLowerCase();

export const soundsLike = (word: WordDetails, pinyin: string) =>
  [word.lead?.pinyin, word.primary.pinyin, ...Object.keys(word.readings)].some(
    (reading) => reading && samePinyin(reading) === samePinyin(pinyin),
  );

/** What a text names one by one: "to know; to get to know (a person)" holds "know" and "get to know". */
const sensesIn = (english: string) =>
  answerMeaning(english)
    .toLowerCase()
    .split(/[;,\n]/)
    .map((sense) => sense.trim().replace(/^(to|an?|the|over) /, ""))
    .filter((sense) => sense !== "");

/** Says the one what the other says first, and nothing else: "to contact" of "to contact; connection"? */
export function isMainOf(english: string, all: string) {
  const [told, senses] = [sensesIn(english), sensesIn(all)];
  return told.includes(senses[0] ?? "") && told.every((sense) => senses.includes(sense));
}

function shareSense(entries: readonly WordEntry[], english: string) {
  const senses = new Set(entries.map(meaningOf).flatMap(sensesIn));
  return sensesIn(english).some((sense) => senses.has(sense));
}

/** Would this text be a right answer to what the word means? */
export const canMean = (word: WordDetails, english: string) => shareSense(entriesOf(word), english);

const isBound = ({ english = "" }: WordEntry) => english.startsWith("(bound form)");

/**
 * Would this word be a right answer to the text? A single character has dozens of meanings, and only the first ones come
 * to mind: 听 is also a can, and 有 "with" inside some words.
 */
export function isSaidAs(english: string, word: WordDetails) {
  const { lead, primary, readings } = word;
  if (word.word.length > 1) return canMean(word, english);
  const next = readings[primary.pinyin ?? ""]?.entries.find((entry) => !isBound(entry));
  return shareSense(
    [lead, primary, next].filter((entry) => entry !== undefined),
    english,
  );
}

/** Without what tells nobody apart: "to take photos (of sb)" and "to take a photo" are the same, and "for a long time" is "a long time". */
const gistsIn = (english: string) =>
  tidy(english, BRACKETS)
    .toLowerCase()
    .replaceAll("-", " ")
    .split(/[;,\n]/)
    .map((sense) =>
      sense
        .replace(/\b(?:to be|to|an?|the|over|very|sb|sth|some(?:body|one|thing)|one's|oneself)\b/g, "")
        .replace(/\b(\w{3,}[^s\W])s\b/g, "$1")
        .replace(/ +/g, " ")
        .trim()
        .replace(/^for (?=.)| (?:of|for|on|at|with|about)$/g, ""),
    )
    .filter((sense) => sense !== "");

/**
 * Nobody could tell which of the two is meant, so they never stand side by side. Whether an answer is right,
 * `canMean` tells.
 */
export function areNear(one: string, other: string) {
  const gists = new Set(gistsIn(one));
  return gistsIn(other).some((gist) => gists.has(gist));
}

/** Is this what the picture shows? It draws the first meaning: of 信 "letter; to believe" a letter. */
export const isDrawn = ({ definition }: WordIcon, english: string) =>
  areNear(english, definition.split(BETWEEN_SENSES)[0]!);

/**
 * The entry that exercises ask about: the one most people chose, when it says enough, otherwise the first that can be
 * said in English. Of 八卦 that isn't "the eight trigrams of 易经" but "gossip".
 */
export function askedEntry({ lead, primary, readings }: WordDetails): WordEntry {
  if (lead?.english && lead.pinyin) return lead;
  if (meaningOf(primary)) return primary;
  const others = readings[primary.pinyin ?? ""]?.entries ?? [];
  return others.find((entry) => !entry.type && meaningOf(entry)) ?? primary;
}

/** The word as exercises ask for it. */
export const hereAsked = (word: WordDetails): WordHere => ({
  ...hereOf(word),
  pinyin: askedEntry(word).pinyin ?? "",
});

/** The dictionary explains some words only by others: 身分 is a "variant of 身份". */
export const hasMeaning = (word: WordDetails) => meaningOf(askedEntry(word)) !== "";

/** Words in exercises have at most four characters: longer ones don't fit the tiles. */
export const isShort = (word: string) => word.length <= 4;
