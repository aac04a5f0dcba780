import { groupBy } from "../../src/rules/lists.ts";
import type { Gloss, OpenEntry, OwnForm } from "./sources.ts";

export interface Reading {
  readonly pinyin: string;
  readonly traditional: readonly string[];
  readonly senses: readonly string[];
  readonly sensitive: readonly string[];
  /** Where the first forms mean different things: what each does, and how many of the last senses are its own. */
  readonly forms?: readonly { readonly meaning: string; readonly senses: number }[];
}

export interface DictionaryRow {
  readonly word: string;
  readonly readings: readonly Reading[];
  readonly classifiers: readonly string[];
}

const COARSE =
  /\([^)]*\b(?:vulgar|offensive|expletive|taboo curse|racial slur)\b|^euphemistic variant of |\b(?:prostitut\w*|brothels?|porn\w*|anus|penis|vagina|genitals|dildos?|sodomy|(?:anal|mammary|during sexual) intercourse)\b|\b(?:fuck\w*|motherfuck\w*|nigg(?:er|a)s?|cunts?|shit|bullshit|bitch|whor(?:e\w*|ing)|slut|asshole|faggot|blowjob|fellatio|cunnilingus|handjob|pussy|wank\w*|masturbat\w*|ejaculat\w*|vulva|clitoris|genitalia|my ass)\b|^(?:dick|tits?)$/i;
/** Only with its capital: mischief is nipped in the bud. */
const COARSE_NAME = /\b(?:Japs?|Nips?)\b/;
/** The bird, the willow, the dog and the pimple that are called so, too, and words that only name or shorten a coarse one. */
const HARMLESS = new Set(["山雀", "银柳", "母犬", "脓泡", "社牛", "国骂"]);
/** Senses that nobody misses beside another: 奶奶 is "grandma". A word that means nothing else keeps them. */
const DELICATE =
  /\b(?:god)?damn(?:ed)?\b|\bpissed\b|^breasts$|\bboobies$|^sex$|\berotic\b|\bsexual(?:ity)? (?:relations|intercourse|partner)\b|\borgasms?\b|\btesticles\b|\bobscene\b|\bsemen\b|\bdefecate\b|\bopium$/i;
/** Nobody misses that 机场 is also slang for a proxy. But 学霸 and K歌 mean nothing else, and everybody says them. */
const SLANG = /\([^)]*\bslang\b/;
/** Slang that stays hidden also where a word means nothing else. */
const ROUGH =
  /\b(?:sex\w*|threesome|breasts?|boobs|tits|cleavage|heroin|ketamine|meth|pot|drugs?|condom|pimp|gay|lesbian|homosexual|masochist|fetish\w*|pervert|pedophile|panties|miniskirt|in bed|friend with benefits|male member|post-nut|a dump|pee|piss\w*|badass|biyatch|shitizen|ugly|fat|effeminate|Israel|Ukraine|Chinese people|stick "it"|virginity|vibrator|ball-breaking|goddamn)\b/i;
/** "(derog.)" also marks listed words that anybody may say, as in "so-called". */
const DEROGATORY = /(?<!usually |often |sometimes |mostly )\bderog\./;

/** 吃藕 is slang for "ugly": whoever writes it mostly eats lotus roots. */
export const isOnlySlang = ({ readings }: DictionaryRow) =>
  readings.every(
    ({ senses, sensitive }) =>
      senses.length === 0 &&
      sensitive.length > 0 &&
      sensitive.every((sense) => /^\([^)]*\b(?:slang|old)\b(?!.*loanword)/.test(sense)),
  );

/** Names and terms are more than their words: a 行动电源 is a power bank. */
export const isCalledSo = ({ word, readings: [first] }: DictionaryRow) =>
  (isName(first?.pinyin ?? "") && !word.endsWith("人")) ||
  /\b(?:Tw|loanword|computing)\b/.test(first?.senses[0] ?? "");

/** What its characters say is only a picture. */
export const isSaying = ({ readings: [first] }: DictionaryRow) =>
  first?.senses.some((sense) => /\b(?:idiom|saying|proverb|lit\.|fig\.)/.test(sense)) === true;

/** What only a forgotten character means, 秖, which is now written like the everyday 只. */
const FORGOTTEN = "grain that has begun to ripen";

/** Whatever they mean together: 扯鸡巴蛋 is "to drivel". */
const COARSE_WORD = /鸡巴|[屄肏屌]|傻逼|装逼|牛逼|逼样|妈的|狗日/;

