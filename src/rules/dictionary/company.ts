/** Reads data/meanings.txt, whose head tells how its rows are written, and finds the row that decides about a word. */

import MEANINGS from "../../../data/meanings.txt?raw";
import { groupBy } from "../lists.ts";
import { isPersonsName, isSurname } from "./names.ts";
import { CLOSING, counts, isEdge, type Near } from "./near.ts";
import type { WordBook } from "./wordBook.ts";

export interface Row {
  readonly word: string;
  /** Empty where nothing is said of the word. */
  readonly meaning: string;
  /** In this sentence the row decides. */
  readonly sentence: string;
  readonly fits: Fits;
  /** Tells what is done by a thing, and needn't stand beside it. */
  readonly fitsThing?: Fits | undefined;
}
interface Place {
  readonly words: readonly string[];
  readonly index: number;
  readonly near: Near;
  /** What A and B stand for. */
  readonly same?: Readonly<Record<string, string>>;
}
type Fits = (place: Place) => boolean;
type Test = (word: string, near: Near) => boolean;
/** All that a pattern asks for stands there, from a word on in one direction. */
type Way = (at: number, place: Place) => boolean;

/** In words. */
const FAR = 50;
const ENDS_SENTENCE = /^[。！？!?…]/;

const ofKind =
  (kind: string): Test =>
  (word, { kindOf }) =>
    kindOf(word) === kind;
/** Kinds that the grammar tells. All others stand at the beginning of the table. */
const GRAMMAR: Readonly<Record<string, Test>> = {
  VERB: ofKind("verb"),
  NOUN: ofKind("noun"),
  ADJ: ofKind("adj"),
  ADV: ofKind("adv"),
  MEASURE: ofKind("classifier"),
  PREPOSITION: ofKind("adp"),
  PRONOUN: ofKind("pron"),
  DET: ofKind("det"),
  OTHER: ofKind(""),
  ONE: (word) => word.length === 1,
  TWICE: (word) => /^(.)\1(?:(.)\2)?$/u.test(word),
  NUMBER: (word) => /^(?:[一两二三四五六七八九十百千万几半每零]+|\d+)$/.test(word),
  COUNT: counts,
  SURNAME: isSurname,
  NAME: (word, { find }) => !find(word) && isPersonsName(word),
};

/** "外卖 *面 下*": words, ends and beginnings. */
function wordsIn(list: readonly string[]): (word: string) => boolean {
  const whole = new Set(list.filter((one) => !one.includes("*")));
  const parts = list
    .filter((one) => one.includes("*"))
    .map((one) => one.replaceAll("*", one.length > 1 ? ".*" : ".+"));
  const part = new RegExp(`^(?:${parts.join("|")})$`, "u");
  return parts.length > 0 ? (word) => whole.has(word) || part.test(word) : (word) => whole.has(word);
}

/** "soup, ice cream, *汤 外卖 but not 喝汤": English words end with a comma. Whatever isn't done can be such a thing. */
function toldKind(told: string): Test {
  const [members = "", others] = told.split(" but not ");
  const english = [...members.matchAll(/([^,]+), /g)].map(([, word]) => word!);
  const list = members.split(", ").at(-1)!.split(" ");
  const [listed, isLike] = [new Set(list), lazily(() => testOf(list.join("/")))];
  const isOther = others ? lazily(() => testOf(others.split(" ").join("/"))) : () => false;
  const isMeant = new RegExp(
    `^(?:\\([^)]*\\) )?(?:(?!to )[\\w'’-]+ ){0,4}(?:${english.join("|")})(?= (?:in|of|for|with|on|made|from)\\b| ?\\(|$)`,
    "i",
  );
  const isOne: Test = (word, near) => {
    if (isOther(word, near)) return false;
    if (listed.has(word)) return true;
    const { kind = "", senses: [[first = ""] = []] = [] } = near.find(word) ?? {};
    const isDone = english.length > 0 && (/^(?:verb|adj|adv)$/.test(kind) || first.startsWith("to "));
    if (isDone || isLike(word, near)) return !isDone;
    // A single character is mostly what comes first: 面 is a face and noodles.
    const meanings = first.split(/[;,] /).slice(0, word.length > 1 ? 3 : 1);
    return english.length > 0 && meanings.some((meaning) => isMeant.test(meaning));
  };
  const known = new WeakMap<WordBook["find"], Map<string, boolean>>();
  return (word, near) => {
    let asked = known.get(near.find);
    if (!asked) known.set(near.find, (asked = new Map()));
    let is = asked.get(word);
    if (is === undefined) asked.set(word, (is = isOne(word, near)));
    return is;
  };
}
/** One kind may be told by others. */
function lazily(make: () => Test): Test {
  let made: Test | undefined;
  return (...asked) => (made ??= make())(...asked);
}

const LINES = MEANINGS.split("\n").filter((line) => line && !line.startsWith("#"));
const KIND = /^([A-Z]+): (.*)$/;
const KINDS = new Map<string, Test>([
  ...Object.entries(GRAMMAR),
  ...LINES.flatMap((line) => {
    const [, name, told] = KIND.exec(line) ?? [];
    return name && told ? [[name, toldKind(told)] as const] : [];
  }),
]);

