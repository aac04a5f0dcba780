import {
  briefDetailsOf,
  detailsOf,
  Dictionary,
  DictionarySearch,
  openSimplifier,
  wordsIn,
  type DictionaryEntry,
} from "../../content/dictionary/index.ts";
import type { WordDetails } from "../../content/words.ts";
import { openDictionaryFile, type FileSource } from "./dictionaryFile.ts";

interface Opened {
  readonly dictionary: Dictionary;
  readonly search: DictionarySearch;
  /** Only a long search needs it. */
  simplifier?: ReturnType<typeof openSimplifier>;
}

const opened = (file: Uint8Array): Opened => {
  const dictionary = new Dictionary(file);
  return { dictionary, search: new DictionarySearch(dictionary) };
};

/** The dictionary at the worker's end of the line. It opens at the first question, or when told to. */
export class DictionaryShelf {
  readonly #source: FileSource;
  #opening: Promise<Opened> | undefined;
  #loaded = 0;

  constructor(source: FileSource) {
    this.#source = { ...source, loaded: (share) => (this.#loaded = share) };
  }

  async prepare(): Promise<void> {
    await this.#open();
  }

  /** How much of the dictionary has come over the line, from 0 to 1. */
  async share(): Promise<number> {
    return this.#loaded;
  }

  async search(text: string, showSensitive: boolean): Promise<DictionaryEntry[]> {
    return (await this.#open()).search.search(text, showSensitive);
  }

  /** The words of a sentence in either script, each once. */
  async wordsIn(sentence: string): Promise<DictionaryEntry[]> {
    const opened = await this.#open();
    const { dictionary } = opened;
    const simplify = await (opened.simplifier ??= openSimplifier(dictionary));
    return [...new Set(wordsIn(dictionary, simplify(sentence)))].flatMap(
      (word) => dictionary.entryOf(word) ?? [],
    );
  }

  async details(word: string): Promise<WordDetails | undefined> {
    return detailsOf((await this.#open()).dictionary, word);
  }

  /** The known ones among the words, with what exercises need of them. */
  async briefDetails(words: readonly string[]): Promise<WordDetails[]> {
    const { dictionary } = await this.#open();
    return words.flatMap((word) => briefDetailsOf(dictionary, word) ?? []);
  }

  /** In the order of the words; undefined for those that it doesn't know. */
  async entries(words: readonly string[]): Promise<(DictionaryEntry | undefined)[]> {
    const { dictionary } = await this.#open();
    return words.map((word) => dictionary.entryOf(word));
  }

  /** All words with an HSK level. */
  async levels(): Promise<Map<string, number>> {
    return (await this.#open()).dictionary.levels();
  }

  /** All words that look different in traditional characters. */
  async traditionalForms(): Promise<Map<string, string>> {
    return (await this.#open()).dictionary.traditionalForms();
  }

  #open() {
    if (!this.#opening) {
      const renewed = (file: Uint8Array) => {
        this.#opening = Promise.resolve(opened(file));
      };
      this.#opening = openDictionaryFile(this.#source, renewed).then(opened);
      // The next question tries again: the connection may be back by then.
      this.#opening.catch(() => (this.#opening = undefined));
    }
    return this.#opening;
  }
}
