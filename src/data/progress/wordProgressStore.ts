import { observable, reaction } from "mobx";
import { type Data, LONG_AGO, type NewWrite } from "../../cloud/documents.ts";
import { MINUTE } from "../../content/time.ts";
import {
  isDue,
  isStudied,
  newWordProgress,
  type WordProgress,
  wordProgress,
  wordProgressFromDocument,
} from "../../content/wordProgress.ts";
import type { Clock } from "../clock.ts";
import type { Delivery } from "../cloud/cloud.ts";
import { stamped } from "../followedRecord.ts";
import { FollowedRecords } from "../followedRecords.ts";
import type { Known } from "../knowledge.ts";
import type { Surroundings } from "../surroundings.ts";
import { WordCounts } from "./wordCounts.ts";

/** A word's level and what was counted on it: one without the others would say something else. */
const COUNTED_TOGETHER = [
  "userWordLevel",
  "correctAtLevel",
  "inCorrectAtLevel",
  "levelReachedDate",
  "qualifyingCorrect",
];

/** What the learner knows of each word: `wordProgress.records.get("你好")`. */
export class WordProgressStore extends FollowedRecords<WordProgress> {
  readonly #studied = observable.set<string>();
  readonly #due = observable.set<string>();
  readonly #counts = new WordCounts();

  readonly #stopClock: () => void;

  constructor(surroundings: Surroundings, clock: Clock) {
    super(surroundings, {
      name: "WordProgress",
      query: { collection: "learning_words", where: [["user_id", "==", surroundings.uid]] },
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

  /** Sends what changed: an answer from a tunnel leaves the star that another phone has set meanwhile. */
  save(word: WordProgress): Delivery {
    const { simplified, hskLevel, learningStart } = word;
    const before = this.records.get(simplified) ?? newWordProgress(simplified, hskLevel, learningStart);
    const changes = wordProgress.changes(before, word);
    const isCounted = COUNTED_TOGETHER.some((field) => field in changes);
    const all = wordProgress.toCloud(word);
    const counted = isCounted ? COUNTED_TOGETHER.map((field) => [field, all[field]!] as const) : [];
    return this.#write(word, { ...changes, ...Object.fromEntries(counted) });
  }

  /** Keeps a word on the learner's own list, where it is due at once, or takes it off. */
  setSaved(word: string, level: number, saved: boolean): Delivery {
    const now = this.surroundings.now();
    const progress = { ...(this.records.get(word) ?? newWordProgress(word, level, now)), saved };
    return this.#write(progress, { saved, ...(saved && { nextTraining: now, currentLearningStart: now }) });
  }

  override close() {
    this.#stopClock();
    super.close();
  }

  protected override filed(word: string, progress: WordProgress | undefined) {
    // A word without an HSK level counts only while it stands on the learner's own list.
    const counts = progress !== undefined && (progress.saved || progress.hskLevel > 0);
    if (counts && isStudied(progress)) this.#studied.add(word);
    else this.#studied.delete(word);
    if (counts && isDue(progress, this.surroundings.now())) this.#due.add(word);
    else this.#due.delete(word);
    this.#counts.file(word, progress);
  }

  #write(word: WordProgress, fields: Data): Delivery {
    const { cloud, uid } = this.surroundings;
    const { simplified, hskLevel, learningStart, saved } = word;
    const path = `learning_words/${uid} | ${simplified}`;
    const isPractised = Object.keys({ ...word.exercisesCorrect, ...word.exercisesIncorrect }).length > 0;
    const changes = stamped(uid, { simplified, ...fields, review: isPractised || saved });
    const write: NewWrite = { do: "merge", path, changes };
    if (this.records.get(simplified)) return cloud.write(write);
    // Another phone may have practised the word, and this one hasn't heard of it yet.
    const data = wordProgress.toCloud(newWordProgress(simplified, hskLevel, learningStart));
    return cloud.write({ do: "merge", path, data: { ...data, user_id: uid }, at: LONG_AGO }, write);
  }
}