/** "面/饭", "FOOD", "VERB&ONE/准备", "VERB!是/有". */
function testOf(text: string): Test {
  const [, members = "", others] = /^([^!]+)(?:!(.+))?$/.exec(text)!;
  if (others) {
    const [is, isnt] = [testOf(members), testOf(others)];
    return (word, near) => is(word, near) && !isnt(word, near);
  }
  if (members.includes("&")) {
    const all = members.split("&").map(testOf);
    return (word, near) => all.every((is) => is(word, near));
  }
  const list = members.split("/");
  const kinds = list.flatMap((one) => KINDS.get(one) ?? []);
  const isWord = list.includes("*") ? () => true : wordsIn(list.filter((one) => !KINDS.has(one)));
  // Marks are of no kind, and no "any word".
  return (word, near) =>
    (!list.includes("*") && isWord(word)) ||
    (!isEdge(word) && (list.includes("*") || kinds.some((is) => is(word, near))));
}

/** One sign of a pattern, and what comes behind it. */
function wayOf(sign: string, step: 1 | -1, next: Way): Way {
  const wordAt = (at: number, { words }: Place) => words[at] ?? "";
  if (sign === "。")
    return (at, place) => {
      const isClosing = step > 0 && CLOSING.test(wordAt(at, place)) && isEdge(wordAt(at + 1, place));
      return (isClosing || isEdge(wordAt(at, place))) && next(at, place);
    };
  if (/^[AB]$/.test(sign))
    return (at, place) => {
      const word = wordAt(at, place);
      const same = { [sign]: word, ...place.same };
      return !isEdge(word) && same[sign] === word && next(at + step, { ...place, same });
    };
  if (/^(?:…+|\(.+\))$/.test(sign)) {
    const isPassed: Test =
      sign === "…"
        ? (word) => !isEdge(word)
        : sign === "……"
          ? (word) => step < 0 || !ENDS_SENTENCE.test(word)
          : testOf(sign.slice(1, -1));
    return (start, place) => {
      for (let at = start; Math.abs(at - start) < FAR; at += step) {
        if (next(at, place)) return true;
        const word = wordAt(at, place);
        if (word === "" || !isPassed(word, place.near)) return false;
      }
      return false;
    };
  }
  if (sign.startsWith("!")) {
    const isnt = testOf(sign.slice(1));
    return (at, place) => {
      const word = wordAt(at, place);
      return isEdge(word) ? next(at, place) : !isnt(word, place.near) && next(at + step, place);
    };
  }
  const is = testOf(sign);
  return (at, place) => {
    const word = wordAt(at, place);
    return word !== "" && is(word, place.near) && next(at + step, place);
  };
}

function patternOf(text: string): Fits {
  const signs = text.split(" ");
  const here = signs.indexOf("_");
  const before = signs.slice(0, Math.max(0, here)).reduce<Way>(
    (next, sign) => wayOf(sign, -1, next),
    () => true,
  );
  const after = signs.slice(here + 1).reduceRight<Way>(
    (next, sign) => wayOf(sign, 1, next),
    (_, place) => before(place.index - 1, place),
  );
  if (here >= 0) return (place) => after(place.index + 1, place);
  return (place) => {
    const { words, index, near } = place;
    const start = words.slice(0, index).findLastIndex(isEdge) + 1;
    const part = words.slice(start, index + 1 + near.rest.length);
    return part.some((_, at) => after(start + at, place));
  };
}

/** "P & not Q , R". */
function fitsOf(text: string): Fits {
  const either = text.split(" , ").map((pattern) => {
    const all = pattern.split(" & ").map((part): Fits => {
      const fits = patternOf(part.replace(/^not /, ""));
      return part.startsWith("not ") ? (place) => !fits(place) : fits;
    });
    return (place: Place) => all.every((fits) => fits(place));
  });
  return (place) => either.some((fits) => fits(place));
}

const TEXTS = groupBy(
  LINES.filter((line) => !KIND.test(line)).map((line) => line.split(" | ")),
  ([word]) => word!,
);
const rows = new Map<string, readonly Row[]>();
/** In their order, read when a text has the word for the first time. */
function rowsOf(asked: string): readonly Row[] {
  const known = rows.get(asked);
  const texts = TEXTS.get(asked);
  if (known || !texts) return known ?? [];
  const read = texts.map(([word = "", meaning = "", around = "", sentence = ""]): Row => {
    const things = around.split(" , ").filter((pattern) => !pattern.split(" ").includes("_"));
    const isDone = meaning.startsWith("to ") && things.length > 0;
    return {
      word,
      meaning,
      sentence,
      fits: fitsOf(around),
      fitsThing: isDone ? fitsOf(things.join(" , ")) : undefined,
    };
  });
  rows.set(asked, read);
  return read;
}
export const allRows = (): readonly Row[] => [...TEXTS.keys()].flatMap(rowsOf);

/** The row of the table that decides what a word means there. */
export function rowFor(words: readonly string[], index: number, near: Near): Row | undefined {
  const possible = rowsOf(words[index]!);
  if (possible.length === 0) return undefined;
  const place = { words, index, near };
  const found = possible.find(({ fits }) => fits(place));
  if (found || near.said === "" || near.rest.some((word) => near.kindOf(word) === "noun")) return found;
  // 密码 太 长， 我 输 了 三 遍: what it is done with was said before the comma.
  const said = near.said.trim().split(" ");
  const there = { words: said, index: 0, near: { ...near, rest: said.slice(1) } };
  return possible.find(({ fitsThing }) => fitsThing?.(there));
}
