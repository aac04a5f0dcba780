import { otherNamesOf, spellingsOf } from "./bothEnglishes.ts";
import { englishWordsIn } from "./english.ts";
import { GLOSS_END, READING_END } from "./format.ts";

/**
 * What keeps a word from being just what was typed, counted in doublings: with each one a word has to be twice as well
 * known to stand as high. Half a doubling more or less hardly changes anything.
 */
export const COSTS = {
  /** A flat for "apartment". */
  otherName: 1,
  /** "dumplings" for a dumpling. */
  plural: 0.7,
  /** "their" for "they", "bought" for "buy". */
  irregular: 3,
  /** "swimming" for "swim", though "missing" is rarely "miss". */
  ing: 3,
  /** "faster" for "fast", "slowly" for "slow". */
  ending: 3,
  misspelt: 2,
  /** Perhaps somebody is still typing. */
  begun: 5,
  begunSound: 6,

  /** A typed word that isn't there. Some say less: "have" in "have breakfast", "my" in "wash my hands", "a" in "a cat". */
  lacks: 7,
  lacksHelping: 4,
  lacksLittle: 2,
  lacksArticle: 0.5,
  /** A word that nobody typed: "soup" in "fish soup". */
  more: 2.5,
  moreLittle: 0.5,
  mostMore: 9,
  /** In brackets or behind a comma, which only explain what stands before them. */
  aside: 4,
  moreAside: 0.1,
  mostMoreAside: 0.3,
  /** "have to" isn't "to have". */
  order: 2,

  /** Most characters are rather parts of words: "country" is 国家 before 国. */
  character: 1,
  /** "name" may also be 那么, but people who learn a language type their own more often. */
  heard: 0.3,
  /** 还 is also huán. */
  otherReading: 2,
  /** 吗 is only mǎ in 吗啡. */
  onlyInside: 5,
  nearTone: 0.5,
};
/** So much less than our own few words, which say what a learner needs, count those of the open dictionary behind them. */
const BEHIND = 0.1;
/** And so much less each further reading. */
const OTHER_READING = 0.1;

const words = (text: string): ReadonlySet<string> => new Set(text.split(" "));
const ARTICLES = words("a an the");
const LITTLE = words(
  "to of for s m re ll i my your his her our their is am are be some one someone somebody something it o",
);
/** They tell something only where nothing else is said: "can I pay by card" asks for paying and cards. */
const HELPING = words(
  "he she can could will would may might do does did have has had you me we us they this that there here by with in on at " +
    "from and or please want need get make take go very too so up out off down",
);
const WORD = /[a-z0-9&\u00df-\u024f]+/g;
const WORD_OR_MARK = /[a-z0-9&\u00df-\u024f]+|[(),]/g;
/** Whoever types more looks for no word, and each word takes its time. */
const [MOST_WORDS, MOST_SEARCHED] = [12, 4];
/** Texts are searched for so many letters of a word, which also finds its other forms. */
const SEARCHED = 6;

interface TypedWord {
  /** What says the same, and what that costs. */
  readonly forms: ReadonlyMap<string, number>;
  /** What a word may begin with. */
  readonly begun?: string;
  /** What it costs where it isn't said. */
  readonly lacking: number;
}
/** One way to say what was typed. */
export interface Way {
  readonly cost: number;
  readonly words: readonly TypedWord[];
}

