import { createAtom } from "mobx";
import type { WordProgress } from "../../rules/words/wordProgress.ts";
import { SHOWN_LEVELS, TOP_SHOWN_LEVEL } from "../../rules/words/wordSchedule.ts";

const none = () => SHOWN_LEVELS.map(() => 0);

/**
 * Running totals: how many words stand at each word level. Kept word by word: screens ask again after every answer, and
 * counting thousands of records each time would be felt.
 */
export class WordCounts {
  readonly #byHskLevel = Array.from({ length: 8 }, none);
  readonly #saved = { total: 0, byWordLevel: none() };
  readonly #counted = new Map<string, WordProgress>();
  readonly #atom = createAtom("WordCounts");

  /** For each HSK level, from 0 for words without one to 7. */
  get byHskLevel(): readonly (readonly number[])[] {
    this.#atom.reportObserved();
    return this.#byHskLevel;
  }

  /** The learner's own list; some of it was never practised. */
  get saved(): { readonly total: number; readonly byWordLevel: readonly number[] } {
    this.#atom.reportObserved();
    return this.#saved;
  }

  file(word: string, progress: WordProgress | undefined) {
    const before = this.#counted.get(word);
    if (before === progress) return;
    if (before) this.#add(before, -1);
    if (progress) this.#add(progress, 1);
    if (progress) this.#counted.set(word, progress);
    else this.#counted.delete(word);
    this.#atom.reportChanged();
  }

  #add({ hskLevel, userWordLevel, saved }: WordProgress, by: 1 | -1) {
    const column = Math.min(userWordLevel, TOP_SHOWN_LEVEL);
    if (saved) this.#saved.total += by;
    if (column < 0) return;
    if (saved) this.#saved.byWordLevel[column]! += by;
    const counts = this.#byHskLevel[hskLevel];
    if (counts) counts[column]! += by;
  }
}
