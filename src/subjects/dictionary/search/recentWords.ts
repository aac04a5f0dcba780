import { makeObservable, observableRef, runInAction } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import { LOCAL_KEYS } from "../../../learner/local.ts";
import type { LearnerStore, Surroundings } from "../../../learner/surroundings.ts";
import type { DictionaryEntry } from "../../../rules/dictionary/index.ts";
import { list, tellLog, text } from "../../../rules/records/kinds.ts";
import { hereOfEntry, wordKey } from "../../../rules/words/wordHere.ts";

const WORDS_KEPT = 51;

type ChangeWords = (words: readonly string[]) => readonly string[];

const wordOf = (key: string) => key.split("/", 1)[0]!;

const without = ({ simplified }: DictionaryEntry, words: readonly string[]) =>
  words.filter((key) => wordOf(key) !== simplified);

/** The words that were opened last, newest first, each once. They stay on this phone. */
export class RecentWords implements LearnerStore {
  /** As they were found, "发/fà/髮". Some are words only. */
  words: readonly string[] = [];
  ready: Promise<void>;
  readonly #surroundings: Surroundings;

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings;
    makeObservable(this, { words: observableRef });
    this.ready = this.#load();
  }

  add(entry: DictionaryEntry) {
    return this.#change((words) =>
      [wordKey(hereOfEntry(entry)), ...without(entry, words)].slice(0, WORDS_KEPT),
    );
  }

  remove(entry: DictionaryEntry) {
    return this.#change((words) => without(entry, words));
  }

  close() {}

  #change(change: ChangeWords) {
    runInAction(() => (this.words = change(this.words)));
    return (this.ready = this.ready.then(() => this.#keep(change)));
  }

  /** Changes what is kept, not what is shown: another tab may have opened words, too. */
  async #keep(change: ChangeWords) {
    try {
      const words = change(await this.#kept());
      await this.#surroundings.area("local").put([[LOCAL_KEYS.recentWords, words]]);
    } catch (error) {
      this.#surroundings.reportError("recent words", error);
    }
  }

  async #load() {
    try {
      const storedWords = await this.#kept();
      // A word that was opened meanwhile stays in front.
      const opened = new Set(this.words.map(wordOf));
      const others = storedWords.filter((key) => !opened.has(wordOf(key)));
      runInAction(() => (this.words = [...this.words, ...others].slice(0, WORDS_KEPT)));
    } catch (error) {
      this.#surroundings.reportError("recent words", error);
    }
  }

  async #kept() {
    const storedWords = await this.#surroundings.area("local").get(LOCAL_KEYS.recentWords);
    return list(text).read(storedWords, "phone", tellLog) ?? [];
  }
}

export const recentWords = ({ surroundings }: Learner) => new RecentWords(surroundings);