/** "don't" and "dont" are "do not". */
const apart = (text: string) =>
  text.replaceAll("'m", " am").replace(/\b(ca|could|did|do|does|has|have|is|was|wo|would)n'?t\b/g, "$1 not");
const wordsIn = (typed: string) => (apart(typed).match(WORD) ?? []).slice(0, MOST_WORDS);

/** "rent" and "house" for "rent a house". */
export const tellingWords = (typed: string) =>
  wordsIn(typed).filter((word) => ![ARTICLES, LITTLE, HELPING].some((list) => list.has(word)));

function formsOf(word: string, isLoose: boolean) {
  const forms = new Map<string, number>();
  const add = (form: string, cost: number) => forms.set(form, Math.min(cost, forms.get(form) ?? Infinity));
  const costs = { "": COSTS.irregular, s: COSTS.plural, ing: COSTS.ing };
  for (const spelt of spellingsOf(word)) {
    add(spelt, 0);
    for (const [base, ending] of englishWordsIn(spelt)[0]?.forms ?? []) {
      if (base === spelt) continue;
      if (ending in costs) add(base, costs[ending as keyof typeof costs]);
      // A bed has nothing to do with "be".
      else if (isLoose && base.length > 2) add(base, COSTS.ending);
    }
    // "embarrassing" is what makes people embarrassed.
    if (/....ing$/.test(spelt)) add(spelt.replace(/ing$/, "ed"), COSTS.ing);
    const stem = spelt.replace(/(?<![aeiou])y$/, "ie").replace(/(?<=x|[cs]h)$/, "e");
    if (spelt.length > 2) add(`${stem}s`, COSTS.plural);
  }
  return forms;
}

/** "flat" is also "apartment". Loosely "faster" is "fast", and "umbrel" an umbrella. */
export function waysToSay(typed: string, isLoose = false): Way[] {
  // "good-bye" is "goodbye".
  const spellings = [...new Set([typed, typed.replaceAll("-", "")])];
  // "lorries" are trucks.
  const single = typed.replace(/ies$/, "y").replace(/s$/, "");
  const names = [typed, single].map(otherNamesOf).find((found) => found.length > 0) ?? [];
  return [...spellings, ...names].map((text, way) => {
    const said = wordsIn(text);
    const telling = tellingWords(text);
    const lackingOf = (word: string, at: number) => {
      if (said.length === 1 || (telling.length === 1 && telling[0] === word)) return Infinity;
      if (telling.length === 0 || telling.includes(word)) return COSTS.lacks;
      if (ARTICLES.has(word)) return COSTS.lacksArticle;
      // Who types "keep to" doesn't ask for "to keep".
      if (word === "to") return at > 0 ? COSTS.lacksHelping : COSTS.lacksArticle;
      return LITTLE.has(word) ? COSTS.lacksLittle : COSTS.lacksHelping;
    };
    return {
      cost: way < spellings.length ? 0 : COSTS.otherName,
      words: said.map((word, at) => ({
        forms: formsOf(word, isLoose),
        ...(isLoose && way === 0 && at === said.length - 1 && word.length > 1 && { begun: word }),
        lacking: lackingOf(word, at),
      })),
    };
  });
}

/** Whatever says it has a word that begins like one of these. */
export function beginningsOf(ways: readonly Way[]): string[] {
  const beginnings = ways.flatMap(({ words }) => {
    const telling = words
      .filter(({ lacking }) => lacking >= COSTS.lacks)
      .map(({ forms }) => [...forms.keys()]);
    // "as" stands everywhere, and "do as asked" rather where somebody asks.
    const long = telling.filter(([word = ""]) => word.length > 2);
    return (long.length > 0 ? long : telling).slice(0, MOST_SEARCHED).flat();
  });
  const parts = [...new Set(beginnings.map((word) => word.slice(0, SEARCHED)))];
  return parts.filter((one) => !parts.some((other) => other !== one && one.startsWith(other)));
}

/** How far a word of a meaning is from a typed one. */
const costOf = ({ forms, begun }: TypedWord, word: string) =>
  forms.get(word) ?? (begun && word.startsWith(begun) ? COSTS.begun : Infinity);

/** Does the word answer one of those that were typed? */
export const isSaid = (ways: readonly Way[], word: string) =>
  ways.some(({ words }) => words.some((typed) => costOf(typed, word) < Infinity));

interface WordOfMeaning {
  readonly word: string;
  readonly isAside: boolean;
}

function distanceFrom({ cost, words }: Way, meaning: readonly WordOfMeaning[]) {
  const found = new Set<number>();
  let [distance, last] = [cost, -1];
  for (const typed of words) {
    let [nearest, place] = [typed.lacking, -1];
    meaning.forEach(({ word, isAside }, at) => {
      const far = found.has(at) ? Infinity : costOf(typed, word) + (isAside ? COSTS.aside : 0);
      if (far < nearest) [nearest, place] = [far, at];
    });
    distance += nearest;
    if (place < 0) continue;
    if (place < last) distance += COSTS.order;
    found.add((last = place));
  }
  if (found.size === 0) return Infinity;
  let [more, moreAside] = [0, 0];
  meaning.forEach(({ word, isAside }, at) => {
    if (found.has(at)) return;
    if (isAside) moreAside += COSTS.moreAside;
    else if (!ARTICLES.has(word) && !LITTLE.has(word)) more += COSTS.more;
    // "to open" and "a cat" say no more than "open" and "cat".
    else if (at > 0 || !(ARTICLES.has(word) || word === "to")) more += COSTS.moreLittle;
  });
  return distance + Math.min(more, COSTS.mostMore) + Math.min(moreAside, COSTS.mostMoreAside);
}

function wordsOfMeaning(meaning: string): WordOfMeaning[] {
  let depth = 0;
  return (apart(meaning).match(WORD_OR_MARK) ?? []).flatMap((word) => {
    if (word === "(" || (word === "," && depth === 0)) depth++;
    else if (word === ")") depth--;
    return /^[(),]/.test(word) ? [] : { word, isAside: depth > 0 };
  });
}

/**
 * How little of all that a word means is what was typed: 时间 only means "time", but 时 also "hour" and "season". `beginnings`
 * belong to the ways, and save a closer look at most meanings.
 */
export function howFar(senses: string, ways: readonly Way[], beginnings: readonly string[]) {
  let [near, all] = [0, 0];
  senses.split(READING_END).forEach((reading, index) => {
    // We name what a learner needs, and the open dictionary whatever else it means.
    const isOurs = reading.includes(GLOSS_END);
    reading.split(GLOSS_END).forEach((part, behind) => {
      part.split(/\/|; /).forEach((meaning, at) => {
        const weight = (BEHIND ** behind * OTHER_READING ** index) / (1 + at) ** (isOurs ? 1 : 2);
        all += weight;
        if (!beginnings.some((beginning) => meaning.includes(beginning))) return;
        const words = wordsOfMeaning(meaning);
        near += weight * 2 ** -Math.min(...ways.map((way) => distanceFrom(way, words)));
      });
    });
  });
  return Math.log2(Math.sqrt(all) / near);
}
