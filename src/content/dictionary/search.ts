import { pinyinNumbersToMarks } from "../pinyin.ts";
import type { Dictionary, DictionaryEntry } from "./dictionary.ts";
import { GLOSS_END, READING_END, SENSE_END } from "./format.ts";

const LIMIT = 60;
/** So many words that mean or sound just like what was typed go first. */
const BEST = 5;
/** Rows in which such words are looked for: most learners never meet the others. */
const COMMON = 20_000;
const TONE_MARKS = "\u0304\u0301\u030C\u0300";

/** What a typed text asks for, when it can be pinyin. */
interface Sound {
  /** "nǐ hǎo", "ni3hao3" and "Ni Hao" all sound like "nihao". */
  readonly plain: string;
  /** What people type for it as well: "nuer" for 女儿, "yidianer" for 一点儿. */
  readonly spellings: readonly string[];
  /** The tones that were typed. */
  readonly tones?: RegExp;
  /** "Xi'an" has two syllables, 先 only one. */
  readonly syllables?: string;
}

function soundOf(typed: string): Sound | undefined {
  const marked = pinyinNumbersToMarks(typed.toLowerCase().replace(/(?<=\p{L}:?)([1-5])/gu, "$1 "))
    .normalize("NFD")
    .replace(/[\s'’]/g, "")
    .replaceAll("u\u0308", "v");
  if (!new RegExp(`^[a-z${TONE_MARKS}]+$`).test(marked)) return undefined;
  const plain = marked.replace(new RegExp(`[${TONE_MARKS}]`, "g"), "");
  const spellings = [plain, plain.replace(/(?<=[nl])u(?=[^aino]|$)/g, "v"), plain.replace(/er$/, "r")];
  const [, parted] = /^(\p{L}+['’]\p{L}+)$/u.exec(typed.toLowerCase()) ?? [];
  const sound = {
    plain,
    spellings: [...new Set(spellings)],
    ...(parted && plain === marked && { syllables: parted.replace(/['’]/, " ") }),
  };
  if (plain === marked) return sound;
  const pattern = marked.replace(new RegExp(`[a-z](?![${TONE_MARKS}])`, "g"), `$&[${TONE_MARKS}]?`);
  return { ...sound, tones: new RegExp(`^${pattern}`) };
}

/** "lu:4 se4" as it is compared with typed tones: "lv̀sè" without composed letters. */
const spoken = (pinyin: string) =>
  pinyinNumbersToMarks(pinyin).toLowerCase().normalize("NFD").replaceAll(" ", "").replaceAll("u\u0308", "v");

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

/** Not as a part of a longer word: "cat", but not in "category". */
function hasWord(text: string, word: string) {
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    if (isWholeWord(text, at, at + word.length)) return true;
  }
  return false;
}
const isWholeWord = (text: string, start: number, end: number) =>
  !isLetterOrDigit(text.charCodeAt(start - 1)) && !isLetterOrDigit(text.charCodeAt(end));

/**
 * Finds words by characters, pinyin or English while a person types.
 *
 * Rows lie in rank order. Each condition therefore looks only as far as the sixtieth row that the conditions
 * before it have found: the cheap ones go first.
 */
export class DictionarySearch {
  readonly #dictionary: Dictionary;
  readonly #english: string;
  readonly #sensitive: string;
  /** All readings without tones and blanks, a line per word. */
  readonly #sounds: string;

  constructor(dictionary: Dictionary) {
    this.#dictionary = dictionary;
    this.#english = dictionary.column("senses").toLowerCase();
    this.#sensitive = dictionary.column("sensitive").toLowerCase();
    this.#sounds = withoutTones(dictionary.column("pinyin"));
  }

  search(text: string, showSensitive: boolean): DictionaryEntry[] {
    const typed = text.trim();
    if (typed === "") return [];
    const sound = soundOf(typed);
    const hasChinese = /\p{Script=Han}/u.test(typed);
    const best = hasChinese ? this.#exact(typed) : this.#meaningOrSounding(typed.toLowerCase(), sound);
    const rows = this.#inOrder(this.#conditions(typed, sound, showSensitive), LIMIT, this.#dictionary.size);
    const ordered = hasChinese ? rows : this.#plainFirst(rows, typed.toLowerCase(), sound);
    const shown = [...new Set([...best, ...ordered])].filter((row) => showSensitive || this.#isHarmless(row));
    return shown
      .slice(0, LIMIT + 1)
      .map((row) => this.#dictionary.entry(row, sound && Math.max(0, this.#readingFor(row, sound))));
  }

  #conditions(typed: string, sound: Sound | undefined, showSensitive: boolean): Condition[] {
    const lower = typed.toLowerCase();
    const word = this.#dictionary.column("word");
    const traditional = this.#dictionary.column("traditional");
    const sounding = sound ? this.#sounding(sound) : [];
    const asWord: Condition = { text: this.#english, part: lower, fits: this.#isWholeWord };
    const isEnglish = /[a-z]/.test(lower) && this.#inOrder([asWord], 1, COMMON).length > 0;
    return isEnglish
      ? [
          ...sounding,
          asWord,
          { text: word, part: `\n${typed}` },
          ...["\n", READING_END, " "].map((before) => ({ text: traditional, part: before + typed })),
        ]
      : [
          ...sounding,
          { text: word, part: typed },
          { text: traditional, part: typed },
          { text: this.#english, part: lower },
          ...(showSensitive ? [{ text: this.#sensitive, part: lower }] : []),
        ];
  }

  /** The first rows that meet one of the conditions, before the row `until`. */
  #inOrder(conditions: readonly Condition[], limit: number, until: number): number[] {
    let found: number[] = [];
    let end = until;
    for (const condition of conditions) {
      const more = this.#rowsWith(condition, limit, end);
      found = [...new Set([...found, ...more])].sort((a, b) => a - b).slice(0, limit);
      if (found.length === limit) end = found.at(-1)!;
    }
    return found;
  }

  #rowsWith({ text, part, fits, fitsRow }: Condition, limit: number, until: number): number[] {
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

  /** Words that one sees to fit go before those that only mention the term: 和 can also be "to mix with water". */
  #plainFirst(rows: readonly number[], lower: string, sound: Sound | undefined): number[] {
    const sounds = (row: number) => sound !== undefined && this.#readingFor(row, sound) >= 0;
    const plain = new Set(rows.filter((row) => this.#plainlyMeans(row, lower) || sounds(row)));
    return [...plain, ...rows.filter((row) => !plain.has(row))];
  }

  /** The term stands in our own few words, otherwise in the first two senses. */
  #plainlyMeans(row: number, lower: string) {
    const [first = ""] = this.#dictionary.cell("senses", row).toLowerCase().split(READING_END);
    const [gloss = "", rest] = first.split(GLOSS_END);
    return hasWord(rest === undefined ? gloss.split(SENSE_END, 2).join(SENSE_END) : gloss, lower);
  }

  #isHarmless(row: number) {
    return this.#dictionary.cell("sensitive", row) === "" || /\S/.test(this.#dictionary.cell("senses", row));
  }

  /** The word itself, also when it was typed in traditional characters. */
  #exact(typed: string): number[] {
    const row = this.#dictionary.find(typed);
    if (row !== undefined) return [row];
    const text = this.#dictionary.column("traditional");
    const isWhole: Fits = (start, end) => /\s/.test(text[start - 1]!) && /^\s?$/.test(text.charAt(end));
    return this.#rowsWith({ text, part: typed, fits: isWhole }, 1, this.#dictionary.size);
  }

  /**
   * "water" finds 水 before the words that only have to do with water; "xuexi" 学习 before 学校. Names are the same
   * in both languages: "beijing" is 北京, then 背景.
   */
  #meaningOrSounding(lower: string, sound: Sound | undefined): number[] {
    const asSense: Condition = { text: this.#english, part: lower, fits: this.#isWholeSense };
    const asOwnMeaning: Condition = { text: this.#english, part: lower, fits: this.#isOwnMeaning };
    const asReading = sound
      ? this.#sounding(sound).map((condition) => ({
          ...condition,
          fits: (_: number, end: number) => /^\s?$/.test(this.#sounds.charAt(end)),
        }))
      : [];
    const isName = (row: number) =>
      /^[A-Z]/.test(this.#dictionary.cell("pinyin", row)) &&
      hasWord(this.#dictionary.cell("senses", row).toLowerCase(), lower);
    return [
      ...this.#inOrder(asReading, LIMIT, COMMON).filter(isName),
      ...this.#inOrder([...asReading, asOwnMeaning], BEST, COMMON),
      ...this.#inOrder([asSense], LIMIT, COMMON)
        .filter((row) => this.#plainlyMeans(row, lower))
        .slice(0, BEST),
    ];
  }

  /** "hello" is 你好; 喂 is "hello (on the phone)". */
  #isOwnMeaning = (start: number, end: number) =>
    this.#isWholeSense(start, end) &&
    this.#english[end] !== " " &&
    /^[^\n\t\v/]*\v/.test(this.#english.slice(end, end + 60));

  #isWholeWord = (start: number, end: number) => isWholeWord(this.#english, start, end);

  /** A whole sense, or one of its parts: "open" in "to open; to drive", but not in "open country". */
  #isWholeSense = (start: number, end: number) =>
    this.#isWholeWord(start, end) &&
    /^(?:[\n\t\v/;]|$| \()/.test(this.#english.slice(end, end + 2)) &&
    /(?:^|[\n\t\v/]|; )(?:to |a |the )?$/.test(this.#english.slice(Math.max(0, start - 6), start));

  #sounding(sound: Sound): Condition[] {
    const isPrecise = sound.tones !== undefined || sound.syllables !== undefined;
    const fitsRow = isPrecise ? (row: number) => this.#readingFor(row, sound) >= 0 : undefined;
    return ["\n", READING_END].flatMap((before) =>
      sound.spellings.map((spelling) => ({ text: this.#sounds, part: before + spelling, fitsRow })),
    );
  }

  /** Which reading of a word was asked for: 行 is also háng. */
  #readingFor(row: number, { spellings, syllables, tones }: Sound) {
    return this.#dictionary
      .cell("pinyin", row)
      .split(READING_END)
      .findIndex((pinyin) => {
        if (tones) return tones.test(spoken(pinyin));
        if (syllables)
          return pinyin.toLowerCase().replaceAll("u:", "v").replace(/\d/g, "").startsWith(syllables);
        const said = withoutTones(pinyin);
        return spellings.some((spelling) => said.startsWith(spelling));
      });
  }
}

/** "lu:4 se4" as people type it: "lvse". By bytes, since a pattern takes ten times as long for the whole column. */
function withoutTones(pinyin: string) {
  const [blank, one, five, colon, a, z] = Array.from(" 15:AZ", (character) => character.charCodeAt(0)) as [
    number,
    number,
    number,
    number,
    number,
    number,
  ];
  const bytes = new TextEncoder().encode(pinyin);
  let length = 0;
  for (const byte of bytes) {
    if (byte === blank || (byte >= one && byte <= five)) continue;
    if (byte === colon) bytes[length - 1] = "v".charCodeAt(0);
    else bytes[length++] = byte >= a && byte <= z ? byte + 32 : byte;
  }
  return new TextDecoder().decode(bytes.subarray(0, length));
}
