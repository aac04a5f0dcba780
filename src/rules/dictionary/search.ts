import { pinyinMarksToNumbers } from "../chinese/pinyin.ts";
import type { AskedFor, Dictionary, DictionaryEntry } from "./dictionary.ts";
import { READING_END } from "./format.ts";
import { openSpelling } from "./misspelt.ts";
import { beginningsOf, COSTS, howFar, isSaid, tellingWords, waysToSay, type Way } from "./typedEnglish.ts";
import { openPhrases } from "./typedPhrase.ts";
import { typedSound, withoutTones, type TypedSound } from "./typedSound.ts";

/** So many results people see at most. For more of them, `DEPTH` has to grow, too. */
const SHOWN = 61;
/** Rows that each condition collects before they are ranked: with fewer, better ones would be missed. */
const DEPTH = 60;
/** English words have many meanings, and the row that says just "to see" isn't the first that says it. */
const ENGLISH_DEPTH = 300;
const FEW = 3;
/** The best known words of all are hardly better known than the next ones. */
const KNOWN_TO_ALL = 250;
/** 我, 你 and 有 are words of their own, as other characters hardly are. */
const BEST_KNOWN = 20;
const WELL_KNOWN = 11_000;
/** Behind them the dictionary has slips of its own, such as "Bejing". */
const WELL_SPELT = 30_000;
/** As far away is a word that people know and that means just what was typed. */
const NEAR = 13.5;
/** And so far one that has only to do with it. */
const FAR = 18;
/** Whoever types "3" looks for 三, not for all that happened in a year with a 3. */
const NUMBERS = "zero one two three four five six seven eight nine ten".split(" ");
/** Whoever types more looks for no word, and each word and letter takes its time. */
const [MOST_WORDS, LONGEST_PHRASE] = [4, 40];
const LONGEST_SYLLABLE = 6;
/** Says whether a hit counts, by the offsets at which it begins and ends. */
type Fits = (start: number, end: number) => boolean;

/** One way in which a word can match. */
interface Condition {
  /** A text with a line per word. */
  readonly text: string;
  readonly part: string;
  readonly fits?: Fits;
  readonly fitsRow?: (row: number) => boolean;
}

const isLetterOrDigit = (code: number) =>
  (code >= 97 && code <= 122) || (code >= 48 && code <= 57) || (code >= 0xdf && code < 0x250);

/** 一不做，二不休 and 哈利·波特 are also typed without their marks. */
const withoutMarksInside = (text: string) => text.replace(/[，·]/g, "");

/** What somebody typed or copied, as it is compared: "ＤＶＤ" from a Chinese keyboard, "苹 果", and no mark behind "thank you!". */
export const soughtText = (text: string) =>
  withoutMarksInside(text)
    .normalize("NFKC")
    .toLowerCase()
    .replace(/(?<=\p{Script=Han})\s+(?=\p{Script=Han})/gu, "")
    // Both are written everywhere; ours are 台灣 and 舞台.
    .replaceAll("臺", "台")
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, "");

/** Rows by their distance from what was asked. */
const inOrder = (distances: ReadonlyMap<number, number>) =>
  [...distances].toSorted(([, one], [, other]) => one - other).map(([row]) => row);

const rarityOf = (row: number) => Math.log2(row + KNOWN_TO_ALL);

/** Not as a part of a longer word: "cat", but not in "category". */
function hasWord(text: string, word: string) {
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1))
    if (isWholeWord(text, at, at + word.length)) return true;
  return false;
}
/** "Non-vegetarian" is no "vegetarian". */
const isWordStart = (text: string, start: number) =>
  !isLetterOrDigit(text.charCodeAt(start - 1)) && !text.startsWith("non-", start - 4);
const isWholeWord = (text: string, start: number, end: number) =>
  isWordStart(text, start) && !isLetterOrDigit(text.charCodeAt(end));

