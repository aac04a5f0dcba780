import { COLUMN_END, COLUMNS, GLOSS_END, READING_END, SENSE_END, type Column } from "./format.ts";

/** A word of the dictionary in short, as lists show it. */
export interface DictionaryEntry {
  /** The line in the file: 0 is the best known word. */
  readonly rank: number;
  readonly simplified: string;
  readonly traditional: string;
  /** The commonest reading, with tone digits: "xue2 xi2". */
  readonly pinyin: string;
  /** HSK 1 to 6, 7 for the band 7-9. */
  readonly hskLevel?: number;
  readonly senses: readonly string[];
  /** Senses for learners who allow sensitive words. */
  readonly sensitive: readonly string[];
}

export interface DictionaryReading {
  readonly pinyin: string;
  readonly traditional: readonly string[];
  /** Our own short meaning, for the words of the first levels. */
  readonly gloss?: string;
  readonly senses: readonly string[];
  readonly sensitive: readonly string[];
}

const split = (text: string, by: string) => (text === "" ? [] : text.split(by));

/** The parsed file. Nothing but the columns and where their lines begin: 120,000 objects would fill a phone. */
export class Dictionary {
  readonly size: number;
  readonly #texts: ReadonlyMap<Column, string>;
  readonly #starts = new Map<string, Int32Array>();
  #rows: ReadonlyMap<string, number> | undefined;

  constructor(file: Uint8Array) {
    const decoder = new TextDecoder();
    const texts = new Map<Column, string>();
    let start = 0;
    // Column by column: those without Chinese characters then take half the memory.
    for (const column of COLUMNS) {
      const found = file.indexOf(COLUMN_END.charCodeAt(0), start);
      const end = found < 0 ? file.length : found;
      texts.set(column, `\n${decoder.decode(file.subarray(start, end))}`);
      start = end + 1;
    }
    this.#texts = texts;
    this.size = this.linesOf(this.column("word")).length;
  }

  /** A whole column. Every line, also the first, has a line feed before it. */
  column(column: Column): string {
    return this.#texts.get(column)!;
  }

  /** Where the lines of a text begin that has one line for each word. */
  linesOf(text: string): Int32Array {
    const known = this.#starts.get(text);
    if (known) return known;
    const starts: number[] = [];
    for (let at = text.indexOf("\n"); at >= 0; at = text.indexOf("\n", at + 1)) starts.push(at + 1);
    const lines = Int32Array.from(starts);
    this.#starts.set(text, lines);
    return lines;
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

  readings(row: number): DictionaryReading[] {
    const word = this.cell("word", row);
    const [traditional, senses, sensitive] = (["traditional", "senses", "sensitive"] as const).map((column) =>
      this.cell(column, row).split(READING_END),
    );
    return this.cell("pinyin", row)
      .split(READING_END)
      .map((pinyin, place) => {
        const [first = "", rest] = (senses![place] ?? "").split(GLOSS_END);
        return {
          pinyin,
          traditional: split(traditional![place] ?? "", " ").length
            ? split(traditional![place]!, " ")
            : [word],
          ...(rest !== undefined && { gloss: first }),
          senses: split(rest ?? first, SENSE_END),
          sensitive: split(sensitive![place] ?? "", SENSE_END),
        };
      });
  }

  /** `first`: the reading to put in front, when a search asked for it. */
  entry(row: number, first = 0): DictionaryEntry {
    const readings = this.readings(row);
    const ordered = [readings[first]!, ...readings.filter((_, place) => place !== first)];
    const level = this.cell("level", row);
    return {
      rank: row,
      simplified: this.cell("word", row),
      traditional: ordered[0]!.traditional[0]!,
      pinyin: ordered[0]!.pinyin,
      ...(level && { hskLevel: Number(level) }),
      senses: ordered.flatMap(({ gloss, senses }) => (gloss ? [gloss, ...senses] : senses)),
      sensitive: ordered.flatMap(({ sensitive }) => sensitive),
    };
  }

  entryOf(word: string): DictionaryEntry | undefined {
    const row = this.find(word);
    return row === undefined ? undefined : this.entry(row);
  }
}