/** Measure words have a column of their own; "(CL:隻|只[zhi1])" would only disturb the meaning. */
const withoutClassifiers = (sense: string) => sense.replace(/ ?\(CL:[^)]*\)|^CL:.*/g, "").trim();
/** "[zhi1dao5]" here and there lacks its blank, and "[lu : 3 you2]" has too many. */
const withSpacedPinyin = (sense: string) =>
  sense.replace(/\[[^\]]+\]/g, (pinyin) =>
    pinyin
      .replace(/([1-5])-?(?=[A-Za-z])/g, "$1 ")
      .replace(/ : /g, ":")
      .replace(/ ,/g, ","),
  );

/** "Wang2": a name. Beginners look for the thing, not for the surname written like it. */
const isName = (pinyin: string) => /^[A-Z]/.test(pinyin);
const pointsElsewhere = (sense: string) =>
  /^(?:\([^)]*\) )?(?:(?:[\w-]+ )?variant of|see |used in|erhua form of|also written)/.test(sense);

const unique = <T>(values: Iterable<T>) => [...new Set(values)];

/** "to study" beside our own "to study; to learn" would only be read twice. */
function repeats(gloss: string, sense: string) {
  const known = gloss.split("; ");
  return /^\d+$/.test(sense) || sense.split("; ").every((part) => known.includes(part));
}

/**
 * What few people need stands last: slang, words of old books, remarks, and explanations as long as "a semantically
 * light, transitive verb that is combined with …".
 */
