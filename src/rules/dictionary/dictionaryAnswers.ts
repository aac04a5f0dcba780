import { eachCharacter, mostly, type WordHere, wordKey } from "../words/wordHere.ts";
import type { WordComponent, WordDetails } from "../words/words.ts";
import { asTyped, bookAsTyped } from "./asTyped.ts";
import { partsAsDrawn } from "./components.ts";
import { piecesOf } from "./cut.ts";
import { briefDetailsOf, detailsOf } from "./details.ts";
import type { Dictionary, DictionaryEntry } from "./dictionary.ts";
import { onceIn } from "./doubled.ts";
import { readLine } from "./readings.ts";
import { DictionarySearch } from "./search.ts";
import { openSimplifier, type Simplifier } from "./simplified.ts";
import { inTraditional } from "./traditional.ts";
import { type WordBook, wordBookOf } from "./wordBook.ts";

/** All that the app asks of a dictionary: of the one on the phone, and of the server's until that has come. */
export class DictionaryAnswers {
  readonly #dictionary: Dictionary;
  #search: DictionarySearch | undefined;
  #book: WordBook | undefined;
  /** Only long searches and sentences of one's own need it. */
  #simplifier: Simplifier | undefined;

  constructor(dictionary: Dictionary) {
    this.#dictionary = dictionary;
  }

  /** Does beforehand what the first questions would wait for. A server lets others go first after each step. */
  *gettingReady(): Generator<void, void> {
    this.#dictionary.find("");
    yield;
    this.#search ??= new DictionarySearch(this.#dictionary);
    yield;
    this.#simplifier ??= openSimplifier(this.#dictionary);
    yield;
    this.#book ??= wordBookOf(this.#dictionary);
    yield* this.#dictionary.findingTraditionalForms();
  }

  search(text: string, showSensitive: boolean): DictionaryEntry[] {
    this.#search ??= new DictionarySearch(this.#dictionary);
    return this.#search.search(text, showSensitive);
  }

  /**
   * The words of a sentence in either script as they are read and written there, each once. What is no entry itself gives
   * the word that it says twice, like 安安静静, or its characters.
   */
  async wordsIn(sentence: string): Promise<DictionaryEntry[]> {
    const dictionary = this.#dictionary;
    const simplified = await this.inSimplified(sentence);
    const words = piecesOf(dictionary, simplified);
    this.#book ??= wordBookOf(dictionary);
    const isTraditional = simplified !== sentence;
    const book = isTraditional ? bookAsTyped(sentence, words, { dictionary, book: this.#book }) : this.#book;
    const pinyin = readLine(
      words.map((text) => ({ text })),
      new Map(),
      book,
    );
    const forms = isTraditional
      ? asTyped(sentence, words)
      : words.map((word, index) =>
          inTraditional(dictionary.formOf.bind(dictionary), word, pinyin[index], { words, index }),
        );
    const found = words.flatMap((word, index): WordHere[] => {
      if (!/\p{Script=Han}/u.test(word)) return [];
      const here = { word, pinyin: pinyin[index] ?? "", form: forms[index]! };
      if (dictionary.find(word) !== undefined) return [here];
      const once = onceIn(word, (part) => book.find(part)?.kind);
      return once && once.length > 1 ? [mostly(once)] : eachCharacter(here);
    });
    const entries = found.flatMap((here) => dictionary.entryOf(wordKey(here)) ?? []);
    return [...new Map(entries.toReversed().map((entry) => [entry.simplified, entry])).values()].toReversed();
  }

  /** A text in either script. */
  async inSimplified(written: string): Promise<string> {
    return (this.#simplifier ??= openSimplifier(this.#dictionary)).simplify(written);
  }

  /** What a character is made of for those who see its traditional form, by the decomposition of that: "⿰骨豊". */
  async partsOf(decomposition: string): Promise<WordComponent[]> {
    // Without a sign for their places they are parts of parts: nobody sees 廿中夫隹 in 難.
    const shape = /^[⿰-⿻]/.test(decomposition) ? decomposition : "";
    const parts = Array.from(shape.replace(/\P{Script=Han}/gu, ""), async (drawn) => ({
      simplified: await this.inSimplified(drawn),
      drawn,
    }));
    return partsAsDrawn(this.#dictionary, await Promise.all(parts));
  }

  details(word: string): WordDetails | null {
    return detailsOf(this.#dictionary, word) ?? null;
  }

  /** The known ones among the words, with what exercises need of them. */
  briefDetails(words: readonly string[]): WordDetails[] {
    return words.flatMap((word) => briefDetailsOf(this.#dictionary, word) ?? []);
  }

  /** In the order of the words; null for those that it doesn't know. */
  entries(words: readonly string[]): (DictionaryEntry | null)[] {
    return words.map((word) => this.#dictionary.entryOf(word) ?? null);
  }

  /** All words with an HSK level. */
  levels(): [word: string, level: number][] {
    return [...this.#dictionary.levels()];
  }

  /** Best known first. */
  wordsOfLevel(level: number): string[] {
    return [...this.#dictionary.levels()].flatMap(([word, itsLevel]) => (itsLevel === level ? [word] : []));
  }

  /** What a text needs to be shown in traditional characters. */
  traditionalForms(): [simplified: string, traditional: string][] {
    return [...this.#dictionary.traditionalForms()];
  }
}
