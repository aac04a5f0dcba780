import { observable, runInAction } from "mobx";
import type { Data } from "../../cloud/documents.ts";
import {
  isDue,
  isStudied,
  newWordProgress,
  type WordProgress,
  wordProgress,
  wordProgressFromDocument,
} from "../../content/word-progress.ts";
import type { Delivery } from "../cloud/cloud.ts";
import { FollowedRecords } from "../followedRecords.ts";
import type { Surroundings } from "../surroundings.ts";

/** Words become due while the app is open. */
const LOOK_AT_CLOCK = 60_000;

/** What the learner knows of each word: `wordProgress.records.get("你好")`. */
export class WordProgressStore extends FollowedRecords<WordProgress> {
  /** Words that were practised. */
  readonly studied = observable.set<string>();
  /** Words whose next training lies behind us. */
  readonly due = observable.set<string>();

  readonly #clock: ReturnType<typeof setInterval>;

  constructor(surroundings: Surroundings) {
    super(surroundings, {
      name: "WordProgress",
      query: { collection: "learning_words", where: [["user_id", "==", surroundings.uid]] },
      read: (data, report) => wordProgressFromDocument(data, surroundings.now(), report),
      keyOf: ({ simplified }) => simplified,
    });
    this.#clock = setInterval(() => this.#lookAtClock(), LOOK_AT_CLOCK);
  }

  /** Shows the record at once, also in the sets, and sends it. Of two phones the later answer counts. */
  save(word: WordProgress): Delivery {
    const { cloud, uid } = this.surroundings;
    const isPractised = Object.keys({ ...word.exercisesCorrect, ...word.exercisesIncorrect }).length > 0;
    const data = isPractised ? { ...wordProgress.toCloud(word), review: true } : this.#brief(word);
    return runInAction(() => {
      const delivery = cloud.write({
        do: isPractised ? "set" : "merge",
        path: `learning_words/${uid} | ${word.simplified}`,
        data: { ...data, user_id: uid },
        changes: [[["updated"], "now"]],
      });
      this.records.set(word.simplified, word);
      this.filed(word.simplified, word);
      return delivery;
    });
  }

  /** Keeps a word on the learner's own list, where it is due at once, or takes it off. */
  setSaved(word: string, level: number, saved: boolean): Delivery {
    const now = this.surroundings.now();
    const progress = this.records.get(word) ?? newWordProgress(word, level, now);
    return this.save({ ...progress, saved, ...(saved && { nextTraining: now, currentLearningStart: now }) });
  }

  /** For each HSK level, from 0 for none to 7, the number of words at each word level. */
  countByLevel(): number[][] {
    const counts = Array.from({ length: 8 }, () => [0, 0, 0, 0, 0]);
    for (const word of this.studied) {
      const { level, userWordLevel } = this.records.get(word)!;
      const ofLevel = counts[level];
      if (ofLevel) ofLevel[Math.min(userWordLevel, 4)]! += 1;
    }
    return counts;
  }

  override close() {
    clearInterval(this.#clock);
    super.close();
  }

  protected override filed(word: string, progress: WordProgress | undefined) {
    // A word without an HSK level counts only while it stands on the learner's own list.
    const counts = progress !== undefined && (progress.saved || progress.level > 0);
    if (counts && isStudied(progress)) this.studied.add(word);
    else this.studied.delete(word);
    if (counts && isDue(progress, this.surroundings.now())) this.due.add(word);
    else this.due.delete(word);
  }

  /**
   * Of a word that was only saved. What another phone may know of it stays: this one perhaps hasn't heard
   * of the answers yet.
   */
  #brief(word: WordProgress): Data {
    const { simplified, saved, level, userWordLevel, nextTraining, learningStart, currentLearningStart } =
      word;
    const brief = { simplified, saved, review: saved, nextTraining, learningStart, currentLearningStart };
    return this.knowledge === "known" ? { ...brief, level, userWordLevel } : brief;
  }

  #lookAtClock() {
    runInAction(() => {
      for (const [word, progress] of this.records) this.filed(word, progress);
    });
  }
}
