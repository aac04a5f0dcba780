import { makeAutoObservable, observable, observableRef, runInAction, when } from "mobx";
import type { Known } from "../../learner/knowledge.ts";
import type { Learner } from "../../learner/learner.ts";
import type { LearnerStore } from "../../learner/surroundings.ts";
import { metWords } from "../../learner/words/metWords.ts";
import { wordRepository, type WordRepository } from "../../learner/words/wordRepository.ts";
import type { DictionaryEntry } from "../../rules/dictionary/index.ts";
import { isMeant } from "../../rules/words/detailsHere.ts";
import { hereOfEntry } from "../../rules/words/wordHere.ts";
import type { WordDetails } from "../../rules/words/words.ts";
import { wordsOfList } from "../exercises/index.ts";
import {
  inLevelOrder,
  EVERYTHING,
  ownWords,
  passesFilter,
  type ListedWord,
  type WordFilter,
} from "./filterWords.ts";

/** Rows that are drawn at first, and more at each time the end comes into view. */
const STEP = 40;

interface Options {
  /** Words in simplified characters, as they are now; without them all that the learner has met or saved. */
  readonly words?: () => Known<readonly string[]>;
  /** They come from what the learner has met or saved, not from a text or level. */
  readonly own?: boolean;
  readonly filter?: WordFilter;
  /** A word as it is read where the list comes from; otherwise as the learner has met it. */
  readonly asRead?: (word: WordDetails) => Promise<WordDetails>;
  /** Keeps the choice for the next time. */
  readonly keep?: (filter: WordFilter) => void;
}

/** A list of words, narrowed by filters. Its rows are looked up as they come into view. */
export class WordList implements LearnerStore {
  readonly ready: Promise<void>;
  readonly isOwn: boolean;
  filter: WordFilter;
  /** How many rows are drawn. */
  drawn = STEP;

  readonly #learner: Learner;
  readonly #words: Options["words"];
  readonly #asRead: NonNullable<Options["asRead"]>;
  readonly #keep: Options["keep"];
  readonly #repository: WordRepository;
  readonly #lookedUp = new Set<string>();
  /** null: the dictionary doesn't know the word, so it is no row and isn't practised. */
  entries: ReadonlyMap<string, DictionaryEntry | null> = new Map();
  /** The few that are read otherwise than mostly: 干 is dry in a text about clothes. */
  readOtherwise: ReadonlyMap<string, WordDetails> = new Map();
  /** Their star was tapped here: another tap on the same spot has to find them. With when they were taken up. */
  readonly #touched = observable.map<string, number>();

  constructor(learner: Learner, options: Options = {}) {
    const { words, own = words === undefined, filter = EVERYTHING, keep } = options;
    this.#learner = learner;
    this.isOwn = own;
    this.#words = words;
    this.#asRead = options.asRead ?? learner.use(metWords).asMet;
    this.#keep = keep;
    this.#repository = learner.use(wordRepository);
    this.ready = learner.wordProgress.ready;
    this.filter = filter;
    makeAutoObservable(
      this,
      {
        ready: false,
        isOwn: false,
        filter: observableRef,
        entries: observableRef,
        readOtherwise: observableRef,
      },
      { autoBind: true },
    );
  }

  /** This person has met no word at all. */
  get isNewcomer() {
    return this.#learner.wordProgress.all?.size === 0;
  }

  /** Words of one HSK level, such as all of "New words to learn": there is no other to choose. */
  get isOfOneLevel(): boolean {
    return this.#words !== undefined && new Set(this.all?.map(({ hskLevel }) => hskLevel)).size === 1;
  }

  /** All words that pass the filter. */
  get matching(): Known<readonly ListedWord[]> {
    return this.all?.filter((word) => this.#passes(word) && this.entries.get(word.word) !== null);
  }

  get hidesWords(): boolean {
    return this.all?.some((word) => !this.#passes(word)) === true;
  }

  #passes(word: ListedWord) {
    const { filter } = this;
    return passesFilter(word, this.#touched.has(word.word) ? { ...filter, savedOnly: false } : filter);
  }

  /** The words that pass the filter, as a training asks for them. */
  get toPractise(): readonly string[] {
    const { records } = this.#learner.wordProgress;
    const words = (this.matching ?? []).map(({ word }) => word);
    const now = this.#learner.surroundings.now();
    return wordsOfList(words, (word) => records.get(word), { now, own: this.isOwn });
  }

  get all(): Known<readonly ListedWord[]> {
    const { all, records } = this.#learner.wordProgress;
    if (!this.#words) return all && ownWords(all.values(), this.#touched);
    const words = this.#words();
    const { levels } = this.#repository;
    return (
      words &&
      inLevelOrder(
        [...new Set(words)].map((word) => {
          const progress = records.get(word);
          return { word, hskLevel: levels?.get(word) ?? progress?.hskLevel ?? 0, progress };
        }),
      )
    );
  }

  change(changes: Partial<WordFilter>) {
    this.filter = { ...this.filter, ...changes };
    this.drawn = STEP;
    this.letGo();
    this.#keep?.(this.filter);
  }

  /** While no word has a star, a list of those that have one would look as if all were lost. */
  beginWithAllUnlessStarred() {
    if (!this.all?.some(({ progress }) => progress?.saved))
      this.filter = { ...this.filter, savedOnly: false };
  }

  /** The learner taps the star of this word. */
  hold(word: string) {
    if (this.#touched.has(word)) return;
    this.#touched.set(word, this.#learner.wordProgress.records.get(word)?.currentLearningStart ?? 0);
  }

  letGo() {
    this.#touched.clear();
  }

  drawMore() {
    if (this.matching && this.drawn < this.matching.length) this.drawn += STEP;
  }

  /** Looks up what is drawn and wasn't before. */
  async lookUp(words: readonly string[]) {
    const newWords = words.filter((word) => !this.#lookedUp.has(word));
    if (newWords.length === 0) return;
    for (const word of newWords) this.#lookedUp.add(word);
    const { ask } = this.#learner.surroundings;
    const [entries, details] = await Promise.all([
      ask(() => this.#repository.entries(newWords)),
      ask(() => this.#repository.briefDetails(newWords)),
    ]);
    const more = newWords.map((word, index) => [word, entries[index] ?? null] as const);
    const usual = new Map(more);
    const detailsAsRead = await Promise.all(details.map(this.#asRead));
    const others = detailsAsRead.flatMap((word) => {
      const entry = usual.get(word.word);
      return entry && isMeant(word, hereOfEntry(entry)) ? [] : [[word.word, word] as const];
    });
    runInAction(() => {
      this.entries = new Map([...this.entries, ...more]);
      this.readOtherwise = new Map([...this.readOtherwise, ...others]);
    });
  }

  close() {}
}

/** The list of the practice tab, with the filters of the last time. */
export const myWords = (learner: Learner) => {
  const { preferences } = learner;
  const { savedHskLevels, savedWordLevels, savedOn } = preferences.value;
  const list = new WordList(learner, {
    filter: { hskLevels: savedHskLevels, wordLevels: savedWordLevels, savedOnly: savedOn },
    keep: ({ hskLevels, wordLevels, savedOnly }) =>
      void preferences.change({ savedHskLevels: hskLevels, savedWordLevels: wordLevels, savedOn: savedOnly }),
  });
  // With the words themselves: a moment later the screen would have said that there are none.
  when(() => learner.wordProgress.all !== undefined, list.beginWithAllUnlessStarred);
  return list;
};