const isSpecial = (sense: string) =>
  sense.length > 80 ||
  /^\((?:Internet )?(?:slang|dialect|archaic|old|literary|loanword|military|Tw|politics|chess|coll\.)\b|^(?:also|Taiwan|old) pr\.|^fig\. /.test(
    sense,
  );
/** 水落石出 is "the truth comes to light". What it says word by word comes after that. */
function meantFirst(senses: readonly string[]) {
  const isLiteral = (sense: string) => sense.startsWith("lit. ");
  if (!senses.some(isLiteral)) return senses;
  const meant = senses.filter((sense) => !isLiteral(sense)).map((sense) => sense.replace(/^fig\. /, ""));
  return [...meant, ...senses.filter(isLiteral)];
}
const usefulFirst = (senses: readonly string[]) =>
  meantFirst(senses).toSorted((a, b) => Number(isSpecial(a)) - Number(isSpecial(b)));

export interface ReadingKnowledge {
  /** The traditional form that a reader of today expects. */
  readonly toTraditional: (word: string) => string;
  readonly isListed: (word: string) => boolean;
  /** How often a character is read that way; 0 when unknown. */
  readonly readingFrequency: (character: string, pinyin: string) => number;
  /** What we say ourselves of a reading that isn't the main one. */
  readonly meaningAs: (word: string, pinyin: string) => string | undefined;
  /** Where we say ourselves how traditional texts write a word. */
  readonly formsOf: (word: string, pinyin: string) => readonly OwnForm[];
}

/** All that the open dictionary has on one simplified word, merged into one row. */
export function mergeEntries(
  word: string,
  entries: readonly OpenEntry[],
  gloss: Gloss | undefined,
  knowledge: ReadingKnowledge,
): DictionaryRow {
  const expected = knowledge.toTraditional(word);
  const isOnlySlang = !gloss && entries.every(({ senses }) => senses.every((sense) => SLANG.test(sense)));
  const isSensitive = (sense: string) =>
    (COARSE.test(sense) && !HARMLESS.has(word)) ||
    COARSE_NAME.test(sense) ||
    (SLANG.test(sense) && (!isOnlySlang || ROUGH.test(sense))) ||
    // 操你妈 only says "see …".
    (COARSE_WORD.test(word + sense) && !HARMLESS.has(word)) ||
    (gloss && DELICATE.test(sense)) ||
    ((gloss || !knowledge.isListed(word)) && DEROGATORY.test(sense));
  const forms = new Set(entries.flatMap(({ simplified, traditional }) => [simplified, traditional]));
  /** "Unofficial variant of 瞭" explains 瞭 by itself. */
  const isCircular = (sense: string) =>
    forms.has(/variant of (?:[^|[]+\|)?([^|[]+)\[/.exec(sense)?.[1] ?? "");
  const byPinyin = groupBy(entries, (entry) => entry.pinyin);
  if (gloss?.pinyin && !byPinyin.has(gloss.pinyin)) byPinyin.set(gloss.pinyin, []);
  for (const [pinyin, same] of byPinyin) {
    const isNoReading = word.length === 1 && byPinyin.size > 1 && pinyin !== gloss?.pinyin;
    if (isNoReading && same.every(({ senses }) => senses.every(isCircular))) byPinyin.delete(pinyin);
  }

  const readings = [...byPinyin].map(([pinyin, same]): Reading => {
    const own = knowledge.formsOf(word, pinyin);
    const isApart = own.some((form) => form.meaning);
    const place = ({ traditional }: OpenEntry) => own.findIndex((form) => form.traditional === traditional);
    const ordered = same.toSorted(
      (a, b) =>
        Number(b.traditional === expected) - Number(a.traditional === expected) ||
        b.senses.length - a.senses.length,
    );
    const known = new Set<string>();
    /** What the entries say that none before them did. */
    const told = (entries: readonly OpenEntry[]) => {
      const all = unique(
        entries.flatMap((entry) => entry.senses.map(withoutClassifiers).map(withSpacedPinyin)),
      ).filter((sense) => sense && sense !== FORGOTTEN && !(gloss && repeats(gloss.meaning, sense)));
      /** "variant of 裡" says nothing beside the senses of 裡, which stand in the same row. */
      const telling = all.filter((sense) => !pointsElsewhere(sense));
      const isSaid =
        telling.length > 0 || isApart || meaning || (gloss && pinyin === (gloss.pinyin ?? pinyin));
      const news = usefulFirst(isSaid ? telling : all.filter((sense) => !isCircular(sense))).filter(
        (sense) => !known.has(sense),
      );
      for (const sense of news) known.add(sense);
      return news;
    };
    const meaning = knowledge.meaningAs(word, pinyin);
    // Forms that we say nothing of are other ways to write the first.
    const groups = isApart
      ? own.map((_, form) => told(ordered.filter((entry) => Math.max(0, place(entry)) === form)))
      : [told(ordered)];
    const found = groups.flat();
    const senses = meaning ? [meaning, ...found.filter((sense) => !repeats(meaning, sense))] : found;
    const harmless = senses.filter((sense) => !isSensitive(sense));
    // People write 台灣 and 舞台, whatever the open dictionary has.
    const others = ordered.flatMap(({ traditional }) => [traditional.replaceAll("臺", "台"), traditional]);
    return {
      pinyin,
      traditional: unique([
        ...own.map(({ traditional }) => traditional),
        ...(others.length > 0 ? others : [expected]),
      ]),
      senses: harmless,
      sensitive: senses.filter(isSensitive),
      ...(isApart && {
        forms: own.map((form, at) => ({
          meaning: form.meaning ?? "",
          senses: groups[at]!.filter((sense) => harmless.includes(sense)).length,
        })),
      }),
    };
  });

  const weight = (reading: Reading) => {
    if (reading.pinyin === gloss?.pinyin) return Infinity;
    const senses = reading.senses.filter((sense) => !pointsElsewhere(sense));
    const base = (senses.length > 0 ? 10 : 0) + (isName(reading.pinyin) ? 0 : 1000);
    return base + Math.min(senses.length, 9) + knowledge.readingFrequency(word, reading.pinyin) * 100;
  };
  return {
    word,
    readings: readings.toSorted((a, b) => weight(b) - weight(a)),
    classifiers: unique(entries.flatMap((entry) => entry.classifiers)),
  };
}

const REFERENCE = /^(?:see|(?:erhua )?variant of) (?:[^|[]+\|)?([^|[]+)\[/;
/** "see 西安市" explains 西安 to nobody, nor "variant of 唯一" 惟一: what stands there comes first. */
export function withMeaning(
  row: DictionaryRow,
  rowOf: ReadonlyMap<string, DictionaryRow>,
  glosses: ReadonlyMap<string, Gloss>,
): DictionaryRow {
  const [first, ...others] = row.readings;
  if (!first?.senses.length || !first.senses.every((sense) => REFERENCE.test(sense))) return row;
  const [reference = "", word = ""] = REFERENCE.exec(first.senses[0]!)!;
  // Single characters are other ways to write one, and no words of their own.
  if (row.word.length === 1 && !reference.startsWith("see")) return row;
  const gloss = glosses.get(word)?.meaning;
  const found = rowOf.get(word)?.readings[0]?.senses.filter((sense) => !pointsElsewhere(sense)) ?? [];
  const senses = [...(gloss ? [gloss] : []), ...found, ...first.senses];
  return { ...row, readings: [{ ...first, senses }, ...others] };
}