/**
 * Finds words by characters, pinyin or English while a person types. What a typed sound asks for, with tones or
 * without, says typedSound.ts; the notation of tones is in pinyin.ts.
 *
 * Rows lie in rank order. Each condition therefore looks only as far as the last of `DEPTH` rows that the conditions
 * before it have found: the cheap ones go first.
 */
export class DictionarySearch {
  readonly #dictionary: Dictionary;
  /** In small letters, as phones type t恤 and 卡拉ok. */
  readonly #words: string;
  readonly #traditional: string;
  readonly #english: string;
  readonly #sensitive: string;
  /** All readings without tones and blanks, a line per word. */
  readonly #sounds: string;
  /** Only what nothing is found for needs it. */
  #spelling: ReturnType<typeof openSpelling> | undefined;
  #phrases: ReturnType<typeof openPhrases> | undefined;

  constructor(dictionary: Dictionary) {
    this.#dictionary = dictionary;
    this.#words = withoutMarksInside(dictionary.column("word").toLowerCase());
    this.#traditional = withoutMarksInside(dictionary.column("traditional").toLowerCase());
    this.#english = dictionary.column("senses").toLowerCase();
    this.#sensitive = dictionary.column("sensitive").toLowerCase();
    this.#sounds = withoutTones(dictionary.column("pinyin")).replaceAll(",", "");
  }

