import { makeAutoObservable, observableRef, reaction, runInAction } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore, Surroundings } from "../../../learner/surroundings.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { type DictionaryEntry, soughtText } from "../../../rules/dictionary/index.ts";
import { recentWords } from "./recentWords.ts";

interface SearchNeeds extends Pick<Surroundings, "ask"> {
  search(text: string, showSensitive: boolean): Promise<DictionaryEntry[]>;
  wordsIn(sentence: string): Promise<DictionaryEntry[]>;
  entries(words: readonly string[]): Promise<(DictionaryEntry | undefined)[]>;
  readonly showSensitive: () => boolean;
  readonly recent: () => readonly string[];
}

/** 不知道 occurs in longer entries, but none begins with it. What isn't Chinese has no words to show. */
const isBegunBy =
  (text: string) =>
  ({ simplified, traditional }: DictionaryEntry) =>
    !/\p{Script=Han}/u.test(text) ||
    [simplified, traditional].some((word) => soughtText(word).startsWith(soughtText(text)));

/** What the search shows: words opened lately as long as nothing is typed, then what was found. */
export class SearchStore implements LearnerStore {
  text = "";
  matches: readonly DictionaryEntry[] = [];
  /** Where nothing begins like that: the words of a sentence that somebody has copied from somewhere. */
  words: readonly DictionaryEntry[] = [];
  /** Undefined until they are looked up. */
  recent: readonly DictionaryEntry[] | undefined;
  /** The text that `matches` answer. */
  answered = "";
  /** There is no dictionary on this phone yet, and no connection to fetch it. */
  failed = false;
  readonly ready = Promise.resolve();

  readonly #needs: SearchNeeds;
  readonly #stop: () => void;
  /** Answers to an earlier text come too late. */
  #typing = new AbortController();
  #showing = new AbortController();

  constructor(needs: SearchNeeds) {
    this.#needs = needs;
    makeAutoObservable(
      this,
      { matches: observableRef, words: observableRef, recent: observableRef, ready: false },
      { autoBind: true },
    );
    this.#stop = reaction(needs.recent, (words) => void this.#showRecent(words), { fireImmediately: true });
  }

  get isEmpty() {
    return this.text.trim() === "";
  }

  get hasNoMatches() {
    return !this.isEmpty && !this.failed && this.answered !== "" && this.matches.length === 0;
  }

  /** The first answer has to come yet; on the very first day the dictionary comes with it. */
  get isWaiting() {
    return !this.failed && !this.hasNoMatches && this.entries.length === 0 && !this.isNew;
  }

  /** Nothing is typed, and no word was opened before. */
  get isNew() {
    return this.isEmpty && (this.#needs.recent().length === 0 || this.recent?.length === 0);
  }

  /** While somebody types, what was found before stays until the new answer is there. */
  get entries(): readonly DictionaryEntry[] {
    return this.isEmpty ? (this.recent ?? []) : this.matches;
  }

  async type(text: string) {
    this.text = text;
    this.#typing.abort();
    const { signal: until } = (this.#typing = new AbortController());
    if (this.isEmpty) {
      Object.assign(this, { matches: [], answered: "", failed: false });
      return;
    }
    const find = async () => {
      const showSensitive = this.#needs.showSensitive();
      const matches = await this.#needs.search(text, showSensitive);
      const words = matches.some(isBegunBy(text)) || until.aborted ? [] : await this.#needs.wordsIn(text);
      return { matches, words: words.filter(({ senses }) => showSensitive || senses.length > 0) };
    };
    const unreachable = () => runInAction(() => Object.assign(this, { matches: [], failed: true }));
    const found = await this.#needs.ask(find, { until, unreachable });
    runInAction(() => Object.assign(this, { ...found, answered: text, failed: false }));
  }

  retry() {
    this.answered = "";
    this.failed = false;
    return this.type(this.text);
  }

  close() {
    this.#stop();
  }

  async #showRecent(words: readonly string[]) {
    this.#showing.abort();
    const { signal: until } = (this.#showing = new AbortController());
    // There was nothing to show; now there is, and it has to be looked up.
    if (this.recent?.length === 0) this.recent = undefined;
    const entries = await this.#needs.ask(() => this.#needs.entries(words), { until });
    runInAction(() => (this.recent = entries.filter((entry) => entry !== undefined)));
  }
}

export function searchStore(learner: Learner) {
  const words = learner.use(wordRepository);
  const recent = learner.use(recentWords);
  return new SearchStore({
    ask: learner.surroundings.ask,
    search: (text, showSensitive) => words.search(text, showSensitive),
    wordsIn: (sentence) => words.wordsIn(sentence),
    entries: (asked) => words.entries(asked),
    showSensitive: () => learner.settings.value.sensitiveWords,
    recent: () => recent.words,
  });
}
