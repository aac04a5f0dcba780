import { foldDiacritics, shownPinyin } from "../chinese/pinyin.ts";
import { COLUMN_END, COLUMNS, GLOSS_END, READING_END, SENSE_END, type Column } from "./format.ts";
import { isDate } from "./numbers.ts";
import { formIn, formKey, inTraditional } from "./traditional.ts";

/** A word of the dictionary in short, as lists show it. */
export interface DictionaryEntry {
  /** The line in the file: 0 is the best known word. */
  readonly rank: number;
  readonly simplified: string;
  readonly traditional: string;
  /** The most common reading: "xué xí". */
  readonly pinyin: string;
  /** HSK 1 to 6, 7 for the band 7-9. */
  readonly hskLevel?: number;
  /** "noun", "verb"; missing for words that nobody is examined in. */
  readonly kind?: string;
  /** Its measure words, the usual one first. */
  readonly classifiers?: readonly string[];
  /** Our own short meaning, for the words of the first levels. */
  readonly gloss?: string;
  readonly senses: readonly string[];
  /** Senses for learners who allow sensitive words. */
  readonly sensitive: readonly string[];
  /** What `traditional` means, where other forms mean other things: 松 is a pine, and 鬆 "loose". */
  readonly formSenses?: readonly string[];
  /** What the same character is in traditional texts: somebody who types 只 there means "only", and not 隻. */
  readonly inTraditional?: DictionaryEntry;
}

/** 松 as a pine: one of the traditional forms of a word, with what only this one means. */
interface WrittenForm {
  readonly traditional: string;
  readonly senses: readonly string[];
}

export interface DictionaryReading {
  /** With tone digits: "xue2 xi2". */
  readonly pinyin: string;
  readonly traditional: readonly string[];
  /** Our own short meaning, for the words of the first levels. */
  readonly gloss?: string;
  readonly senses: readonly string[];
  readonly sensitive: readonly string[];
  /** What a character means inside words: 话 is "speech; words" in 电话. */
  readonly inside?: string;
  /** The first of the traditional forms, where each means something else. */
  readonly forms?: readonly WrittenForm[];
}

/** The reading of a word that somebody asked for, and its traditional form. */
export interface AskedFor {
  readonly reading?: number;
  readonly form?: string;
}

/** How a word looks in texts that don't say how it is read: 只 is mostly "only", though beginners learn 隻 first. */
const MOSTLY: Readonly<Record<string, string>> = { 只: "只" };

/** "4loose/1pine" with the senses of a reading: the last belong to the forms, in their order. */
function writtenForms(
  column: string,
  traditional: readonly string[],
  senses: readonly string[],
): WrittenForm[] {
  const told = column.split(SENSE_END).map((form) => /^(\d+)(.*)$/.exec(form)!);
  let at = senses.length - told.reduce((sum, [, count]) => sum + Number(count), 0);
  return told.map(([, count, meaning = ""], index) => {
    const own = senses.slice(at, (at += Number(count)));
    return { traditional: traditional[index]!, senses: meaning ? [meaning, ...own] : own };
  });
}

const split = (text: string, by: string) => (text === "" ? [] : text.split(by));

/** Rows that are looked at before others have their turn. */
const STEP = 500;

/** Other pairs may share a place: there may be no such word after all. */
const PAIRS = 1 << 20;
const pairAt = (text: string, at: number) => (text.charCodeAt(at) * 769 + text.charCodeAt(at + 1)) % PAIRS;

/** One after the other: those without Chinese characters then take half the memory, and a server can take pauses. */
export function* columnsIn(file: Uint8Array): Generator<[Column, string]> {
  const decoder = new TextDecoder();
  let start = 0;
  for (const column of COLUMNS) {
    const found = file.indexOf(COLUMN_END.charCodeAt(0), start);
    const end = found < 0 ? file.length : found;
    yield [column, `\n${decoder.decode(file.subarray(start, end))}`];
    start = end + 1;
  }
}

/** The parsed file. Nothing but the columns and where their lines begin: 120,000 objects would fill a phone. */
export class Dictionary {
  readonly size: number;
  readonly #texts: ReadonlyMap<Column, string>;
  readonly #starts = new Map<string, Int32Array>();
  /** There are some 1,300 syllables: each is converted once. */
  readonly #syllables = new Map<string, string>();
  #rows: ReadonlyMap<string, number> | undefined;
  #longest: Uint8Array | undefined;
  #traditionalForms: ReadonlyMap<string, string> | undefined;

  constructor(file: Uint8Array | Iterable<readonly [Column, string]>) {
    this.#texts = new Map(file instanceof Uint8Array ? columnsIn(file) : file);
    this.size = this.column("word").split("\n").length - 1;
  }

  /** A whole column. Every line, also the first, has a line feed before it. */
  column(column: Column): string {
    return this.#texts.get(column)!;
  }