  search(text: string, showSensitive: boolean): DictionaryEntry[] {
    const query = soughtText(text)
      .replaceAll("’", "'")
      .replace(/^(?:\d|10)$/, (figure) => NUMBERS[Number(figure)]!);
    if (query === "") return [];
    if (/\p{Script=Han}/u.test(query))
      return this.#entries(this.#written(query, showSensitive), showSensitive, (row) =>
        this.#writtenAs(row, query),
      ).map((entry) => (this.#isForm(entry.rank, query) ? { ...entry, traditional: query } : entry));
    const sound = typedSound(query);
    const ways = waysToSay(query);
    return this.#entries(this.#meaningOrSounding(query, sound, showSensitive), showSensitive, (row) => ({
      reading: sound && this.#heardIn(row, sound)?.reading,
      form: this.#formMeaning(row, ways),
    }));
  }

  /**
   * Each word gets one sum, and the lowest stands first: how rare it is, and how far from what was typed. Both are counted
   * in doublings. `COSTS` in typedEnglish.ts says what is how far.
   */
  #meaningOrSounding(query: string, sound: TypedSound | undefined, showSensitive: boolean): number[] {
    const sums = new Map<number, number>();
    const add = (distances: Iterable<readonly [number, number]>) => {
      for (const [row, far] of distances)
        sums.set(row, Math.min(rarityOf(row) + far, sums.get(row) ?? Infinity));
    };
    const heard = sound ? this.#sounding(query, sound) : [];
    add(heard);
    // Of one letter people want to see pinyin. Only "I" is a word.
    if (/^[a-hj-z]$/.test(query)) return inOrder(sums);
    // "aa" is AA制.
    const spelt = this.#rowsWith({ text: this.#words, part: `\n${query}` }, FEW);
    add(spelt.map((row) => [row, COSTS.misspelt]));
    const meant = this.#meaning(waysToSay(query), showSensitive);
    add(meant);
    const nearest = () => Math.min(...sums.values());
    const saysJust = (row: number) => row < WELL_SPELT && (meant.get(row) ?? Infinity) < COSTS.otherName;
    // "faster" is "fast", but a waiter doesn't wait.
    if (nearest() > NEAR && ![...meant.keys()].some(saysJust))
      add(this.#meaning(waysToSay(query, true), showSensitive));
    const isHeard = heard.some(([row, far]) => row < WELL_KNOWN && far < COSTS.misspelt);
    const phrase = sound && !isHeard ? this.#nearlySounding(sound) : undefined;
    if (phrase?.meant !== undefined) add([[phrase.meant, COSTS.misspelt]]);
    const rows = inOrder(sums);
    const isFound =
      heard.some(([, far]) => far < COSTS.misspelt) ||
      rows.some((row) => row < WELL_KNOWN && sums.get(row)! - rarityOf(row) < COSTS.lacks);
    if (!isFound) {
      const corrected = this.#corrected(this.#asSpelt(query));
      if (corrected !== query)
        return [...this.#meaningOrSounding(corrected, typedSound(corrected), showSensitive), ...rows];
      if (nearest() > FAR) return [...(phrase?.words ?? this.#wordByWord(query)), ...rows];
    }
    // "hen" may be 很, 恨 or 狠, but a hen as well: who means it finds it among the first three.
    const just = rows.findIndex(saysJust);
    return just < FEW ? rows : rows.toSpliced(just, 1).toSpliced(FEW - 1, 0, rows[just]!);
  }

  /** 租 and 房子 for "rent a house", which is no entry. */
  #wordByWord(typed: string): number[] {
    const words = tellingWords(typed);
    if (words.length < 2 || words.length > MOST_WORDS) return [];
    return words.flatMap((word) => this.#meaningOrSounding(word, undefined, false).slice(0, 1));
  }

  /** The words that have to do with it, and how far each is from it. */
  #meaning(ways: readonly Way[], showSensitive: boolean): ReadonlyMap<number, number> {
    const beginnings = beginningsOf(ways);
    const distances = new Map<number, number>();
    for (const text of showSensitive ? [this.#english, this.#sensitive] : [this.#english]) {
      const fits: Fits = (start, end) => {
        if (!isWordStart(text, start)) return false;
        while (isLetterOrDigit(text.charCodeAt(end))) end++;
        return isSaid(ways, text.slice(start, end));
      };
      const lines = this.#dictionary.linesOf(text);
      for (const part of beginnings) {
        // Parts of one or two letters stand everywhere.
        const until = part.length < 3 ? WELL_KNOWN : undefined;
        for (const row of this.#rowsWith({ text, part, fits }, ENGLISH_DEPTH, until)) {
          if (distances.has(row)) continue;
          const senses = text.slice(lines[row], (lines[row + 1] ?? text.length + 1) - 1);
          const isCharacter = row >= BEST_KNOWN && this.#dictionary.cell("word", row).length === 1;
          distances.set(row, howFar(senses, ways, beginnings) + (isCharacter ? COSTS.character : 0));
        }
      }
    }
    return distances;
  }

  /** The words that sound so, and how far each is from it. */
  #sounding(typed: string, sound: TypedSound): (readonly [number, number])[] {
    const isWhole: Fits = (_, end) => /^\s?$/.test(this.#sounds.charAt(end));
    const fitsRow = sound.isPrecise ? (row: number) => this.#heardIn(row, sound) !== undefined : undefined;
    const conditions = ["\n", READING_END].flatMap((before) =>
      sound.spellings.map((spelling) => ({ text: this.#sounds, part: before + spelling, fitsRow })),
    );
    const whole = this.#inOrder(conditions.map((condition) => ({ ...condition, fits: isWhole })));
    const rows = new Set([...whole, ...this.#inOrder(conditions)]);
    if (rows.size > 0 || !sound.isPrecise)
      return [...rows].map((row) => [row, this.#heardIn(row, sound)?.far ?? Infinity]);
    // Rarer readings stand in explanations: "also pr. [shui2]".
    const part = `[${pinyinMarksToNumbers(typed)}]`;
    return this.#rowsWith({ text: this.#english, part }, FEW).map((row) => [row, COSTS.otherReading]);
  }

  /** Which reading of a word was asked for: 行 is also háng. */
  #heardIn(row: number, sound: TypedSound) {
    const readings = this.#dictionary.cell("pinyin", row).split(READING_END);
    const isOnlyInside = (reading: number) =>
      reading > 0 &&
      this.#dictionary.cell("senses", row).split(READING_END)[reading]?.startsWith("used in ") === true;
    const heard = readings.flatMap((pinyin, reading) => {
      const isNear = !sound.fits(pinyin);
      if (isNear && !(sound.isPrecise && sound.nearlyFits(pinyin))) return [];
      const far =
        COSTS.heard +
        COSTS.otherReading * reading +
        (isNear ? COSTS.nearTone : 0) +
        (sound.isWhole(pinyin) ? 0 : COSTS.begunSound) +
        (isOnlyInside(reading) ? COSTS.onlyInside : 0);
      return [{ reading, far }];
    });
    return heard.toSorted((one, other) => one.far - other.far)[0];
  }

  #entries(rows: readonly number[], showSensitive: boolean, asked?: (row: number) => AskedFor) {
    return [...new Set(rows)]
      .filter((row) => showSensitive || this.#isHarmless(row))
      .slice(0, SHOWN)
      .map((row) => this.#dictionary.entry(row, asked?.(row)));
  }

  /** 吃饭 for "chifang", and 看 and 电影 for "kan dianying". But "change" is English. */
  #nearlySounding({ parts }: TypedSound) {
    const letters = parts.join("");
    if (letters.length > LONGEST_PHRASE) return undefined;
    const english = this.#common(this.#english);
    const isEnglish = parts.every((part) => hasWord(english, part));
    if (isEnglish && (parts.length === 1 || parts.some((part) => part.length > LONGEST_SYLLABLE)))
      return undefined;
    this.#phrases ??= openPhrases(
      this.#common(this.#sounds)
        .trim()
        .split("\n")
        .map((readings) => readings.split(READING_END, 1)[0]!),
    );
    const { meant, words } = this.#phrases(parts);
    return { meant: isEnglish ? undefined : meant, words: words.length > 0 ? words : undefined };
  }

  /** What a text with a line per word says of those that learners meet. */
  #common(text: string) {
    return text.slice(0, this.#dictionary.linesOf(text)[WELL_KNOWN]);
  }

  #corrected(typed: string) {
    this.#spelling ??= openSpelling(
      this.#common(this.#english),
      this.#common(this.#dictionary.column("pinyin")),
      (word) =>
        this.#rowsWith({ text: this.#english, part: word, fits: this.#isWholeWord }, 1, WELL_SPELT).length >
        0,
    );
    return this.#spelling(typed);
  }

  /** Whoever types 妳 reads 妳 in the row of 你. */
  #isForm(row: number, typed: string) {
    return (
      this.#dictionary.cell("word", row) !== typed &&
      this.#dictionary.readings(row).some(({ traditional }) => traditional.includes(typed))
    );
  }

  /** 髮 is how 发 is written where it means "hair". */
  #writtenAs(row: number, typed: string): AskedFor {
    if (this.#dictionary.cell("word", row) === typed) return { form: typed };
    const reading = this.#dictionary
      .readings(row)
      .findIndex(({ traditional }) => traditional.includes(typed));
    return reading < 0 ? {} : { reading, form: typed };
  }

  /** "pine" is 松 in traditional texts, and "loose" 鬆. */
  #formMeaning(row: number, ways: readonly Way[]) {
    if (this.#dictionary.cell("forms", row) === "") return undefined;
    const forms = this.#dictionary.readings(row).flatMap(({ forms = [] }) => forms);
    return forms.find(({ senses }) =>
      senses.some((sense) => (sense.toLowerCase().match(/[a-z]+/g) ?? []).some((word) => isSaid(ways, word))),
    )?.traditional;
  }

  /** The word itself, longer ones, then those whose English mentions it. */
  #written(typed: string, showSensitive: boolean): number[] {
    const texts = [this.#words, this.#traditional];
    const containing = this.#inOrder(texts.map((text) => ({ text, part: typed })));
    const exact = this.#exact(typed);
    const soundOf = (row: number) =>
      this.#dictionary.readings(row)[this.#writtenAs(row, typed).reading ?? 0]!.pinyin;
    /** 妳 was "milk" in old books. */
    const isForgotten = (row: number) =>
      this.#isForm(row, typed) &&
      !this.#dictionary.readings(row).some(({ traditional }) => traditional[0] === typed);
    // 想像 is another way to write 想象: one of the two is enough, the one that lessons teach.
    const isTwice = (row: number) =>
      exact.includes(row) && row !== exact[0] && (soundOf(row) === soundOf(exact[0]!) || isForgotten(row));
    return [
      ...exact,
      ...containing,
      ...(containing.length < DEPTH ? this.#inOrder(this.#mentioning(typed, showSensitive)) : []),
    ].filter((row) => !isTwice(row));
  }

  #mentioning(typed: string, showSensitive: boolean, fits?: (text: string) => Fits): Condition[] {
    const texts = showSensitive ? [this.#english, this.#sensitive] : [this.#english];
    return texts.map((text) => ({ text, part: typed, fits: fits?.(text) }));
  }

  /**
   * "icecream", "wifi" and "dont" as the dictionary spells them, if nothing begins like that. "Wash hands" and "wash my
   * hands" are "to wash one's hands" there.
   */
  #asSpelt(typed: string) {
    const isBegun: Fits = (start) => isWordStart(this.#english, start);
    const letters = typed.replace(/[^a-z]/g, "");
    const beginning = { text: this.#english, part: typed, fits: isBegun };
    if (letters.length < 4 || letters.length > 30 || this.#rowsWith(beginning, 1, WELL_SPELT).length > 0)
      return typed;
    const words = typed.replace(/ (?:my|your|his|her|our|their)(?= )/g, "").match(/[a-z]+/g)!;
    const spellings = [Array.from(letters).join("[ ',-]{0,2}"), words.join("(?: one's| the| an?)? ")];
    const matches = spellings.map((spelling) =>
      new RegExp(`(?<![a-z])${spelling}(?![a-z])`).exec(this.#english),
    );
    // "adress" is no "a dress".
    return matches.find((one) => one && !/^an? /.test(one[0]))?.[0] ?? typed;
  }

  /** The first rows that meet one of the conditions, before the row `until`. */
  #inOrder(conditions: readonly Condition[], limit = DEPTH, until = this.#dictionary.size): number[] {
    let found: number[] = [];
    let end = until;
    for (const condition of conditions) {
      const more = this.#rowsWith(condition, limit, end);
      found = [...new Set([...found, ...more])].sort((a, b) => a - b).slice(0, limit);
      if (found.length === limit) end = found.at(-1)!;
    }
    return found;
  }

  #rowsWith(
    { text, part, fits, fitsRow }: Condition,
    limit: number,
    until = this.#dictionary.size,
  ): number[] {
    const lines = this.#dictionary.linesOf(text);
    // A view of the text, not a copy.
    const searched = until < lines.length ? text.slice(0, lines[until]) : text;
    const rows: number[] = [];
    // A part may begin with the line feed before its row.
    const lead = part.startsWith("\n") ? 1 : 0;
    let at = searched.indexOf(part);
    while (at >= 0 && rows.length < limit) {
      if (fits && !fits(at, at + part.length)) {
        at = searched.indexOf(part, at + 1);
        continue;
      }
      const row = this.#dictionary.rowAt(text, at + lead);
      if (!fitsRow || fitsRow(row)) rows.push(row);
      const next = lines[row + 1];
      if (next === undefined) break;
      at = searched.indexOf(part, next - 1);
    }
    return rows;
  }

  #isHarmless(row: number) {
    return this.#dictionary.cell("sensitive", row) === "" || /\S/.test(this.#dictionary.cell("senses", row));
  }

  /** The word itself, in either script, the best known first: 乾 is "dry" long before it is a sign of the 八卦. */
  #exact(typed: string): number[] {
    const isWhole = (text: string): Fits => {
      return (start, end) => /\s/.test(text[start - 1]!) && /^\s?$/.test(text.charAt(end));
    };
    return this.#inOrder(
      [this.#words, this.#traditional].map((text) => ({ text, part: typed, fits: isWhole(text) })),
    );
  }

  #isWholeWord = (start: number, end: number) => isWholeWord(this.#english, start, end);
}
