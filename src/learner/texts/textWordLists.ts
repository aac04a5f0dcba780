import { autorun, observable, runInAction } from "mobx";
import { textRows, lessonWords } from "../../rules/texts/textListEntry.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";

/**
 * The words that each lesson teaches, known without opening it: `learner.use(textWordLists).of("8031")`.
 * Lessons of the learner's level come first; those of a level that was left stay known.
 */
class TextWordLists implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #words = observable.map<string, readonly string[]>([], { deep: false });
  readonly #levels = observable.set<number>();
  readonly #followed = new Map<number, () => void>();
  readonly #learner: Learner;
  readonly #stop: () => void;

  constructor(learner: Learner) {
    this.#learner = learner;
    this.#stop = autorun(() => this.follow(learner.settings.hskLevel));
  }

  /** Undefined as long as the lists of its level are not known. */
  of(textId: string): readonly string[] | undefined {
    return this.#words.get(textId);
  }

  /** Whether the lists of this level have come. */
  knows(level: number) {
    return this.#levels.has(level);
  }

  follow(level: number) {
    if (this.#followed.has(level)) return;
    const { cloud, surroundings } = this.#learner;
    let before: readonly string[] = [];
    const unfollow = cloud.follow(lessonWords.at(level), {
      changed: ({ data }) => {
        const { rows } = textRows.fromCloud(data);
        runInAction(() => {
          this.#levels.add(level);
          // Those of a lesson that was withdrawn.
          for (const textId of before) if (!Object.hasOwn(rows, textId)) this.#words.delete(textId);
          for (const [textId, words] of Object.entries(rows)) {
            if (Array.isArray(words)) this.#words.set(textId, words.map(String));
          }
        });
        before = Object.keys(rows);
      },
      failed: (error) => surroundings.reportError("follow word lists", error),
    });
    this.#followed.set(level, unfollow);
  }

  close() {
    this.#stop();
    for (const unfollow of this.#followed.values()) unfollow();
  }
}

export const textWordLists = (learner: Learner) => new TextWordLists(learner);
