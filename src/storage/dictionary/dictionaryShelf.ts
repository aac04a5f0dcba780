import {
  type DictionaryAnswer,
  type DictionaryArguments,
  type DictionaryQuestion,
  questionAddress,
} from "../../cloud/dictionaryCalls.ts";
import { fetchInTime } from "../../cloud/fetchInTime.ts";
import type { DictionaryEntry } from "../../rules/dictionary/index.ts";
import { pause } from "../../rules/time.ts";
import type { WordComponent, WordDetails } from "../../rules/words/words.ts";
import { type FileSource, isDictionaryKept } from "./dictionaryFile.ts";
import type { OpenedDictionary } from "./openedDictionary.ts";

/** Who asked something goes on asking: the file would take the line from them. */
const QUIET = 3_000;

/**
 * Whom to ask for words. Until the dictionary is on the phone the server answers, so nobody waits for its file, nor for
 * the code that opens it.
 */
export class DictionaryShelf {
  readonly #source: FileSource;
  readonly #opened: Pick<OpenedDictionary, keyof OpenedDictionary>;
  /** Whether the dictionary is on this phone. */
  #here: Promise<boolean> | undefined;
  #coming: Promise<void> | undefined;
  #isLoading = false;
  #levels: Promise<Map<string, number>> | undefined;
  /** What was told before: a training that began with the server's answers may end in a tunnel. */
  readonly #earlierDetails = new Map<string, WordDetails>();
  readonly #quiet: number;
  #lastAsked = 0;

  constructor(source: FileSource, opened: Pick<OpenedDictionary, keyof OpenedDictionary>, quiet = QUIET) {
    this.#source = source;
    this.#opened = opened;
    this.#quiet = quiet;
  }

  /** Opens the dictionary if it is on this phone. */
  open(): Promise<boolean> {
    const here = (this.#here ??= this.#open());
    here.catch(() => (this.#here = undefined));
    return here;
  }

  /** Brings the dictionary to this phone, behind all that somebody waits for. */
  prepare(): Promise<void> {
    this.#coming ??= this.#load();
    this.#coming.catch(() => (this.#coming = undefined));
    return this.#coming;
  }

  /** How much of the dictionary has come over the line, from 0 to 1. */
  async share(): Promise<number> {
    return this.#isLoading ? this.#opened.share() : 0;
  }

  search(text: string, showSensitive: boolean): Promise<DictionaryEntry[]> {
    return this.#ask("search", text, showSensitive);
  }

  wordsIn(sentence: string): Promise<DictionaryEntry[]> {
    return this.#ask("wordsIn", sentence);
  }

  inSimplified(text: string): Promise<string> {
    return this.#ask("inSimplified", text);
  }

  partsOf(decomposition: string): Promise<WordComponent[]> {
    return this.#ask("partsOf", decomposition);
  }

  async details(word: string): Promise<WordDetails | undefined> {
    return (await this.#ask("details", word)) ?? undefined;
  }

  async briefDetails(words: readonly string[]): Promise<WordDetails[]> {
    if (words.length === 0) return [];
    try {
      const answer = await this.#ask("briefDetails", words);
      for (const one of answer) this.#earlierDetails.set(one.word, one);
      return answer;
    } catch (error) {
      const earlierAnswers = words.flatMap((word) => this.#earlierDetails.get(word) ?? []);
      if (earlierAnswers.length === 0) throw error;
      return earlierAnswers;
    }
  }

  async entries(words: readonly string[]): Promise<(DictionaryEntry | undefined)[]> {
    return (await this.#ask("entries", words)).map((entry) => entry ?? undefined);
  }

  /** Asked once for all: from the server it is a long answer. */
  levels(): Promise<Map<string, number>> {
    const levels = (this.#levels ??= this.#ask("levels").then((entries) => new Map(entries)));
    levels.catch(() => (this.#levels = undefined));
    return levels;
  }

  /** For whoever needs those of one level alone, and soon. */
  wordsOfLevel(level: number): Promise<string[]> {
    return this.#ask("wordsOfLevel", level);
  }

  async traditionalForms(): Promise<Map<string, string>> {
    return new Map(await this.#ask("traditionalForms"));
  }

  async #ask<Name extends DictionaryQuestion>(
    question: Name,
    ...values: DictionaryArguments<Name>
  ): Promise<DictionaryAnswer<Name>> {
    // Where its code was kept back the server answers, and the next question tries again.
    if (await this.open().catch(() => false)) return this.#opened.answer(question, values);
    this.#lastAsked = performance.now();
    const headers = { "content-type": "application/json" };
    const reply = await fetchInTime(questionAddress(question), {
      from: this.#source.fetch,
      method: "POST",
      headers,
      body: JSON.stringify(values),
    });
    if (!reply.ok) throw new Error(`The server's dictionary didn't answer: ${reply.status}`);
    return (await reply.json()) as DictionaryAnswer<Name>;
  }

  async #open() {
    return (await isDictionaryKept(this.#source)) && (await this.#opened.open());
  }

  async #load() {
    if (await this.open()) return;
    do await pause(this.#quiet);
    while (performance.now() - this.#lastAsked < this.#quiet);
    this.#isLoading = true;
    await this.#opened.load();
    this.#here = Promise.resolve(true);
  }
}
