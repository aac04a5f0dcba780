import { makeObservable, observableRef, runInAction } from "mobx";
import type { Vocabulary } from "../../rules/chinese/ownWords.ts";
import { type DictionaryEntry, kindsIn } from "../../rules/dictionary/index.ts";
import { within } from "../../rules/time.ts";
import type { CharacterStrokes } from "../../rules/words/strokes.ts";
import { type WordComponent, wordDetails, type WordDetails } from "../../rules/words/words.ts";
import { openDictionary, StrokeFiles, type DictionaryOnPhone } from "../../storage/dictionary/index.ts";
import { askAgain } from "../asking.ts";
import type { Known } from "../knowledge.ts";
import type { Learner } from "../learner.ts";
import type { WordProgressStore } from "../progress/wordProgressStore.ts";
import { whenQuiet } from "../quiet.ts";
import type { LearnerStore, Surroundings } from "../surroundings.ts";
import { illustrated, WordPictures } from "./wordPictures.ts";

/** The first screen goes before the dictionary, which keeps the phone busy for a moment while it opens. */
const AFTER_FIRST_SCREEN = 1_500;

const PATIENCE_WITH_PICTURES = 1_000;

/**
 * Everything about words that doesn't depend on the learner: `learner.use(wordRepository)`.
 *
 * The dictionary answers at once, from the phone or the server. The server adds what lessons and editors know:
 * example sentences, pictures, corrected components.
 */
export class WordRepository implements LearnerStore {
  readonly ready = Promise.resolve();
  /** HSK levels of the listed words, as soon as the dictionary has opened. */
  levels: Known<ReadonlyMap<string, number>> = undefined;
  /** How many words each HSK level has. */
  levelWordCounts: ReadonlyMap<number, number> = new Map();

  readonly #dictionary: DictionaryOnPhone;
  readonly #strokes: Pick<StrokeFiles, "load">;
  readonly #wordProgress: Pick<WordProgressStore, "takeLevels">;
  readonly pictures: WordPictures;
  readonly #surroundings: Surroundings;
  readonly #soon: ReturnType<typeof setTimeout>;
  #levelsCome: Promise<ReadonlyMap<string, number>> | undefined;

  constructor(
    surroundings: Surroundings,
    dictionary: DictionaryOnPhone,
    strokes: Pick<StrokeFiles, "load">,
    /** What the learner met before the levels were here. */
    wordProgress: Pick<WordProgressStore, "takeLevels">,
    openAfter = AFTER_FIRST_SCREEN,
  ) {
    this.#surroundings = surroundings;
    this.#dictionary = dictionary;
    this.#strokes = strokes;
    this.#wordProgress = wordProgress;
    this.pictures = new WordPictures(surroundings);
    makeObservable(this, { levels: observableRef, levelWordCounts: observableRef });
    this.#soon = setTimeout(() => void this.#prepare(), openAfter);
  }

  /** How much of the dictionary has come to this phone, from 0 to 1; 0 also where it has been for long. */
  loadedShare(): Promise<number> {
    return this.#dictionary.share();
  }

  /** Best first, at most 61. Rejects while the dictionary can't be had. */
  search(text: string, showSensitive: boolean): Promise<DictionaryEntry[]> {
    return this.#dictionary.search(text, showSensitive);
  }

  /** The words of a sentence, each once. Rejects while the dictionary can't be had. */
  wordsIn(sentence: string): Promise<DictionaryEntry[]> {
    return this.#dictionary.wordsIn(sentence);
  }

  /** What somebody wrote in either script; as it is while the dictionary can't be had. */
  inSimplified(text: string): Promise<string> {
    return this.#dictionary.inSimplified(text).catch(() => text);
  }

  /** What a traditional character is made of, by its decomposition. Rejects while the dictionary can't be had. */
  partsOf(decomposition: string): Promise<WordComponent[]> {
    return this.#dictionary.partsOf(decomposition);
  }

  /** In the order of the words; undefined for those that the dictionary doesn't know. */
  entries(words: readonly string[]): Promise<(DictionaryEntry | undefined)[]> {
    return this.#dictionary.entries(words);
  }

  /** The known ones among the words, with what exercises need of them. Rejects while the dictionary can't be had. */
  briefDetails(words: readonly string[]): Promise<WordDetails[]> {
    return this.#dictionary.briefDetails(words);
  }

  /** Words of an HSK level, best known first. Rejects while the dictionary can't be had. */
  async wordsOfLevel(level: number): Promise<string[]> {
    if (!this.levels) return this.#dictionary.wordsOfLevel(level);
    return [...this.levels].flatMap(([word, itsLevel]) => (itsLevel === level ? [word] : []));
  }

