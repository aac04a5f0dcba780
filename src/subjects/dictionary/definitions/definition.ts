/**
 * The small notation of definitions.
 *
 *     [noun] drum (to beat on) see 樂|乐[yue4]
 *
 * starts with a tag, has a note in brackets, and refers to another word by its traditional form, its simplified
 * form and its reading. "//" stands for a word that the record keeps beside the text.
 */

import { shownPinyin } from "../../../rules/chinese/pinyin.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import type { InlineWord, WordDetails, WordEntry, WordReading } from "../../../rules/words/words.ts";

interface DefinitionRun {
  readonly text: string;
  readonly role: "definition" | "note" | "link" | "pinyin";
  /** Opens at a tap. */
  readonly here?: WordHere;
}

const TAG = /^\s*(?:<([^>]+)>|\[([^\]]+)\])/;
const REGIONS = /^(?:(?:Taiwan|Hong Kong|Macau|Malaysia),? ?)+$/;

/** Kinds of references: they are part of the text, not labels of the sense. */
const REFERENCE_LABELS = [
  "see",
  "used in",
  "abbr. for",
  "abbr. to",
  "also written",
  "also called",
  "also known as",
];
export const labelsOf = ({ topic, type = [] }: WordEntry) => [
  ...(topic ? [topic] : []),
  ...type.filter((label) => !REFERENCE_LABELS.includes(label)),
];
export const referenceLabels = ({ type = [] }: WordEntry) =>
  REFERENCE_LABELS.filter((label) => type.includes(label));

/** Shown only to learners who want to see such words. */
export const isVulgar = ({ type = [] }: WordEntry) => type.includes("vulgar");

/** In place of the meanings of a word that has no others. */
export const ONLY_SENSITIVE = "Hidden: turn on “Sensitive words” in the settings to see what it means.";

interface Bracket {
  readonly start: number;
  readonly end: number;
}

/** The outermost brackets. Anyone who removes one removes it whole; a bracket that never closes is text. */
function brackets(text: string): Bracket[] {
  const brackets: Bracket[] = [];
  const open: number[] = [];
  for (let at = 0; at < text.length; at++) {
    if (text[at] === "(") open.push(at);
    if (text[at] !== ")" || open.length === 0) continue;
    const start = open.pop()!;
    while (brackets.length > 0 && brackets.at(-1)!.start > start) brackets.pop();
    brackets.push({ start, end: at + 1 });
  }
  return brackets;
}

/** Takes the tag and the longer notes out of a raw text: the definition itself stays short. */
export function parseRawDefinition(raw: string): Pick<WordEntry, "tag" | "english" | "detail"> {
  const [whole = "", angled, squared] = TAG.exec(raw) ?? [];
  const tag = angled ?? squared;
  const text = raw.slice(whole.length);
  let english = "";
  const detail: string[] = [];
  let last = 0;
  for (const { start, end } of brackets(text)) {
    const note = text.slice(start + 1, end - 1);
    if (!note.trim().includes(" ")) continue;
    detail.push(REGIONS.test(note) ? `(${note})` : note);
    english += text.slice(last, start);
    last = end;
  }
  english = (english + text.slice(last))
    .replace(/ {2,}/g, " ")
    .replace(/ (?=[;,.])/g, "")
    // A note that stood alone between them leaves its marks behind.
    .replace(/^[\s;,]+|[\s;,]+$/g, "");
  return {
    english,
    ...(tag && tag !== "x" && { tag }),
    ...(detail.length > 0 && { detail }),
  };
}

/** The senses of a reading as they are shown. Those that matter most are our own few words and stay whole. */
export const sensesOf = ({ main = [], entries }: WordReading): WordEntry[] => [
  ...main.map((sense) => (/^\([^()]*\)$/.test(sense.english ?? "") ? readable(sense) : sense)),
  ...entries.map(readable),
];

const meaningsOf = (english = "") =>
  english
    .toLowerCase()
    .split(/[;,/]/)
    .map((meaning) => meaning.replace(/\([^()]*\)|^\s*to /g, "").trim());

/** The first definition says no more and no less: "birthday" needs no label beside it. */
export function isSaidFirst({ primary, readings }: WordDetails, here: string): boolean {
  const reading = readings[primary.pinyin ?? ""] ?? Object.values(readings)[0];
  const first = meaningsOf(reading && sensesOf(reading)[0]?.english);
  return meaningsOf(here).every((meaning) => first.includes(meaning));
}

/** A text straight from the dictionary, taken apart. */
export function readable(sense: WordEntry): WordEntry {
  if (!sense.english || sense.detail || sense.inline) return sense;
  const parsed = parseRawDefinition(sense.english);
  // Without its notes "whole; (before a measure word) whole" says the same twice.
  const english = [...new Set(parsed.english?.split("; "))].join("; ");
  return { ...sense, ...parsed, english };
}

/** Chinese characters, also with letters or digits among them: T恤, 3D打印. */
const WORD = String.raw`[\p{Script=Han}A-Z0-9·〇]*\p{Script=Han}[\p{Script=Han}A-Z0-9·〇，]*`;
const REFERENCE = new RegExp(
  String.raw`(?:(?<traditional>${WORD})\|)?(?<word>${WORD})(?:\[(?<reading>[^\]]+)\])?|\[(?<alone>[^\]]+)\]|(?<place>//)`,
  "gu",
);

interface Script {
  /** Only for learners of traditional characters. */
  readonly traditionalOf?: (simplified: string) => string | undefined;
}

/** Cuts a text into pieces that look and act apart. Joined again, they are the whole text. */
export function definitionRuns(
  text: string,
  { traditionalOf }: Script = {},
  inline: readonly InlineWord[] = [],
): DefinitionRun[] {
  const runs: DefinitionRun[] = [];
  const notes = brackets(text);
  const words = [...inline];
  const add = (run: DefinitionRun) => {
    const before = runs.at(-1);
    if (run.text === "") return;
    if (before && before.role === run.role && !run.here && !before.here) {
      runs[runs.length - 1] = { ...before, text: before.text + run.text };
    } else runs.push(run);
  };
  const addPlain = (from: number, to: number) => {
    let at = from;
    for (const { start, end } of notes) {
      if (end <= at || start >= to) continue;
      add({ role: "definition", text: text.slice(at, Math.max(at, start)) });
      add({ role: "note", text: text.slice(Math.max(at, start), Math.min(end, to)) });
      at = Math.min(end, to);
    }
    add({ role: "definition", text: text.slice(at, to) });
  };
  const addWord = (simplified: string, traditional?: string, pinyin?: string) => {
    const written = traditionalOf ? (traditional ?? traditionalOf(simplified) ?? simplified) : simplified;
    const here = { word: simplified, pinyin: shownPinyin(pinyin ?? ""), form: traditional ?? "" };
    add({ role: "link", text: written, here });
    if (here.pinyin) add({ role: "pinyin", text: ` ${here.pinyin}`, here });
  };

  let last = 0;
  for (const match of text.matchAll(REFERENCE)) {
    const { traditional, word, reading, alone, place } = match.groups!;
    const named = place && words.shift();
    if (place && !named) continue;
    addPlain(last, match.index);
    last = match.index + match[0].length;
    if (named) addWord(named.simplified, named.traditional, named.pinyin);
    else if (word) addWord(word, traditional, reading);
    else if (alone) add({ role: "pinyin", text: shownPinyin(alone) });
  }
  addPlain(last, text.length);
  return runs;
}
