import { computed, makeObservable, observableRef, reaction, runInAction } from "mobx";
import { traditionalOf } from "../../content/dictionary/index.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";
import { wordRepository } from "./wordRepository.ts";

/** Without a dictionary on the phone and with a slow connection, simplified characters are better than none. */
const PATIENCE = 8_000;

/** How this learner reads Chinese. The table of traditional forms is only loaded for those who need it. */
class WritingStore implements LearnerStore {
  readonly ready = Promise.resolve();
  forms: ReadonlyMap<string, string> | undefined;
  /** The table is on its way. */
  isLoading = false;

  readonly #learner: Learner;
  readonly #stop: () => void;

  constructor(learner: Learner) {
    this.#learner = learner;
    makeObservable(this, { forms: observableRef, isLoading: observableRef, value: computed });
    this.#stop = reaction(
      () => learner.settings.value.charSelection,
      (script) => {
        if (script === "traditional") void this.#load();
      },
      { fireImmediately: true },
    );
  }

  get value() {
    const { fontSelection, charSelection } = this.#learner.settings.value;
    const { forms } = this;
    const traditional = charSelection === "traditional" && forms;
    return {
      font: fontSelection,
      ...(traditional && { traditionalOf: (text: string) => traditionalOf(forms, text) }),
      isComing: charSelection === "traditional" && this.isLoading,
    };
  }

  close() {
    this.#stop();
  }

  async #load() {
    if (this.forms) return;
    const showAsItIs = () => runInAction(() => (this.isLoading = false));
    this.isLoading = true;
    const waiting = setTimeout(showAsItIs, PATIENCE);
    try {
      const forms = await this.#learner.use(wordRepository).traditionalForms();
      runInAction(() => (this.forms = forms));
    } catch (error) {
      this.#learner.surroundings.reportError("traditional forms", error);
    }
    clearTimeout(waiting);
    showAsItIs();
  }
}

export const writingStore = (learner: Learner) => new WritingStore(learner);
