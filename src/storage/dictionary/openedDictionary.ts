import type {
  DictionaryAnswer,
  DictionaryArguments,
  DictionaryQuestion,
} from "../../cloud/dictionaryCalls.ts";
import { Dictionary, DictionaryAnswers } from "../../rules/dictionary/index.ts";
import { type FileSource, keptDictionary, loadDictionary } from "./dictionaryFile.ts";

/** The file of the dictionary, opened in a thread of its own so that typing stays smooth. */
export class OpenedDictionary {
  readonly #source: FileSource;
  #answers: Promise<DictionaryAnswers | undefined> | undefined;
  #loaded = 0;

  constructor(source: FileSource) {
    this.#source = { ...source, loaded: (share) => (this.#loaded = share) };
  }

  /** False: it isn't on this phone yet, or can't be read now. */
  async open(): Promise<boolean> {
    return (await (this.#answers ??= this.#open())) !== undefined;
  }

  /** Brings it to this phone. */
  async load(): Promise<void> {
    this.#lay(await loadDictionary(this.#source));
  }

  /** How much of it has come over the line, from 0 to 1. */
  async share(): Promise<number> {
    return this.#loaded;
  }

  async answer<Name extends DictionaryQuestion>(
    question: Name,
    values: DictionaryArguments<Name>,
  ): Promise<DictionaryAnswer<Name>> {
    const answers = await this.#answers;
    if (!answers) throw new Error("The dictionary isn't open");
    const method = answers[question] as (
      ...parameters: DictionaryArguments<Name>
    ) => DictionaryAnswer<Name> | Promise<DictionaryAnswer<Name>>;
    return method.apply(answers, values);
  }

  async #open() {
    const file = await keptDictionary(this.#source, (newer) => this.#lay(newer)).catch(() => undefined);
    return file && new DictionaryAnswers(new Dictionary(file));
  }

  #lay(file: Uint8Array) {
    this.#answers = Promise.resolve(new DictionaryAnswers(new Dictionary(file)));
  }
}
