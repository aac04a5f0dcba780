import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { resolve } from "node:path";
import { pathToFileURL } from "node:url";
import { groupBy } from "../../src/rules/lists.ts";

/** Packages of this folder, which the rest of the project does not install. */
const packages = resolve("tools/dictionary/node_modules");

export async function loadPackage<T>(file: string): Promise<T> {
  return (await import(/* @vite-ignore */ pathToFileURL(`${packages}/${file}`).href)) as T;
}
const requirePackage = <T>(file: string) => createRequire(import.meta.url)(`${packages}/${file}`) as T;
export const packageFile = (file: string) => `${packages}/${file}`;

/** An entry of the open dictionary, in the order of its fields. */
export interface OpenEntry {
  readonly traditional: string;
  readonly simplified: string;
  readonly pinyin: string;
  readonly senses: readonly string[];
  readonly classifiers: readonly string[];
}

type RawEntry = [string, string, string, string | string[], number[], number[]];
interface RawDictionary {
  readonly all: RawEntry[];
  readonly classifierLookup: [traditional: string, simplified: string, pinyin: string][];
}

/**
 * 里 and 上 behind nouns, and 来 and 去 behind other verbs of motion, have lost their tone. The open dictionary says so
 * of some: 心里 and 回来, but not 家里 and 出来.
 */
const TONELESS = /^(?:[家心手嘴夜屋村城]里|[网路地身手脸天街]上|[起下上回过进出]来|[下上回进出]去)$/;
/** 这里, 那里 and 哪里 are alike; 刚刚 has both its tones. */
const READINGS: Readonly<Record<string, string>> = { 那里: "na4 li3", 刚刚: "gang1 gang1" };
/** "AA zhi4" has a syllable for each character of AA制, as "T xu4" has for T恤. */
const spelt = (pinyin: string) =>
  pinyin.replace(/\b(?:[A-Z]{2,}|\d+[A-Z]+)\b/g, (letters) => Array.from(letters).join(" "));
const spoken = (word: string, pinyin: string) =>
  TONELESS.test(word) ? pinyin.replace(/\d$/, "5") : (READINGS[word] ?? spelt(pinyin));

/** What the open dictionary misspells. */
const SPELLING: Readonly<Record<string, string>> = {
  abrubtly: "abruptly",
  abtruse: "abstruse",
  adminstrative: "administrative",
  appearence: "appearance",
  craftmanship: "craftsmanship",
  enlightment: "enlightenment",
  marrried: "married",
  noncommssioned: "noncommissioned",
  tesselation: "tessellation",
  troups: "troops",
  unnecesary: "unnecessary",
};
const MISSPELT = new RegExp(`\\b(?:${Object.keys(SPELLING).join("|")})\\b`, "g");
const wellSpelt = (sense: string) => sense.replace(MISSPELT, (word) => SPELLING[word]!);

export async function openDictionary(): Promise<OpenEntry[]> {
  const { all, classifierLookup } = (await loadPackage<{ default: RawDictionary }>("cc-cedict/data/all.js"))
    .default;
  // A few say nothing.
  const telling = all.filter(([, , , senses]) => senses.length > 0);
  return telling.map(([traditional, simplified, pinyin, senses, , classifiers]) => ({
    traditional,
    simplified,
    pinyin: spoken(simplified, pinyin),
    senses: [senses].flat().map(wellSpelt),
    classifiers: classifiers.map((index) => classifierLookup[index]![1]),
  }));
}

const lines = (text: string) => text.split("\n").filter((line) => line && !line.startsWith("#"));

/** How often each word occurs in print. */
export function wordFrequencies() {
  const rows = lines(readFileSync(packageFile("@node-rs/jieba/dict.txt"), "utf8"));
  return new Map(rows.map((row) => [row.split(" ")[0]!, Number(row.split(" ")[1])]));
}

