/**
 * What the words of a line mean in it, by its translation. The whole line is matched at once, and each English word
 * explains one Chinese word: 会 isn't "meeting" where 开会 is.
 */

import { lookUpIn } from "../lists.ts";
import type { WordMeaning } from "../texts/texts.ts";
import { onceIn } from "./doubled.ts";
import { type EnglishWord, englishWordsIn } from "./english.ts";
import { likelyMeaning } from "./likely.ts";
import { isVocabulary, meaningsIn } from "./meanings.ts";
import { among } from "./near.ts";
import { figureOf, isNumber } from "./numbers.ts";
import { GOING_ON, PRONOUNS, roleOf } from "./roles.ts";
import { type KnownWord, readingOf, sensesAs, type WordBook } from "./wordBook.ts";

/** So common in English that they tell something only beside the translation of a neighbour. */
const SMALL = among(
  "at in on to for of with and or by from as than about into up down out off over back away then so just also too only " +
    "still ever even all both some any more most much many very right have be do get go not no there it this that one a " +
    "the when while after before until",
);
const PREPOSITIONS = among(
  "at in on to for of with and or by from as than about into after before until over",
);
/** Verbs that say nothing without what follows them. */
const LIGHT = among(
  "make take give put set keep turn come bring hold let feel look become see pay use say stand burst find",
);
/** They stand behind a thing, and their English words before it. */
const PLACES = among("上 下 里 中 内 外");
const DETERMINERS = among("a an the my your his her its our their this that these those no some any");
/** May stand between a small word and what it belongs to: "at the station", "will be late". */
const PASSED_OVER = new Set([
  ...DETERMINERS,
  ...among("he she it we they i you be is am are was were been to very so really also still just"),
]);
/** "there is" is also said of what was there. */
const BASES: Readonly<Record<string, string>> = lookUpIn({ is: "be", did: "do" });
/** Somebody may write one word a thousand times: only so many places come into question for each word. */
const MOST_PLACES = 40;
/** 手 is a hand long before it is "(formal) to hold". */
const RARE = /^\((?:formal|literary|old|archaic|polite|dialect)\b/;
const PLACEHOLDER = /^(?:an?|the|sb|sth|one's|oneself|some(?:body|one|thing))$/;

/** English puts these first, wherever they stand in Chinese. */
const ASKS = /^(?:who|whose|what|where|when|why|how|which)$/;
const ENDS_SENTENCE = /^[。！？!?…]+$/;

/** One meaning of the dictionary, ready to be looked for. */
interface Meaning {
  readonly english: string;
  /** "to water" is something that one does. */
  readonly isDone: boolean;
  readonly words: readonly string[];
}

/** Words in the translation that may tell what the word at a place means. */
interface Match {
  readonly index: number;
  readonly english: string;
  readonly at: readonly number[];
  readonly worth: number;
  /** The translation has another form of it. */
  readonly isSaidOtherwise?: boolean;
}

/** Where the translation has one of our own words. */
interface Said {
  readonly meaning: Meaning;
  readonly at: readonly number[];
}

/** Where something stands in its sentence, from 0 to 1. */
interface Spot {
  readonly sentence: number;
  readonly at: number;
}

/** 至今 is "to this day". */
const IS_VERB = /^to (?!this |the |date$)(?:be )?/;

/** The words of a text come up again and again, and so do their senses. */
const prepared = new WeakMap<readonly string[], readonly Meaning[]>();
function meaningsOf(senses: readonly string[]): readonly Meaning[] {
  const known = prepared.get(senses);
  if (known) return known;
  const meanings = meaningsIn(senses).flatMap((english): Meaning[] => {
    const said = english.replace(/\([^)]*\)/g, " ").trim();
    const all = said
      .replace(IS_VERB, "")
      .replace(/(can)?n['’]t\b/g, "$1 not")
      .toLowerCase()
      .match(/[\p{L}\d][\p{L}\d'’-]*/gu);
    const telling = all?.filter((word) => !PLACEHOLDER.test(word)) ?? [];
    const words = (telling.length > 0 ? telling : (all ?? [])).map((word) => BASES[word] ?? word);
    return words.length > 0
      ? [{ english, isDone: IS_VERB.test(said) && !said.startsWith("to be "), words }]
      : [];
  });
  prepared.set(senses, meanings);
  return meanings;
}

function spotsOf(sentences: readonly number[]): Spot[] {
  const counts = new Map<number, number>();
  const indexes = sentences.map((sentence) => {
    const index = counts.get(sentence) ?? 0;
    counts.set(sentence, index + 1);
    return index;
  });
  return sentences.map((sentence, at) => ({ sentence, at: (indexes[at]! + 0.5) / counts.get(sentence)! }));
}

/** Where the words of both languages stand: in their sentences, if there are as many, otherwise in the line. */
function spotsBeside(words: readonly string[], english: readonly EnglishWord[]): [Spot[], Spot[]] {
  let sentence = 0;
  const sentences = words.map((word, index) => {
    const begins = ENDS_SENTENCE.test(words[index - 1] ?? "") && /\p{Script=Han}/u.test(word);
    return begins ? ++sentence : sentence;
  });
  const areSame = sentence === (english.at(-1)?.sentence ?? 0);
  return [
    spotsOf(areSame ? sentences : words.map(() => 0)),
    spotsOf(english.map((word) => (areSame ? word.sentence : 0))),
  ];
}

/** A translation mostly keeps the order of what is said, and nearly always the sentences. */
const apart = (one: Spot, other: Spot) =>
  Math.abs(one.at - other.at) + (one.sentence === other.sentence ? 0 : 0.6);

/** What each word of a line means in it; undefined where the translation doesn't tell. */
export const meaningsHere = (
  words: readonly string[],
  readings: readonly string[],
  translation: string,
  { find }: Pick<WordBook, "find">,
): (WordMeaning | undefined)[] => new MeaningMatcher(words, readings, translation, find).meanings();

class MeaningMatcher {
  readonly #words: readonly string[];
  readonly #readings: readonly string[];
  readonly #known: readonly (KnownWord | undefined)[];
  /** What their neighbours leave of the meanings of small words. */
  readonly #roles: readonly (readonly string[] | undefined)[];
  /** What they mostly mean there, if the translation says so. */
  readonly #likely: readonly (string | undefined)[];
  readonly #spots: readonly Spot[];
  readonly #translation: string;
  readonly #english: readonly EnglishWord[];
  readonly #isSmall: readonly boolean[];
  readonly #englishSpots: readonly Spot[];
  /** Where each form stands. */
  readonly #forms = new Map<string, number[]>();
  /** What was found for each place. */
  readonly #found: (Match | undefined)[] = [];
  /** The place that each English word explains. */
  readonly #explained: (number | undefined)[] = [];

  constructor(
    words: readonly string[],
    readings: readonly string[],
    translation: string,
    find: WordBook["find"],
  ) {
    this.#words = words;
    this.#readings = readings;
    this.#known = words.map((word, index) => {
      const known = find(word) ?? find(onceIn(word, (part) => find(part)?.kind) ?? "");
      return isVocabulary(word, readings[index] ?? "", known) ? known : undefined;
    });
    this.#roles = words.map((_, index) => roleOf(words, index, find));
    this.#likely = words.map((_, index) => likelyMeaning(words, index, find));
    this.#translation = translation;
    this.#english = englishWordsIn(translation);
    this.#isSmall = this.#english.map(({ forms }) => [...forms.keys()].some((form) => SMALL.has(form)));
    this.#english.forEach(({ forms }, at) => {
      for (const form of forms.keys()) {
        const indexes = this.#forms.get(form);
        if (indexes) indexes.push(at);
        else this.#forms.set(form, [at]);
      }
    });
    [this.#spots, this.#englishSpots] = spotsBeside(words, this.#english);
  }

  meanings(): (WordMeaning | undefined)[] {
    const matches = this.#words.flatMap((_, index) => this.#matchesOf(index));
    const isSmall = ({ at }: Match) => at.every((one) => this.#isSmall[one]);
    const small = matches.filter(isSmall);
    this.#take(matches.filter((match) => !isSmall(match)));
    this.#take(this.#words.flatMap((_, index) => this.#pronounsAt(index)));
    // The second time for those whose neighbour is small as well: 还 有.
    for (let round = 0; round < 2; round++) this.#take(small.filter((match) => this.#isBeside(match)));
    return this.#words.map((_, index) => {
      const told = { pinyin: this.#readings[index] ?? "", tag: "" };
      if (this.#roles[index]?.[0] === GOING_ON) return { ...told, here: "…-ing", english: GOING_ON };
      const match = this.#found[index];
      // No dictionary has 两百: its figure says more than its characters.
      const isPart = [index - 1, index + 1].some((near) => isNumber(this.#words[near] ?? ""));
      const figure = this.#known[index] || isPart ? undefined : figureOf(this.#words[index]!);
      if (figure) return { ...told, here: figure, english: figure };
      if (match) return { ...told, here: this.#textOf(match), english: match.english };
      const likely = this.#unsaid(index);
      return likely === "" ? undefined : { ...told, here: likely, english: "" };
    });
  }

  /** What the neighbours tell where the translation doesn't, unless the dictionary says it anyway. */
  #unsaid(index: number) {
    const [known, likely = ""] = [this.#known[index], this.#likely[index]];
    const senses = known ? sensesAs(known, this.#readings[index] ?? "") : [];
    const isTold = meaningsIn(senses.slice(0, 1)).some((meaning) => meaning.endsWith(likely));
    return !known || isTold || likely.includes("/") ? "" : likely;
  }

  /** The best first; each place and each English word once. */
  #take(matches: readonly Match[]) {
    for (const match of matches.toSorted((one, other) => other.worth - one.worth)) {
      if (this.#found[match.index] || match.at.some((at) => this.#explained[at] !== undefined)) continue;
      this.#found[match.index] = match;
      for (const at of match.at) this.#explained[at] = match.index;
    }
  }

  #matchesOf(index: number): Match[] {
    const [word, known, role] = [this.#words[index]!, this.#known[index], this.#roles[index]];
    if (!known || PRONOUNS[word]) return [];
    const reading = readingOf(known, this.#readings[index] ?? "");
    const own = meaningsOf(role ?? known.senses[reading] ?? []).map((meaning) => this.#apart(index, meaning));
    const likely = role || !this.#likely[index] ? [] : meaningsOf([this.#likely[index]]);
    // What only has a task, such as 的 and 张, isn't said in English.
    const isGrammar = own.length === 0 || known.kind === "particle";
    const others = role || isGrammar ? [] : meaningsOf(known.others?.[reading] ?? []);
    const said = others.length > 0 ? this.#saidOf(index, own) : [];
    // "My phone" is a mobile phone, but "soya milk" no milk.
    const [thing] = own;
    const isThing = known.kind === "noun" && thing !== undefined && thing.words.length > 1;
    const inShort = isThing ? { ...thing, words: thing.words.slice(-1) } : undefined;
    const verbs = own.flatMap((meaning) => this.#verbAlone(meaning));
    return [...own, ...(inShort ? [inShort] : []), ...others, ...likely, ...verbs].flatMap((meaning, order) =>
      this.#whereSaid(index, meaning, known.kind === "adj").flatMap((at) => {
        if (meaning === inShort && !DETERMINERS.has(this.#textAt(at[0]! - 1))) return [];
        if (others.includes(meaning) && this.#isOutdone(index, meaning, at, said)) return [];
        const telling = at.filter((one) => !this.#isSmall[one]).length;
        const skipped = at.at(-1)! - at[0]! + 1 - at.length;
        const worth =
          3 * telling +
          0.5 * (at.length - telling) +
          1.2 * (word.length - 1) -
          0.5 * Math.min(order, 6) -
          0.4 * skipped -
          (RARE.test(meaning.english) ? 4 : 0) -
          (ASKS.test(this.#textAt(at[0]!)) ? 1 : 5) * apart(this.#spots[index]!, this.#englishSpots[at[0]!]!);
        // A noun that is said once may stand at the other end: 墙 上 先 是 … is "… on the wall".
        const least =
          known.kind === "noun" &&
          order === 0 &&
          telling === 1 &&
          this.#near(index, meaning.words[0]!).length === 1
            ? -2
            : 0;
        // 做 is "to be" now and then, and "be" stands in every other line.
        const isLikely =
          telling > 0 ? worth > least : order < own.length || meaning === inShort || likely.includes(meaning);
        return isLikely ? [{ index, english: meaning.english, at, worth }] : [];
      }),
    );
  }

  /** 违反 is "to break a rule", but in 违反 规则 the rule is another word's. */
  #apart(index: number, meaning: Meaning): Meaning {
    const { isDone, words } = meaning;
    const [verb, object] = [words[0]!, words.at(-1)!];
    if (!isDone || words.length === 1 || SMALL.has(object) || LIGHT.has(verb)) return meaning;
    const isSaid = (next: number) => {
      const known = this.#known[next];
      const reading = known ? readingOf(known, this.#readings[next] ?? "") : 0;
      return meaningsOf(known?.senses[reading] ?? []).some((other) => other.words.join(" ") === object);
    };
    return [1, 2, 3, 4].some((far) => isSaid(index + far))
      ? { ...meaning, words: words.slice(0, -1) }
      : meaning;
  }

  /** Who is "lying" in the sun lies down, and who "plays" a dead man plays the part of one. */
  #verbAlone(meaning: Meaning): Meaning[] {
    const [verb = "", ...rest] = meaning.words;
    const isTelling =
      meaning.isDone &&
      rest.length > 0 &&
      !rest.includes("and") &&
      !SMALL.has(verb) &&
      !verb.endsWith("ly") &&
      !LIGHT.has(verb);
    return isTelling ? [{ ...meaning, words: [verb] }] : [];
  }

  /** Where a form stands; of very many places those that are nearest to the same part of the line. */
  #near(index: number, form: string): readonly number[] {
    const all = this.#forms.get(form) ?? [];
    if (all.length <= MOST_PLACES) return all;
    const here = (index / this.#words.length) * this.#english.length;
    const next = all.findIndex((at) => at >= here);
    const first = Math.max(0, (next < 0 ? all.length : next) - MOST_PLACES / 2);
    return all.slice(first, first + MOST_PLACES);
  }

  /** Where the words of a meaning follow each other, also "to pick up" in "picked him up". */
  #whereSaid(
    index: number,
    { words: [first = "", ...rest], isDone }: Meaning,
    isAdjective: boolean,
  ): number[][] {
    return this.#near(index, first).flatMap((start) => {
      const ending = this.#english[start]!.forms.get(first)!;
      const isCompared = ending === "er" || ending === "ly";
      if (isDone ? isCompared : ending === "ed" || ending === "ing" || (isCompared && !isAdjective))
        return [];
      // Nobody plans in "the plan".
      if (isDone && ending === "" && DETERMINERS.has(this.#textAt(start - 1))) return [];
      const at = [start];
      for (const word of rest) {
        const last = at.at(-1)!;
        const next = [last + 1, last + 2, last + 3].find((one) => this.#english[one]?.forms.has(word));
        // "Whatever you do, don't go" has no "do not".
        if (next === undefined || this.#isParted(last, next)) return [];
        at.push(next);
      }
      return [at];
    });
  }

  /** By a comma or another mark. */
  #isParted(one: number, other: number) {
    return /[,;:.!?…–—]/.test(this.#translation.slice(this.#english[one]!.end, this.#english[other]!.start));
  }

  /** Where the line says our own words for a word; nowhere if it says them less often than the word stands there. */
  #saidOf(index: number, own: readonly Meaning[]): readonly Said[] {
    const word = this.#words[index]!;
    const isAdjective = this.#known[index]?.kind === "adj";
    const said = own.flatMap((meaning) =>
      this.#whereSaid(index, meaning, isAdjective).map((at) => ({ meaning, at })),
    );
    return said.length < this.#words.filter((other) => other === word).length ? [] : said;
  }

  /** 次 is a time where that is said about as near as "second". "Fall ill" says more than "ill". */
  #isOutdone(index: number, { words }: Meaning, [from]: readonly number[], said: readonly Said[]) {
    const farFrom = (at: number) => apart(this.#spots[index]!, this.#englishSpots[at]!);
    return said.some(({ meaning, at }) => {
      const isSmall = at.every((one) => this.#isSmall[one]);
      const isSame =
        meaning.words.every((one) => words.includes(one)) ||
        words.every((one) => meaning.words.includes(one));
      return !isSame && farFrom(at[0]!) < farFrom(from!) + (isSmall ? 0 : 0.3);
    });
  }

  #textAt(at: number) {
    return this.#english[at]?.text.toLowerCase() ?? "";
  }

  /** 我 is "my" before a thing; where the translation says it in another way, any form will do. */
  #pronounsAt(index: number): Match[] {
    const subject = PRONOUNS[this.#words[index]!]?.[0].toLowerCase() ?? "";
    const expected = this.#roles[index]?.[0]?.toLowerCase() ?? "";
    return this.#near(index, subject).map((at) => {
      const english = this.#textAt(at);
      // "mine" and "yours" begin like "my" and "your".
      const isExpected =
        english === expected || (/^.{4,5}$/.test(english) && english.startsWith(expected.slice(0, 2)));
      const worth = (isExpected ? 3 : 0) - 5 * apart(this.#spots[index]!, this.#englishSpots[at]!);
      // "It took me an hour" and "he slept well" say 我 and 他的 in another way; 我知道我错了 only looks like "me".
      const isSure = this.#words[index + 1] === "的" || expected === subject;
      const here = isSure ? expected : english;
      return {
        index,
        english: here === "i" ? "I" : here,
        at: [at],
        worth,
        isSaidOtherwise: here !== english,
      };
    });
  }

  /** Small words belong to what a neighbour means. */
  #isBeside({ index, at }: Match) {
    const [first, last] = [at[0]!, at.at(-1)!];
    const isPreposition = PREPOSITIONS.has(this.#textAt(last));
    // In 墙 上 先 是, "at first" says nothing of the wall.
    const isOfThing =
      isPreposition && at.length === 1 && PLACES.has(this.#words[index]!) && this.#found[index - 1];
    const neighbours = isOfThing ? [index - 1] : [index + 1, index - 1, index + 2, index - 2];
    return neighbours.some((near) => {
      const match = this.#found[near];
      if (!match) return false;
      const [from, to] = [Math.min(...match.at), Math.max(...match.at)];
      return last < from
        ? this.#areTogether(last, from, index)
        : first > to && !isPreposition && this.#areTogether(to, first, index);
    });
  }

  /** Nothing stands between them but articles, and what explains a word just as near. */
  #areTogether(one: number, other: number, index: number) {
    for (let at = one + 1; at < other; at++) {
      const isNear = Math.abs((this.#explained[at] ?? Infinity) - index) < 3;
      if (!isNear && !PASSED_OVER.has(this.#textAt(at))) return false;
    }
    return true;
  }

  /** As it stands there: "put your coat on", but "not" for "don't". */
  #textOf({ at, english, isSaidOtherwise }: Match) {
    if (isSaidOtherwise) return english;
    const words = at.map((one) => this.#english[one]!);
    const [first, last] = [words[0]!, words.at(-1)!];
    const isTogether = at.length > 1 && at.at(-1)! - at[0]! <= at.length;
    const written = isTogether ? this.#translation.slice(first.start, last.end) : "'";
    // A part of "don't": 没有 is "not have".
    if (/^n['’]/.test(written)) return english.replace(/^to /, "");
    return /^['’]/.test(written) ? words.map(({ text }) => text).join(" ") : written;
  }
}
