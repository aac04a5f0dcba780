import type { WordComponent, WordDetails, WordEntry, WordReading, WordVariant } from "../words.ts";
import type { Dictionary, DictionaryReading } from "./dictionary.ts";

const MOST_RELATED = 8;
const characters = (text: string) => Array.from(text);

/** What exercises ask of a word: its meanings and readings. Quick enough for a hundred words at once. */
export function briefDetailsOf(
  dictionary: Dictionary,
  word: string,
  variants: readonly WordVariant[] = [],
): WordDetails | undefined {
  const row = dictionary.find(word);
  if (row === undefined) return undefined;
  const readings = dictionary.readings(row);
  const { senses: _, ...primary } = briefEntry(dictionary, row);
  return {
    word,
    traditional: readings[0]!.traditional[0]!,
    primary,
    readings: Object.fromEntries(
      readings.map((reading) => {
        const record = readingRecord(dictionary, word, reading, variants);
        return [record.pinyin, record];
      }),
    ),
    rank: row,
    hskLevel: primary.level ?? 0,
    isComplete: false,
  };
}

/** What the dictionary file tells of a word. Example sentences and edits come from the server. */
export function detailsOf(dictionary: Dictionary, word: string): WordDetails | undefined {
  const brief = briefDetailsOf(dictionary, word, variantsOf(dictionary, word));
  if (!brief) return undefined;
  const { rank: row, traditional } = brief;
  const classifiers = dictionary.cell("classifiers", row);
  const components =
    characters(word).length > 1
      ? charactersOf(dictionary, word, traditional, dictionary.readings(row)[0]!.pinyin)
      : partsOf(dictionary, dictionary.cell("parts", row));
  const similar = wordsMeaning(dictionary, row, briefEntry(dictionary, row).senses);
  const wordsWith = wordsContaining(dictionary, row, word);
  return {
    ...brief,
    isComplete: true,
    ...(classifiers && { classifiers: classifiers.split(" ") }),
    ...(components.length > 0 && { components }),
    ...(similar.length > 0 && { similar }),
    ...(wordsWith.length > 0 && { wordsWith }),
  };
}

/** A word as lists and chips show it: its main reading and the first thing it means. */
function briefEntry(dictionary: Dictionary, row: number): WordEntry & { senses: readonly string[] } {
  const [reading] = dictionary.readings(row) as [DictionaryReading];
  const level = dictionary.cell("level", row);
  const senses = reading.gloss ? [reading.gloss] : reading.senses;
  const isSensitive = senses.length === 0;
  return {
    word: dictionary.cell("word", row),
    pinyin: dictionary.marked(reading.pinyin),
    english: isSensitive ? (reading.sensitive[0] ?? "") : inShort(senses),
    ...(level && { level: Number(level) }),
    ...(isSensitive && { type: ["vulgar"] }),
    senses,
  };
}

/** "(bound form) to practice" as a learner needs it beside a character. */
const withoutLabel = (sense: string) =>
  /^"([^"]+)" (?:radical|component) in/.exec(sense)?.[1] ?? (sense.replace(/^(?:\([^)]*\) )+/, "") || sense);

/** One sense alone often misleads; two short ones stay readable on a card. */
function inShort(senses: readonly string[]) {
  const [first = "", second] = senses.map(withoutLabel);
  const both = `${first}; ${second}`;
  return second !== undefined && both.length <= 30 ? both : first;
}

function readingRecord(
  dictionary: Dictionary,
  word: string,
  reading: DictionaryReading,
  variants: readonly WordVariant[],
): WordReading {
  const pinyin = dictionary.marked(reading.pinyin);
  const ofReading = variants.filter((variant) => variant.fromPinyin === pinyin);
  const { gloss } = reading;
  /** "hello; hi" goes in place of our "hello"; "please (do sth)" says no more than our "please; to invite". */
  const fuller = reading.senses.find((sense) => gloss && tellsAllOf(sense, gloss));
  const others = reading.senses.filter((sense) => sense !== fuller && !(gloss && tellsAllOf(gloss, sense)));
  const senses = fuller ? [fuller, ...others] : others;
  return {
    pinyin,
    entries: [
      ...senses.map((english): WordEntry => ({ english, word, pinyin })),
      ...reading.sensitive.map((english): WordEntry => ({ english, word, pinyin, type: ["vulgar"] })),
    ],
    traditional: reading.traditional,
    ...(gloss && !fuller && { main: [{ english: gloss, word, pinyin }] }),
    ...(ofReading.length > 0 && { variants: ofReading }),
  };
}

const meaningsIn = (sense: string) => sense.replace(/ ?\([^()]*\)/g, "").split("; ");

function tellsAllOf(one: string, other: string) {
  const told = meaningsIn(one);
  return meaningsIn(other).every((meaning) => told.includes(meaning));
}

