import { pinyinNumbersToMarks } from "../pinyin.ts";
import type { Dictionary, DictionaryEntry } from "./dictionary.ts";
import { READING_END } from "./format.ts";

const LIMIT = 60;
/** So many words that mean or sound just like what was typed go first: "water" finds 水, "xuexi" 学习. */
const BEST = 5;
const TONE_MARKS = "\u0304\u0301\u030C\u0300";

/** The first row from `row` on that meets a condition; Infinity when there is none. */
type Finder = (row: number) => number;

/** What a typed text asks for, when it can be pinyin. */
interface Sound {
  /** "nǐ hǎo", "ni3hao3" and "Ni Hao" all sound like "nihao". */
  readonly plain: string;
  /** The tones that were typed. */
  readonly tones?: RegExp;
}

function soundOf(typed: string): Sound | undefined {
  const marked = pinyinNumbersToMarks(typed.toLowerCase().replace(/(?<=\p{L}:?)([1-5])/gu, "$1 "))
    .normalize("NFD")
    .replace(/[\s'’]/g, "")
    .replaceAll("u\u0308", "v");
  if (!new RegExp(`^[a-z${TONE_MARKS}]+$`).test(marked)) return undefined;
  const plain = marked.replace(new RegExp(`[${TONE_MARKS}]`, "g"), "");
  if (plain === marked) return { plain };
  const pattern = marked.replace(new RegExp(`[a-z](?![${TONE_MARKS}])`, "g"), `$&[${TONE_MARKS}]?`);
  return { plain, tones: new RegExp(`^${pattern}`) };
}

/** "lu:4 se4" as it is compared with typed tones: "lv̀sè" without composed letters. */
const spoken = (pinyin: string) =>
  pinyinNumbersToMarks(pinyin).toLowerCase().normalize("NFD").replaceAll(" ", "").replaceAll("u\u0308", "v");

/**
 * Finds words by characters, pinyin or English while a person types.
 *
 * Rows lie in rank order, so each condition only looks for its next hit, and the search ends after 60 rows.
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
    const lower = typed.toLowerCase();
    const sound = soundOf(typed);
    const word = this.#dictionary.column("word");
    const traditional = this.#dictionary.column("traditional");

    const wholeWord = /[a-z]/i.test(typed) ? this.#wholeWord(this.#english, lower) : undefined;
    const conditions =
      wholeWord && wholeWord(0) < Infinity
        ? [
            wholeWord,
            ...["\n", READING_END, " "].map((before) => this.#containing(traditional, before + typed)),
            this.#containing(word, `\n${typed}`),
          ]
        : [
            this.#containing(word, typed),
            this.#containing(traditional, typed),
            this.#containing(this.#english, lower),
            ...(showSensitive ? [this.#containing(this.#sensitive, lower)] : []),
          ];
    if (sound) conditions.push(...this.#sounding(sound));

    const exact = /^[\w\s]+$/.test(typed)
      ? this.#inOrder(
          [this.#wholeSense(lower), ...(sound ? this.#sounding(sound, true) : [])],
          showSensitive,
          BEST,
        )
      : this.#exact(typed).filter((row) => showSensitive || this.#hasHarmlessSense(row));
    const rows = new Set([...exact, ...this.#inOrder(conditions, showSensitive, LIMIT)]);
    return [...rows]
      .slice(0, LIMIT + 1)
      .map((row) => this.#dictionary.entry(row, sound && Math.max(0, this.#readingFor(row, sound))));
  }

  #inOrder(conditions: readonly Finder[], showSensitive: boolean, limit: number) {
    const next = conditions.map((find) => find(0));
    const rows: number[] = [];
    while (rows.length < limit) {
      const row = Math.min(...next);
      if (row === Infinity) break;
      if (showSensitive || this.#hasHarmlessSense(row)) rows.push(row);
      next.forEach((found, place) => {
        if (found === row) next[place] = conditions[place]!(row + 1);
      });
    }
    return rows;
  }

  #hasHarmlessSense(row: number) {
    return (
      /[^\s]/.test(this.#dictionary.cell("senses", row)) || this.#dictionary.cell("sensitive", row) === ""
    );
  }

  /** The word itself, also when it was typed in traditional characters. */
  #exact(typed: string): number[] {
    const row = this.#dictionary.find(typed);
    if (row !== undefined) return [row];
    const column = this.#dictionary.column("traditional");
    const found = this.#matching(
      column,
      typed,
      (before, after) => /\s$/.test(before) && /^(?:\s|$)/.test(after),
    )(0);
    return found === Infinity ? [] : [found];
  }

  #containing(text: string, part: string): Finder {
    return this.#matching(text, part, () => true);
  }

  #wholeWord(text: string, part: string): Finder {
    return this.#matching(
      text,
      part,
      (before, after) => !/[\p{L}\d]$/u.test(before) && !/^[\p{L}\d]/u.test(after),
    );
  }

  /** A whole sense, or one of its parts: "open" in "to open; to drive", but not in "open country". */
  #wholeSense(part: string): Finder {
    const after = /^(?:[\n\t\v/;]|$| \()/;
    const before = /(?:^|[\n\t\v/]|; )(?:to |a |the )?$/;
    return this.#matching(this.#english, part, (start, end) => after.test(end) && before.test(start));
  }

  #sounding(sound: Sound, whole = false): Finder[] {
    return ["\n", READING_END].map((before) => {
      const fits = (_: string, after: string) => !whole || /^(?:\s|$)/.test(after);
      const find = this.#matching(this.#sounds, before + sound.plain, fits);
      return (from) => {
        let row = find(from);
        while (sound.tones && row < Infinity && this.#readingFor(row, sound) < 0) row = find(row + 1);
        return row;
      };
    });
  }

  /** Which reading of a word was asked for: 行 is also háng. */
  #readingFor(row: number, { plain, tones }: Sound) {
    return this.#dictionary
      .cell("pinyin", row)
      .split(READING_END)
      .findIndex((pinyin) => (tones ? tones.test(spoken(pinyin)) : withoutTones(pinyin).startsWith(plain)));
  }

  /** `fits` gets the last characters before a hit and the first ones after it. */
  #matching(text: string, part: string, fits: (before: string, after: string) => boolean): Finder {
    const lines = this.#dictionary.linesOf(text);
    return (from) => {
      if (from >= lines.length) return Infinity;
      // A part may begin with the line feed before the row.
      let at = text.indexOf(part, Math.max(0, lines[from]! - 1));
      while (
        at >= 0 &&
        !fits(text.slice(Math.max(0, at - 6), at), text.slice(at + part.length, at + part.length + 2))
      ) {
        at = text.indexOf(part, at + 1);
      }
      return at < 0 ? Infinity : this.#dictionary.rowAt(text, at + (part.startsWith("\n") ? 1 : 0));
    };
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