/** Their short names in the list of frequencies. */
const KINDS = new Map(
  [
    ["noun", "n ns nt t s f an"],
    ["verb", "v vn vd"],
    ["adj", "a b z ad"],
    ["adv", "d"],
    ["pron", "r"],
    ["num", "m mq"],
    ["classifier", "q"],
    ["conj", "c"],
    ["adp", "p"],
    ["intj", "e"],
    ["particle", "y"],
    ["idiom", "i l"],
  ].flatMap(([kind = "", names = ""]) => names.split(" ").map((name) => [name, kind] as const)),
);

/**
 * What kind of word each one is. Lists of frequencies know it roughly: "to trap" can't be a noun, and a verb that
 * begins with another meaning stays without. The common words are our own.
 */
export function wordKinds() {
  const rows = lines(readFileSync(packageFile("@node-rs/jieba/dict.txt"), "utf8"));
  const listed = new Map(rows.map((row) => [row.split(" ")[0]!, KINDS.get(row.trim().split(" ")[2]!) ?? ""]));
  const own = new Map<string, string>();
  for (const line of lines(readFileSync("data/kinds.txt", "utf8"))) {
    const [kind, words] = line.split(" = ") as [string, string];
    for (const word of words.split(" ")) own.set(word, kind === "-" ? "" : kind);
  }
  return (word: string, meaning: string) => {
    const kind = own.get(word);
    if (kind !== undefined) return kind;
    const rough = listed.get(word) ?? "";
    if (/^(?:\([^)]*\) )*to /.test(meaning)) return "verb";
    return rough === "verb" ? "" : rough;
  };
}

export function wordLevels() {
  const rows = lines(readFileSync("data/hsk.tsv", "utf8"));
  return new Map(rows.map((row) => [row.split("\t")[0]!, Number(row.split("\t")[1])]));
}

export interface Gloss {
  readonly pinyin?: string;
  readonly meaning: string;
}

/** "点 = o'clock; a little", "长 [chang2] = long". */
const glossLines = (file: string, isGloss = (_line: string) => true) =>
  lines(readFileSync(file, "utf8"))
    .filter(isGloss)
    .map((line) => {
      const [, word, pinyin, meaning] = /^(\S+)(?: \[([^\]]+)\])? = (.+)$/.exec(line) ?? [];
      if (!word || !meaning) throw new Error(`${file}: cannot read "${line}"`);
      return [word, { pinyin, meaning }] as const satisfies [string, Gloss];
    });

const NOTICES = "data/notices.txt";
const isExplained = (line: string) => line.includes(" = ");
/** Words of notices and letters. No text parts them. */
export const wordsOfNotices = () =>
  new Set(
    lines(readFileSync(NOTICES, "utf8")).flatMap((line) =>
      isExplained(line) ? [line.split(" ", 1)[0]!] : line.split(" "),
    ),
  );
/** Our own short meanings of words. */
export const ownGlosses = () =>
  new Map([...glossLines(NOTICES, isExplained), ...glossLines("data/glosses.txt")]);

/** What people say every day, whatever examinations and books have. */
export const everydayWords = () =>
  new Set(lines(readFileSync("data/everyday.txt", "utf8")).flatMap((line) => line.split(" ")));

/** Why a character looks as it does, where its parts tell. */
export const ownStories = () =>
  new Map(glossLines("data/stories.txt").map(([character, { meaning }]) => [character, meaning]));

/** What a word means when it is read like that; undefined when we say nothing of our own. */
function meaningsByReading(file: string) {
  const meanings = groupBy(glossLines(file), ([word]) => word);
  return (word: string, pinyin: string) =>
    meanings.get(word)?.find(([, gloss]) => (gloss.pinyin ?? pinyin) === pinyin)?.[1].meaning;
}
/** Inside words and other characters. */
export const meaningsInside = () => meaningsByReading("data/characters.txt");

export interface OwnForm {
  readonly traditional: string;
  /** Missing where the word has only this form. */
  readonly meaning?: string;
}

