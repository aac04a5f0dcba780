import { observable, reaction, runInAction } from "mobx";
import type { Change, Data } from "../../cloud/documents.ts";
import { QUERIES } from "../../cloud/queries.ts";
import type { ExerciseType } from "../../rules/records/codes.ts";
import { MINUTE } from "../../rules/time.ts";
import { LEARNED_STATE } from "../../rules/words/learnedState.ts";
import {
  isDue,
  isStudied,
  newWordProgress,
  type WordProgress,
  wordProgress,
  wordProgressFromDocument,
} from "../../rules/words/wordProgress.ts";
import type { Clock } from "../clock.ts";
import type { Delivery } from "../cloud/cloud.ts";
import { FollowedRecords } from "../followedRecords.ts";
import type { Known } from "../knowledge.ts";
import type { Surroundings } from "../surroundings.ts";
import { WordCounts } from "./wordCounts.ts";

/** Counted up, so that the answers of two phones add up. */
const COUNTERS = ["exercisesCorrect", "exercisesIncorrect"] as const;

/** What the learner knows of each word: `learner.wordProgress.records.get("你好")`. */
export class WordProgressStore extends FollowedRecords<WordProgress> {
  readonly #studied = observable.set<string>();
  readonly #due = observable.set<string>();
  readonly #counts = new WordCounts();
  #levels: ReadonlyMap<string, number> = new Map();

  readonly #stopClock: () => void;

  constructor(surroundings: Surroundings, clock: Clock) {
    super(surroundings, {
      name: "WordProgress",
      query: QUERIES.ownWords(surroundings.uid),
      read: (data, report) => wordProgressFromDocument(data, surroundings.now(), report),
      keyOf: ({ simplified }) => simplified,
    });
    this.#stopClock = reaction(
      () => Math.floor(clock.now / MINUTE),
      () => {
        for (const [word, progress] of this.here) this.filed(word, progress);
      },
    );
  }

  /** Words that were practised. */
  get studied(): Known<ReadonlySet<string>> {
    return this.all && this.#studied;
  }

  /** Words whose next training lies behind us. */
  get due(): Known<ReadonlySet<string>> {
    return this.all && this.#due;
  }

  get counts(): Known<WordCounts> {
    return this.all && this.#counts;
  }

  /** The dictionary has opened. Words that were met before it have no level, or a wrong 0, and get theirs here. */
  takeLevels(levels: ReadonlyMap<string, number>) {
    this.#levels = levels;
    runInAction(() => {
      for (const [word, progress] of this.here) this.filed(word, progress);
    });
  }

  /** Sends what changed: an answer from a tunnel leaves the star that another phone has set meanwhile. */
  save(word: WordProgress): Delivery {
    const { simplified, hskLevel, learningStart } = word;
    const before = this.records.get(simplified) ?? newWordProgress(simplified, hskLevel, learningStart);
    const counted = COUNTERS.flatMap((counter) =>
      Object.entries(word[counter]).flatMap(([exercise, count]) => {
        const more = count - (before[counter][exercise as ExerciseType] ?? 0);
        return more > 0 ? [wordProgress.change([counter, exercise], "inc", more)] : [];
      }),
    );
    const { exercisesCorrect, exercisesIncorrect } = word;
    const changes = wordProgress.changes({ ...before, exercisesCorrect, exercisesIncorrect }, word);
    const isAnswer = LEARNED_STATE.some(
      (field) => field !== "nextTraining" && wordProgress.nameOf(field) in changes,
    );
    const all = wordProgress.toCloud({ ...word, answeredFrom: before.userWordLevel });
    const state = isAnswer ? LEARNED_STATE.map(wordProgress.nameOf).filter((name) => name in all) : [];
    return this.#write(
      word,
      { ...changes, ...Object.fromEntries(state.map((name) => [name, all[name]!])) },
      counted,
    );
  }

  /** Keeps a word on the learner's own list, where it is due at once, or takes it off. */
  setSaved(word: string, saved: boolean): Delivery {
    const now = this.surroundings.now();
    const progress = { ...(this.records.get(word) ?? this.#new(word)), saved };
    return this.#write(progress, { saved, ...(saved && { nextTraining: now, currentLearningStart: now }) });
  }

  /** The learner has looked at a new word in a text. */
  meet(word: string) {
    const before = this.records.get(word);
    if (!before) this.save(this.#new(word));
    else if (before.userWordLevel < -1) this.save({ ...before, userWordLevel: -1 });
  }

  override close() {
    this.#stopClock();
    super.close();
  }

  protected override filed(word: string, stored: WordProgress | undefined) {
    const progress = stored && this.#withLevel(stored);
    if (progress && progress !== stored) this.here.set(word, progress);
    // A word without an HSK level counts only while it stands on the learner's own list.
    const counts = progress !== undefined && (progress.saved || progress.hskLevel > 0);
    if (counts && isStudied(progress)) this.#studied.add(word);
    else this.#studied.delete(word);
    if (counts && isDue(progress, this.surroundings.now())) this.#due.add(word);
    else this.#due.delete(word);
    this.#counts.file(word, progress);
  }

  #withLevel(word: WordProgress): WordProgress {
    const hskLevel = word.hskLevel || this.#levels.get(word.simplified);
    return hskLevel && hskLevel !== word.hskLevel ? { ...word, hskLevel } : word;
  }

  #new(word: string) {
    return newWordProgress(word, this.#levels.get(word) ?? 0, this.surroundings.now());
  }

  #write(word: WordProgress, fields: Data, counted: readonly Change[] = []): Delivery {
    const { cloud, uid } = this.surroundings;
    const { simplified, hskLevel, learningStart, saved } = word;
    const isPractised = Object.keys({ ...word.exercisesCorrect, ...word.exercisesIncorrect }).length > 0;
    // 0 may only mean that the dictionary hasn't opened: then the level stays out.
    const level = hskLevel > 0 ? wordProgress.part({ hskLevel }) : {};
    const changed = { simplified, ...level, ...fields, review: isPractised || saved };
    // Another phone may have practised the word, and this one hasn't heard of it yet.
    const { hskLevel: _, ...others } = newWordProgress(simplified, hskLevel, learningStart);
    const ifNone = this.records.get(simplified) ? {} : { ...wordProgress.part(others), ...level };
    return cloud.write(...this.writes(wordProgress.at(uid, simplified), changed, counted, ifNone));
  }
}
