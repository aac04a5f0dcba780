import { computed, makeObservable, observableRef, reaction, runInAction, when } from "mobx";
import { formIn, inTraditional } from "../../rules/dictionary/index.ts";
import type { TraditionalOf } from "../../rules/words/wordHere.ts";
import type { Learner } from "../learner.ts";
import { whenQuiet } from "../quiet.ts";
import type { LearnerStore } from "../surroundings.ts";
import { wordRepository, type WordRepository } from "./wordRepository.ts";

/** Without a dictionary on the phone and with a slow connection, simplified characters are better than none. */
const FORMS_TIMEOUT = 8_000;

/** They lie on the phone under one key, so that no start waits for the dictionary. */
const FORMS = "forms";

type Words = (learner: Learner) => Pick<WordRepository, "traditionalForms">;

/** How this learner reads Chinese. The table of traditional forms is only loaded for those who need it. */
export class WritingStore implements LearnerStore {
  readonly ready = Promise.resolve();
  forms: ReadonlyMap<string, string> | undefined;
  /** The table is on its way. */
  isLoading = false;

  readonly #learner: Learner;
  readonly #words: Words;
  readonly #stop: () => void;

  constructor(learner: Learner, words: Words) {
    this.#learner = learner;
    this.#words = words;
    makeObservable(this, { forms: observableRef, isLoading: observableRef, value: computed });
    this.#stop = reaction(
      () => learner.settings.value.charSelection,
      (script) => {
        if (script === "traditional") void this.#load();
      },
      { fireImmediately: true },
    );
  }

  get value(): { font: "kaiti" | "heiti"; traditionalOf?: TraditionalOf; isComing: boolean } {
    const { fontSelection, charSelection } = this.#learner.settings.value;
    const { forms } = this;
    const traditional = charSelection === "traditional" && forms;
    return {
      font: fontSelection,
      ...(traditional && {
        traditionalOf: (text, pinyin, line) => inTraditional(formIn(forms), text, pinyin, line),
      }),
      isComing: charSelection === "traditional" && this.isLoading,
    };
  }

  /** How words are written, for what has to know before anything is shown. */
  async arrived(): Promise<TraditionalOf | undefined> {
    await when(() => !this.value.isComing);
    return this.value.traditionalOf;
  }

  close() {
    this.#stop();
  }

  async #load() {
    if (this.forms) return;
    const { area, ask, reportError } = this.#learner.surroundings;
    const showAsItIs = () => runInAction(() => (this.isLoading = false));
    this.isLoading = true;
    const waiting = setTimeout(showAsItIs, FORMS_TIMEOUT);
    const show = (forms: ReadonlyMap<string, string>) => {
      runInAction(() => (this.forms = forms));
      showAsItIs();
    };
    try {
      const storedForms = await area("writing").get(FORMS);
      if (storedForms) {
        show(new Map(Object.entries(storedForms)));
        await whenQuiet();
      }
      // Worked out from the whole dictionary: those of a newer one show at the next start.
      const words = this.#words(this.#learner);
      const forms = await ask(() => words.traditionalForms());
      if (!storedForms) show(forms);
      await area("writing").put([[FORMS, Object.fromEntries(forms)]]);
    } catch (error) {
      reportError("traditional forms", error);
    }
    clearTimeout(waiting);
    showAsItIs();
  }
}

export const writingStore = (learner: Learner) => new WritingStore(learner, (one) => one.use(wordRepository));
