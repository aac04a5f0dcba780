import {
  type DictionaryAnswer,
  type DictionaryArguments,
  type DictionaryQuestion,
  questionAddress,
} from "../../cloud/dictionaryCalls.ts";
import { fetchInTime } from "../../cloud/fetchInTime.ts";
import { Dictionary, DictionaryAnswers, type DictionaryEntry } from "../../rules/dictionary/index.ts";
import { pause } from "../../rules/time.ts";
import type { WordComponent, WordDetails } from "../../rules/words/words.ts";
import { type FileSource, keptDictionary, loadDictionary } from "./dictionaryFile.ts";

/** Who asked something goes on asking: the file would take the line from them. */
const QUIET = 3_000;

/**
 * The dictionary at the worker's end of the line. Until its file is on the phone the server answers, so nobody waits
 * for it.
 */
export class DictionaryShelf {
  readonly #source: FileSource;
  /** Null: not on this phone yet. */
  #here: Promise<DictionaryAnswers | null> | undefined;
  #coming: Promise<void> | undefined;
  #levels: Promise<Map<string, number>> | undefined;
  #loaded = 0;
  /** What the server told: a training that began with it may end in a tunnel. */
  readonly #serverDetails = new Map<string, WordDetails>();
  readonly #quiet: number;
  #lastAsked = 0;

  constructor(source: FileSource, quiet = QUIET) {
    this.#quiet = quiet;
    this.#source = { ...source, loaded: (share) => (this.#loaded = share) };
  }

  /** Brings the dictionary to this phone, behind all that somebody waits for. */
  prepare(): Promise<void> {
    this.#coming ??= this.#fetch();
    this.#coming.catch(() => (this.#coming = undefined));
    return this.#coming;
  }

  /** How much of the dictionary has come over the line, from 0 to 1. */
  async share(): Promise<number> {
    return this.#loaded;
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
    try {
      const answer = await this.#ask("briefDetails", words);
      for (const one of answer) this.#serverDetails.set(one.word, one);
      return answer;
    } catch (error) {
      const earlierAnswers = words.flatMap((word) => this.#serverDetails.get(word) ?? []);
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

  async traditionalForms(): Promise<Map<string, string>> {
    return new Map(await this.#ask("traditionalForms"));
  }

  async #ask<Name extends DictionaryQuestion>(
    question: Name,
    ...values: DictionaryArguments<Name>
  ): Promise<DictionaryAnswer<Name>> {
    const here = await (this.#here ??= this.#open());
    if (here) {
      const answer = here[question] as (
        ...parameters: DictionaryArguments<Name>
      ) => DictionaryAnswer<Name> | Promise<DictionaryAnswer<Name>>;
      return answer.apply(here, values);
    }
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
    // What the phone can't read now has to come from the server.
    const file = await keptDictionary(this.#source, (newer) => this.#lay(newer)).catch(() => undefined);
    return file ? new DictionaryAnswers(new Dictionary(file)) : null;
  }

  async #fetch() {
    if (await (this.#here ??= this.#open())) return;
    do await pause(this.#quiet);
    while (performance.now() - this.#lastAsked < this.#quiet);
    this.#lay(await loadDictionary(this.#source));
  }

  #lay(file: Uint8Array) {
    this.#levels = undefined;
    this.#here = Promise.resolve(new DictionaryAnswers(new Dictionary(file)));
  }
}
