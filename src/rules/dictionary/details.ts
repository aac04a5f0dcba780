import type { WordDetails, WordEntry, WordReading, WordVariant } from "../words/words.ts";
import { componentsOf, withoutLabel } from "./components.ts";
import type { Dictionary, DictionaryReading } from "./dictionary.ts";
import { READING_END } from "./format.ts";
import { formMeaning, wordsContaining, wordsMeaning } from "./related.ts";

/** Rows in which a form has to stand to be shown beside the first one. */
const COMMON = 10_000;

/** Measure words, which learners meet first as things: 口 is a mouth. */
const THINGS = new Set("口 名 道 毛 台 座 角 号 枝".split(" "));

/** What exercises ask of a word: its meanings and readings. Quick enough for a hundred words at once. */
export function briefDetailsOf(
  dictionary: Dictionary,
  word: string,
  variants: readonly WordVariant[] = [],
): WordDetails | undefined {
  const row = dictionary.find(word);
  if (row === undefined) return undefined;
  const readings = dictionary.readings(row);
  const primary = briefEntry(dictionary, row);
  const kind = THINGS.has(word) ? "noun" : dictionary.cell("kind", row);
  return {
    word,
    traditional: readings[0]!.traditional[0]!,
    primary,
    readings: Object.fromEntries(
      readings.map((reading, index) => {
        const record = readingRecord(dictionary, word, reading, variants, index === 0 ? kind : "");
        return [record.pinyin, record];
      }),
    ),
    rank: row,
    hskLevel: primary.hskLevel ?? 0,
    isComplete: false,
  };
}

/** What the dictionary file tells of a word. Example sentences and edits come from the server. */
export function detailsOf(dictionary: Dictionary, word: string): WordDetails | undefined {
  const brief = briefDetailsOf(dictionary, word, variantsOf(dictionary, word));
  if (!brief) return undefined;
  const { rank: row } = brief;
  const entryOf = (other: number) => briefEntry(dictionary, other);
  const classifiers = dictionary.cell("classifiers", row);
  const components = componentsOf(dictionary, row);
  const similar = wordsMeaning(dictionary, row).map((other) => {
    const { traditional, senses = [] } = formMeaning(dictionary, row, other) ?? {};
    return { ...entryOf(other), ...(traditional && { traditional, detail: senses.slice(0, 1) }) };
  });
  const mainForms = Object.values(brief.readings).map(({ traditional = [] }) => traditional[0]);
  /** 只 zhī is 隻: the form of 只 zhǐ would mislead. */
  const withForms = ({ traditional = [], ...reading }: WordReading): WordReading => {
    const own = traditional.filter((form, index) => index === 0 || !mainForms.includes(form));
    return { ...reading, traditional: usedForms(dictionary, row, own) };
  };
  const readings = Object.entries(brief.readings).map(
    ([pinyin, reading]) => [pinyin, withForms(reading)] as const,
  );
  const forms = new Set(readings.flatMap(([, { traditional = [] }]) => traditional));
  const wordsWith = wordsContaining(dictionary, row, [...forms]).map((other) => ({
    ...entryOf(other),
    // Only the form tells that the light fa of 头发, 頭髮, is fà.
    traditional: dictionary.readings(other)[0]!.traditional[0]!,
  }));
  return {
    ...brief,
    readings: Object.fromEntries(readings),
    isComplete: true,
    ...(classifiers && { classifiers: classifiers.split(" ") }),
    ...(components.length > 0 && { components }),
    ...(similar.length > 0 && { similar }),
    ...(wordsWith.length > 0 && { wordsWith }),
  };
}

/** A word as lists and chips show it: its main reading and the first thing it means. */
function briefEntry(dictionary: Dictionary, row: number): WordEntry {
  const [reading] = dictionary.readings(row) as [DictionaryReading];
  const level = dictionary.cell("level", row);
  const senses = reading.gloss ? [reading.gloss] : reading.senses;
  const isSensitive = senses.length === 0;
  return {
    word: dictionary.cell("word", row),
    pinyin: dictionary.marked(reading.pinyin),
    english: isSensitive ? (reading.sensitive[0] ?? "") : inShort(senses),
    ...(level && { hskLevel: Number(level) }),
    ...(isSensitive && { type: ["vulgar"] }),
  };
}

/** The first form, and others that common words are written with: 表 is 表 and 錶, but 麪 is seen nowhere. */
function usedForms(dictionary: Dictionary, row: number, forms: readonly string[]) {
  const [first, ...others] = forms;
  if (others.length === 0) return forms;
  const word = dictionary.cell("word", row);
  const isUsed = (form: string) => {
    const text = dictionary.column(form === word ? "word" : "traditional");
    const end = dictionary.linesOf(text)[COMMON] ?? text.length;
    for (let at = text.indexOf(form); at >= 0 && at < end; at = text.indexOf(form, at + 1)) {
      const other = dictionary.rowAt(text, at);
      const written = dictionary.cell("traditional", other) || dictionary.cell("word", other);
      if (other !== row && /^[^ \t]+/.exec(written)![0].includes(form)) return true;
    }
    return false;
  };
  return [first!, ...others.filter(isUsed)];
}

