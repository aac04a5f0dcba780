import { makeObservable, observableRef, runInAction } from "mobx";
import { list, tellLog, text } from "../../../rules/records/kinds.ts";
import type { Learner } from "../../../learner/learner.ts";
import { LOCAL_KEYS } from "../../../learner/local.ts";
import type { LearnerStore, Surroundings } from "../../../learner/surroundings.ts";

const MOST = 51;

/** The words that were opened last, newest first, each once. They stay on this phone. */
export class RecentWords implements LearnerStore {
  words: readonly string[] = [];
  readonly ready: Promise<void>;
  readonly #surroundings: Surroundings;

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings;
    makeObservable(this, { words: observableRef });
    this.ready = this.#load();
  }

  add(word: string) {
    return this.#change([word, ...this.words.filter((other) => other !== word)].slice(0, MOST));
  }

  remove(word: string) {
    return this.#change(this.words.filter((other) => other !== word));
  }

  close() {}

  async #change(words: readonly string[]) {
    runInAction(() => (this.words = words));
    try {
      await this.#surroundings.area("local").put([[LOCAL_KEYS.recentWords, words]]);
    } catch (error) {
      this.#surroundings.reportError("recent words", error);
    }
  }

  async #load() {
    try {
      const stored = await this.#surroundings.area("local").get(LOCAL_KEYS.recentWords);
      const words = list(text).read(stored, "phone", tellLog) ?? [];
      // A word that was opened meanwhile stays in front.
      runInAction(() => (this.words = [...new Set([...this.words, ...words])].slice(0, MOST)));
    } catch (error) {
      this.#surroundings.reportError("recent words", error);
    }
  }
}

export const recentWords = ({ surroundings }: Learner) => new RecentWords(surroundings);