  /** Where the lines of a text begin that has one line for each word. */
  linesOf(text: string): Int32Array {
    const known = this.#starts.get(text);
    if (known) return known;
    const lines = new Int32Array(this.size);
    let at = -1;
    for (let row = 0; row < this.size; row++) lines[row] = (at = text.indexOf("\n", at + 1)) + 1;
    this.#starts.set(text, lines);
    return lines;
  }

  /** The row in which an offset of such a text lies. */
  rowAt(text: string, offset: number): number {
    const lines = this.linesOf(text);
    let [low, high] = [0, lines.length - 1];
    while (low < high) {
      const middle = (low + high + 1) >> 1;
      if (lines[middle]! <= offset) low = middle;
      else high = middle - 1;
    }
    return low;
  }

  cell(column: Column, row: number): string {
    const text = this.column(column);
    const lines = this.linesOf(text);
    const next = lines[row + 1];
    return text.slice(lines[row], next === undefined ? undefined : next - 1);
  }

  /** The row of a word in simplified characters. The first call takes longer: it builds the index. */
  find(word: string): number | undefined {
    this.#rows ??= new Map(
      this.column("word")
        .slice(1)
        .split("\n")
        .map((known, row) => [known, row]),
    );
    return this.#rows.get(word);
  }

  /**
   * How long a word can be that begins with these two characters. Cutting a text asks for all that stands in it, and a
   * look at a table is quicker than most of these questions.
   */
  longestFrom(first: string, second: string): number {
    if (!this.#longest) {
      // Whoever is ended in the middle must leave no half of it.
      const longest = new Uint8Array(PAIRS);
      const words = this.column("word");
      const starts = this.linesOf(words);
      starts.forEach((start, row) => {
        const length = (starts[row + 1] ?? words.length + 1) - start - 1;
        const pair = pairAt(words, start);
        longest[pair] = Math.max(longest[pair]!, Math.min(length, 255));
      });
      this.#longest = longest;
    }
    return this.#longest[pairAt(first + second, 0)]!;
  }

  readings(row: number): DictionaryReading[] {
    const word = this.cell("word", row);
    const [traditional, senses, sensitive, inside, forms] = (
      ["traditional", "senses", "sensitive", "inside", "forms"] as const
    ).map((column) => this.cell(column, row).split(READING_END));
    return this.cell("pinyin", row)
      .split(READING_END)
      .map((pinyin, index) => {
        const [first = "", rest] = (senses![index] ?? "").split(GLOSS_END);
        const written = split(traditional![index] ?? "", " ");
        const told = split(rest ?? first, SENSE_END);
        return {
          // A capital means a name.
          pinyin: isDate(word) ? pinyin.toLowerCase() : pinyin,
          traditional: written.length ? written : [word],
          ...(rest !== undefined && { gloss: first }),
          senses: told,
          sensitive: split(sensitive![index] ?? "", SENSE_END),
          ...(inside![index] && { inside: inside![index] }),
          ...(forms![index] && { forms: writtenForms(forms![index], written, told) }),
        };
      });
  }

  /** "xue2 xi2" as it is shown: "xué xí". A comma stands at its syllable. */
  marked(pinyin: string): string {
    return pinyin
      .replaceAll(" ,", ",")
      .split(" ")
      .map((syllable) => this.#markedSyllable(syllable))
      .join(" ");
  }

  #markedSyllable(syllable: string) {
    const known = this.#syllables.get(syllable);
    if (known !== undefined) return known;
    const marked = shownPinyin(syllable);
    this.#syllables.set(syllable, marked);
    return marked;
  }

  /** 见 xiàn is "to appear", not "to see". */
  entry(row: number, { reading, form }: AskedFor = {}): DictionaryEntry {
    const readings = this.readings(row);
    const first = readings[reading ?? 0]!;
    const told = reading === undefined ? readings : [first];
    const [level, kind] = (["level", "kind"] as const).map((column) => this.cell(column, row));
    const written = first.forms?.find(({ traditional }) => traditional === form) ?? first.forms?.[0];
    const word = this.cell("word", row);
    const classifiers = this.#classifiers(row);
    const isAsked = form !== undefined && reading === undefined && form === MOSTLY[word];
    const usual = isAsked ? readings.findIndex(({ traditional }) => traditional[0] === form) : 0;
    return {
      rank: row,
      simplified: word,
      traditional: written?.traditional ?? first.traditional[0]!,
      pinyin: this.marked(first.pinyin),
      ...(level && { hskLevel: Number(level) }),
      ...(kind && { kind }),
      ...(classifiers.length > 0 && { classifiers }),
      ...(first.gloss && { gloss: first.gloss }),
      senses: told.flatMap(({ gloss, senses }) => (gloss ? [gloss, ...senses] : senses)),
      sensitive: told.flatMap(({ sensitive }) => sensitive),
      ...(written && { formSenses: written.senses }),
      ...(usual > 0 && { inTraditional: this.entry(row, { reading: usual }) }),
    };
  }

  /** The measure words of a thing, the usual one first. */
  measuresOf(thing: string): readonly string[] {
    const row = this.find(thing);
    return row === undefined ? [] : this.#classifiers(row);
  }

  #classifiers(row: number) {
    const all = this.cell("classifiers", row);
    return all === "" ? [] : all.split(" ");
  }

  /** Of "发" as it is mostly read, or of "发/fà/髮", as `wordKey` names it. */
  entryOf(key: string): DictionaryEntry | undefined {
    const [word = "", pinyin, form] = key.split("/");
    const row = this.find(word);
    if (row === undefined || !pinyin) return row === undefined ? undefined : this.entry(row);
    return this.entry(row, { reading: this.#readingLike(row, pinyin, form), form });
  }

  /** A light syllable has lost its tone: then its form tells, or the best known reading is meant. */
  #readingLike(row: number, pinyin: string, form = "") {
    const readings = this.readings(row).map((one) => ({ ...one, said: this.marked(one.pinyin).normalize() }));
    const toneless = (text: string) => foldDiacritics(text).toLowerCase();
    const isAlike = ({ said }: { said: string }) => toneless(said) === toneless(pinyin);
    const found =
      readings.find(({ said }) => said === pinyin.normalize()) ??
      readings.find((one) => isAlike(one) && one.traditional.includes(form)) ??
      readings.find(isAlike);
    return found ? readings.indexOf(found) : 0;
  }

  /** All words with an HSK level. */
  levels(): Map<string, number> {
    const levels = new Map<string, number>();
    const column = this.column("level").slice(1).split("\n");
    column.forEach((level, row) => level && levels.set(this.cell("word", row), Number(level)));
    return levels;
  }

  /** How a word looks in traditional texts; undefined where it is no word. */
  formOf(word: string, pinyin = ""): string | undefined {
    const row = this.find(word);
    if (row === undefined) return undefined;
    const forms = this.#formsByReading(row);
    return forms.get(pinyin.normalize()) ?? MOSTLY[word] ?? [...forms.values()][0];
  }

  #formsByReading(row: number): Map<string, string> {
    return new Map(
      this.readings(row).map(({ pinyin, traditional }) => [this.marked(pinyin).normalize(), traditional[0]!]),
    );
  }

  /**
   * What a phone needs to show texts in traditional characters: those that look different, and words that aren't put
   * together from them: 皇后 stays as it is, though 后 alone is 後.
   */
  traditionalForms(): ReadonlyMap<string, string> {
    const steps = this.findingTraditionalForms();
    for (let step = steps.next(); ; step = steps.next()) if (step.done) return step.value;
  }

  /** The same for a server, which lets others go first after each step. */
  *findingTraditionalForms(): Generator<void, ReadonlyMap<string, string>> {
    if (this.#traditionalForms) return this.#traditionalForms;
    const table = new Map<string, string>();
    const words: number[] = [];
    /** Those in which other words seem to stand: 青团 is a rice cake, but not in 共青团. */
    const misread: [word: string, written: string][] = [];
    /** Their form depends on the reading. */
    const ambiguous = new Set<string>();
    for (let row = 0; row < this.size; row++) {
      if (row % STEP === 0) yield;
      const word = this.cell("word", row);
      if (Array.from(word).length > 1) words.push(row);
      else if (this.cell("traditional", row) !== "") {
        const usual = this.formOf(word)!;
        if (usual !== word) table.set(word, usual);
        for (const [pinyin, form] of this.#formsByReading(row)) {
          if (form === usual) continue;
          table.set(formKey(word, pinyin), form);
          ambiguous.add(word);
        }
      }
    }
    const characters = new Map(table);
    for (const row of words) {
      if (row % STEP === 0) yield;
      const word = this.cell("word", row);
      const written = /^[^ \t]+/.exec(this.cell("traditional", row))?.[0] ?? word;
      const each = Array.from(word);
      const isBuilt =
        written === each.map((character) => characters.get(character) ?? character).join("") &&
        (each.every((character) => !ambiguous.has(character)) ||
          written === inTraditional(formIn(characters), word, this.#mainReading(row)));
      if (!isBuilt) table.set(word, written);
      else if (each.length > 2) misread.push([word, written]);
    }
    for (const [index, [word, written]] of misread.entries()) {
      if (index % STEP === 0) yield;
      if (inTraditional(formIn(table), word) !== written) table.set(word, written);
    }
    return (this.#traditionalForms = table);
  }

  #mainReading(row: number) {
    return this.marked(this.cell("pinyin", row).split(READING_END, 1)[0]!);
  }
}