/** "also pr. [fu4 qin5]" is no meaning. */
const isRemark = (sense: string) => /^(?:.{0,15} pr\. |\(?(?:CL:|see ))/.test(sense);

/** "Taiwan pr. [da3]" tells beginners nothing. */
const withoutJargon = (sense: string) =>
  sense.replace(/\bTaiwan pr\. /g, "in Taiwan read ").replace(/\balso pr\. /g, "also read ");

/** "kind; category" behind "type; kind" leaves "category". Remarks make no other meaning: "dry", "(of weather) dry". */
function withoutRepeats(senses: readonly string[]) {
  const told = new Set<string>();
  return senses.flatMap((sense) => {
    const isNews = (meaning: string) => {
      const gist = meaning
        .replace(/\([^()]*\)/g, "")
        .replace(/^ ?(?:to be|an?|the) | +$/g, "")
        .trim();
      const isKnown = told.has(gist);
      told.add(gist || meaning);
      return !isKnown;
    };
    return (
      sense
        .split(/; (?![^(]*\))/)
        .filter(isNews)
        .join("; ") || []
    );
  });
}

/** One sense alone often misleads; two short ones stay readable on a card. */
function inShort(senses: readonly string[]) {
  const telling = senses.filter((sense) => !isRemark(sense));
  const [first = "", second] = withoutRepeats((telling.length > 0 ? telling : senses).map(withoutLabel));
  const both = `${first}; ${second}`;
  return second !== undefined && both.length <= 30 ? both : first;
}

/** Such a sense is hard to read: "whole; complete; (before a measure word) whole; (before a number) exactly". */
const NOTE_BETWEEN = /; \([^()]* [^()]*\) /;

function readingRecord(
  dictionary: Dictionary,
  word: string,
  reading: DictionaryReading,
  variants: readonly WordVariant[],
  kind: string,
): WordReading {
  const pinyin = dictionary.marked(reading.pinyin);
  const ofReading = variants.filter((variant) => variant.fromPinyin === pinyin);
  const { gloss } = reading;
  /** "hello; hi" goes in place of our "hello"; "please (do sth)" says no more than our "please; to invite". */
  const fuller = reading.senses.find(
    (sense) => gloss && tellsAllOf(sense, gloss) && !NOTE_BETWEEN.test(sense),
  );
  const others = reading.senses.filter((sense) => sense !== fuller && !(gloss && tellsAllOf(gloss, sense)));
  const all = fuller ? [fuller, ...others] : others;
  /** "to be fond of" stands in "to be fond of; to have a tendency to" as well. */
  const isTold = (sense: string, index: number) =>
    all.some(
      (other, at) => at !== index && tellsAllOf(other, sense) && (at < index || !tellsAllOf(sense, other)),
    );
  const senses = all.filter((sense, index) => !isTold(sense, index));
  /** Only the first meaning: a word that is mostly a verb may well be a noun in its fourth. */
  const tagged = (entry: WordEntry): WordEntry => (kind ? { ...entry, tag: kind } : entry);
  const hasMain = gloss !== undefined && !fuller;
  return {
    pinyin,
    entries: [
      ...senses
        .map((sense): WordEntry => ({ english: withoutJargon(sense), word, pinyin }))
        .map((entry, index) => (index === 0 && !hasMain ? tagged(entry) : entry)),
      ...reading.sensitive.map((english): WordEntry => ({ english, word, pinyin, type: ["vulgar"] })),
    ],
    traditional: reading.traditional,
    ...(reading.forms && {
      forms: reading.forms.map(({ traditional, senses: [first = "", ...more] }, form) => ({
        traditional,
        entries: [first, ...more.filter((sense) => !tellsAllOf(first, sense))].map((english, index) =>
          index + form === 0 ? tagged({ english, word, pinyin }) : { english, word, pinyin },
        ),
      })),
    }),
    ...(hasMain && { main: [tagged({ english: gloss, word, pinyin })] }),
    ...(ofReading.length > 0 && { variants: ofReading }),
  };
}

/** A text that is all in brackets, like our own words on 了, is its meaning. "what?" says no more than "what". */
const meaningsIn = (sense: string) =>
  (sense.replace(/ ?\([^()]*\)/g, "").trim() || sense).replace(/[?!]/g, "").split("; ");

function tellsAllOf(one: string, other: string) {
  const told = meaningsIn(one);
  return meaningsIn(other).every((meaning) => told.includes(meaning));
}

const isSameVariant = (one: WordVariant, other: WordVariant) =>
  (["simplified", "traditional", "pinyin", "tag"] as const).every((part) => one[part] === other[part]);

/** Other ways to write the word, which the dictionary names from their side: "old variant of 裡|里[li3]". */
function variantsOf(dictionary: Dictionary, word: string): WordVariant[] {
  const text = dictionary.column("senses");
  const pattern = /(?:\b(?!or\b)(\w+) )?variant of (?:([^\s|[]+)\|)?$/;
  const variants: WordVariant[] = [];
  for (let at = text.indexOf(`${word}[`); at >= 0; at = text.indexOf(`${word}[`, at + 1)) {
    const mention = pattern.exec(text.slice(Math.max(0, at - 40), at));
    const row = dictionary.rowAt(text, at);
    // 煙 and 菸 are both 烟, whose page names them at its head.
    if (!mention || dictionary.cell("word", row) === word) continue;
    const [, tag, fromForm = word] = mention;
    // 那 is another way to write 哪 only where it is read nǎ.
    const index = text.slice(dictionary.linesOf(text)[row], at).split(READING_END).length - 1;
    const { traditional, pinyin } = dictionary.readings(row)[index]!;
    const fromPinyin = text.slice(at + word.length + 1, text.indexOf("]", at));
    const variant = {
      simplified: dictionary.cell("word", row),
      // The rarest of its forms: 构 is mostly 構, and 搆 where it stands for 夠.
      traditional: traditional.at(-1)!,
      pinyin: dictionary.marked(pinyin),
      fromPinyin: dictionary.marked(fromPinyin),
      fromForm,
      ...(tag && { tag }),
    };
    // 画 says three times that it stands for 划.
    if (!variants.some((other) => isSameVariant(other, variant))) variants.push(variant);
  }
  return variants;
}