/** The characters of a word, each as it is read and meant inside it. */
function charactersOf(
  dictionary: Dictionary,
  word: string,
  traditional: string,
  pinyin: string,
): WordComponent[] {
  const syllables = pinyin.split(" ");
  const forms = characters(traditional);
  return characters(word).flatMap((character, place, all) => {
    const row = dictionary.find(character);
    // 妈妈 is explained by one 妈.
    if (row === undefined || all.indexOf(character) < place) return [];
    const syllable = syllables[place] ?? "";
    const readings = dictionary.readings(row);
    // 学生 says xue2 sheng5: a neutral tone has lost its own.
    const reading =
      readings.find((known) => known.pinyin === syllable) ??
      readings.find((known) => known.pinyin.slice(0, -1) === syllable.slice(0, -1)) ??
      readings[0]!;
    return {
      simplified: character,
      pinyin: dictionary.marked(syllable || reading.pinyin),
      definition: reading.gloss ?? withoutLabel(reading.senses[0] ?? ""),
      ...(forms[place] !== character && { traditional: forms[place] }),
    };
  });
}

/** What a single character is built of; strokes without a meaning of their own are left out. */
function partsOf(dictionary: Dictionary, parts: string): WordComponent[] {
  return characters(parts).flatMap((part) => {
    const row = dictionary.find(part);
    const [reading] = row === undefined ? [] : dictionary.readings(row);
    if (!reading || reading.senses.length === 0) return [];
    return {
      simplified: part,
      pinyin: dictionary.marked(reading.pinyin),
      definition: reading.gloss ?? withoutLabel(reading.senses[0]!),
    };
  });
}

/** Other words that mostly mean the same, best known first. */
function wordsMeaning(dictionary: Dictionary, row: number, senses: readonly string[]): WordEntry[] {
  const text = dictionary.column("senses");
  const meanings = senses
    .slice(0, 2)
    .flatMap((sense) => sense.split("; "))
    .filter((meaning) => !/[([]/.test(meaning));
  const rows = meanings.flatMap((meaning) => rowsWith(dictionary, text, meaning, isWholeFirstSense));
  return related(dictionary, row, rows);
}

const wordsContaining = (dictionary: Dictionary, row: number, word: string) =>
  related(
    dictionary,
    row,
    rowsWith(dictionary, dictionary.column("word"), word, () => true),
  );

/** The hit is the first sense of a word, or one of its parts: "to learn" in "to study; to learn". */
const isWholeFirstSense = (before: string, after: string) =>
  /\n(?:[^\n\t\v/]*; )?$/.test(before) && /^(?:[\n\t\v/;]|$)/.test(after);

function related(dictionary: Dictionary, row: number, rows: readonly number[]): WordEntry[] {
  const others = [...new Set(rows)].filter((other) => other !== row).sort((a, b) => a - b);
  return others.slice(0, MOST_RELATED).map((other) => {
    const { senses: _, ...entry } = briefEntry(dictionary, other);
    return entry;
  });
}

/** Rows come in the order of their rank, so the first ones are the best known. */
function rowsWith(
  dictionary: Dictionary,
  text: string,
  part: string,
  fits: (before: string, after: string) => boolean,
): number[] {
  const rows: number[] = [];
  let at = text.indexOf(part);
  while (at >= 0 && rows.length <= MOST_RELATED) {
    const after = at + part.length;
    if (fits(text.slice(Math.max(0, at - 60), at), text.slice(after, after + 1))) {
      rows.push(dictionary.rowAt(text, at));
    }
    at = text.indexOf(part, after);
  }
  return rows;
}

/** Other ways to write the word, which the dictionary names from their side: "old variant of 裡|里[li3]". */
function variantsOf(dictionary: Dictionary, word: string): WordVariant[] {
  const text = dictionary.column("senses");
  const pattern = /(?:(\w+) )?variant of (?:[^\s|[]+\|)?$/;
  const found: WordVariant[] = [];
  for (let at = text.indexOf(`${word}[`); at >= 0; at = text.indexOf(`${word}[`, at + 1)) {
    const named = pattern.exec(text.slice(Math.max(0, at - 40), at));
    if (!named) continue;
    const row = dictionary.rowAt(text, at);
    const [, tag] = named;
    const [reading] = dictionary.readings(row);
    const fromPinyin = text.slice(at + word.length + 1, text.indexOf("]", at));
    found.push({
      simplified: dictionary.cell("word", row),
      traditional: reading!.traditional[0]!,
      pinyin: dictionary.marked(reading!.pinyin),
      fromPinyin: dictionary.marked(fromPinyin),
      ...(tag && { tag }),
    });
  }
  return found;
}