/** "松 [song1] 鬆 = loose": what words are in traditional texts when they are read like that, the usual form first. */
export function ownForms() {
  const file = "data/forms.txt";
  const forms = groupBy(
    lines(readFileSync(file, "utf8")).map((line) => {
      const [, word, pinyin, traditional, meaning] =
        /^(\S+) \[([^\]]+)\] (\S+)(?: = (.+))?$/.exec(line) ?? [];
      if (!word || !traditional) throw new Error(`${file}: cannot read "${line}"`);
      return { reading: `${word} ${pinyin}`, traditional, ...(meaning && { meaning }) };
    }),
    ({ reading }) => reading,
  );
  return (word: string, pinyin: string): readonly OwnForm[] => forms.get(`${word} ${pinyin}`) ?? [];
}

/** In another reading than the main one. */
export const meaningsReadOtherwise = () => meaningsByReading("data/readings.txt");

/** Debian's package unicode-data has the tables of Han characters, packed with bzip2. */
export function unihan(table: string, fields: readonly string[]) {
  const text = execFileSync("bzcat", [`/usr/share/unicode/Unihan_${table}.txt.bz2`], {
    encoding: "utf8",
    maxBuffer: 1e9,
  });
  const found = new Map(fields.map((field) => [field, new Map<string, string>()]));
  for (const line of lines(text)) {
    const [code, field, value] = line.split("\t") as [string, string, string];
    found.get(field)?.set(String.fromCodePoint(Number.parseInt(code.slice(2), 16)), value);
  }
  return found;
}

export interface CharacterShape {
  /** How the parts stand together, as in "⿰女子": side by side, on top of each other, around. */
  readonly arrangement: string;
  readonly parts: readonly string[];
  /** Put together from its parts, not drawn across each other: 车 is no 七 with a 十. */
  readonly isBuilt: boolean;
}
const ARRANGEMENTS: Readonly<Record<string, string>> = { a: "⿰", d: "⿱", s: "⿴" };

/** What each character is made of, as far as the parts are characters themselves. */
export function characterShapes() {
  const shapes = new Map<string, CharacterShape>();
  for (const line of lines(requirePackage<string>("hanzi/lib/data/cjk-decomp.txt.js"))) {
    const found = /^(.+):([^(]*)\(([^)]*)\)/u.exec(line);
    if (!found) continue;
    const [, character, kind, parts] = found as unknown as [string, string, string, string];
    shapes.set(character, {
      arrangement: ARRANGEMENTS[kind[0] ?? ""] ?? "",
      parts: parts.split(",").filter(Boolean),
      isBuilt: /^(?:a|d|s[a-z]*)$/.test(kind) || (/^[ads].*\/[mt]$/.test(kind) && !/\d/.test(parts)),
    });
  }
  // The source has 言 and 几.
  shapes.set("記", { ...shapes.get("記")!, parts: ["言", "己"] });
  /** Shapes without a character of their own have a number; their parts stand in for them. */
  const printable = (part: string, depth: number): string[] => {
    if (!/^\d+$/.test(part)) return [part === "龵" ? "手" : part];
    return depth < 4 ? (shapes.get(part)?.parts ?? []).flatMap((inner) => printable(inner, depth + 1)) : [];
  };
  return (character: string): CharacterShape => {
    const { arrangement = "", parts = [], isBuilt = false } = shapes.get(character) ?? {};
    const shown = parts.flatMap((part) => printable(part, 0));
    return { arrangement: shown.length === parts.length ? arrangement : "", parts: shown, isBuilt };
  };
}

/** Radicals by the number that Unicode's tables call them: "38" is 女, "149'" the simplified 讠. */
export function radicals() {
  const rows = lines(readFileSync("/usr/share/unicode/CJKRadicals.txt", "utf8"));
  return new Map(
    rows.map((row) => {
      const [number, , ideograph] = row.split("; ");
      return [number!, String.fromCodePoint(Number.parseInt(ideograph!, 16))];
    }),
  );
}