  /** For whoever can't wait until `levels` come by themselves. One answer for all who ask meanwhile: it is large. */
  async loadLevels(): Promise<ReadonlyMap<string, number>> {
    if (this.levels) return this.levels;
    this.#levelsCome ??= this.#fetchLevels().finally(() => (this.#levelsCome = undefined));
    return this.#levelsCome;
  }

  /** What the phone knows of a word, at once. Undefined when there is no such word; rejects when nobody can tell. */
  details(word: string): Promise<WordDetails | undefined> {
    return this.#dictionary.details(word).catch(() => this.#fromServer(word));
  }

  /** Tells of each word whether it is a verb, a noun and so on. Rejects where the dictionary can't be had. */
  async kindsOf(words: readonly string[]): Promise<(word: string) => string> {
    return kindsAmong(await this.#entriesWithBeginnings(words));
  }

  async #entriesWithBeginnings(words: readonly string[]) {
    const beginnings = words.map((word) => word.slice(0, 1));
    const found = await this.entries([...new Set([...words, ...beginnings])]);
    return new Map(found.map((entry) => [entry?.simplified, entry]));
  }

  /**
   * What the rules for Chinese need to read a sentence that somebody wrote, beside others with these words. Where the
   * dictionary can't be had, the listed words have to do.
   */
  async vocabularyOf(sentence: string, others: readonly string[]): Promise<Vocabulary> {
    try {
      const own = new Set((await this.wordsIn(sentence)).map(({ simplified }) => simplified));
      const entries = await this.#entriesWithBeginnings([...own, ...others]);
      return {
        kindOf: kindsAmong(entries),
        measuresOf: (thing) => entries.get(thing)?.classifiers ?? [],
        isWord: (word) => own.has(word),
      };
    } catch {
      return { isWord: (word) => this.levels?.has(word) ?? false };
    }
  }

  /** As `details`, with the picture that a word has if it can be had in a moment. */
  async illustrated(word: string): Promise<WordDetails | undefined> {
    const picture = within(this.pictures.of(word), PATIENCE_WITH_PICTURES).catch(() => undefined);
    const details = await this.details(word);
    return details && illustrated(details, await picture);
  }

  /** With example sentences and corrections. Rejects without a connection, unless the word was opened here before. */
  async complete(word: string): Promise<WordDetails | undefined> {
    return (await this.#fromServer(word)) ?? this.details(word);
  }

  /** How a character is written; undefined when nobody has drawn it. Rejects without a connection. */
  strokes(character: string): Promise<CharacterStrokes | undefined> {
    return this.#strokes.load(character);
  }

  traditionalForms(): Promise<Map<string, string>> {
    return this.#dictionary.traditionalForms();
  }

  close() {
    clearTimeout(this.#soon);
    this.#dictionary.close();
    this.pictures.close();
  }

  /** As the server tells it, or told it when the word was last opened here. */
  async #fromServer(word: string) {
    const { cloud, area, reportError } = this.#surroundings;
    const report = (fault: string) => reportError("read word", fault);
    const opened = area("words");
    try {
      const document = await cloud.read(wordDetails.at(word));
      // A broken document is no word: the dictionary's own answer is better than an empty page.
      const details = document ? wordDetails.fromCloud(document, report) : undefined;
      if (details) opened.put([[word, wordDetails.toPhone(details)]]).catch(report);
      return details;
    } catch (error) {
      const kept = await opened.get(word).catch(() => undefined);
      if (!kept) throw error;
      return wordDetails.fromPhone(kept, report);
    }
  }

  async #prepare() {
    const { ask } = this.#surroundings;
    // From the server they are a long answer, which the page in view may do without.
    if (!(await this.#dictionary.open().catch(() => false))) await whenQuiet(0);
    await ask(() => this.loadLevels());
    // It is large, and the lesson that somebody has just tapped comes first.
    await whenQuiet();
    await ask(() => this.#dictionary.prepare());
    askAgain();
  }

  async #fetchLevels() {
    const levels = await this.#dictionary.levels();
    const counts = new Map<number, number>();
    for (const level of levels.values()) counts.set(level, (counts.get(level) ?? 0) + 1);
    runInAction(() => {
      this.levels = levels;
      this.levelWordCounts = counts;
      this.#wordProgress.takeLevels(levels);
    });
    return levels;
  }
}

const kindsAmong = (entries: ReadonlyMap<string | undefined, DictionaryEntry | undefined>) =>
  kindsIn((word) => {
    const entry = entries.get(word);
    return entry && { kind: entry.kind ?? "", senses: [entry.senses] };
  });

export const wordRepository = ({ surroundings, wordProgress: words }: Learner) =>
  new WordRepository(
    surroundings,
    openDictionary(),
    new StrokeFiles({ fetch: fetch.bind(globalThis), caches: globalThis.caches }),
    words,
  );
