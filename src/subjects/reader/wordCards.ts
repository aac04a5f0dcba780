import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { openUnasked } from "../../controls/index.ts";
import type { Learner } from "../../learner/learner.ts";
import type { Cue } from "../../learner/sound/cues.ts";
import type { WordRepository } from "../../learner/words/wordRepository.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import type { Listening } from "./listening.ts";

interface Needs {
  readonly text: LearningText;
  readonly learner: Learner;
  readonly words: Pick<WordRepository, "levels">;
  readonly openUnasked: typeof openUnasked;
  readonly playCue?: (cue: Cue) => void;
  /** Fetches the sound of a word ahead. */
  readonly prepareWord?: (word: string, pinyin: string) => void;
  readonly listening: Pick<Listening, "isOn" | "pause">;
  readonly isAsking: () => boolean;
  readonly closed: () => void;
}

/** The words of a line as cards, to look at and to practise. New words come by themselves once their line was heard. */
export class WordCards {
  shown: { readonly line: number; readonly words: readonly string[] } | null = null;

  readonly #needs: Needs;
  /** Lines whose new words were shown, and the words: nobody wants 你好 explained twice in a row. */
  readonly #introduced = new Set<number>();
  readonly #explained = new Set<string>();
  /** Takes cards that wait out of the line. */
  #forget = () => {};

  constructor(needs: Needs) {
    this.#needs = needs;
    makeAutoObservable(this, { shown: observableRef }, { autoBind: true });
  }

  /** Names and punctuation are none of the words that a text teaches. */
  wordsOf(line: number) {
    const { sentences, words } = this.#needs.text;
    const { tSimplified } = sentences[line]!;
    return [...new Set(tSimplified)].filter((word) => words.includes(word) && word.length < 5);
  }

  /** The cards of this line come as soon as it was heard. */
  prepareSounds(line: number) {
    const { tSimplified = [], tPinyin = [] } = this.#needs.text.sentences[line] ?? {};
    if (tSimplified.length === 0) return;
    for (const word of this.wordsOf(line).filter((one) => this.#isNew(one)))
      this.#needs.prepareWord?.(word, tPinyin[tSimplified.indexOf(word)] ?? "");
  }

  show(line: number) {
    this.#show(line, this.wordsOf(line));
  }

  #show(line: number, words: readonly string[]) {
    const { learner, listening, playCue } = this.#needs;
    listening.pause();
    if (learner.settings.value.soundEffects) playCue?.("new");
    runInAction(() => (this.shown = { line, words }));
  }

  /** Anyone who has looked at the words of a line has met them, and may read on. */
  close() {
    if (!this.shown) return;
    for (const word of this.shown.words) this.#needs.learner.wordProgress.meet(word);
    this.shown = null;
    this.#needs.closed();
  }

  /**
   * After a line was heard for the first time its new words are shown. Whoever looks something up sees them afterwards,
   * unless they read on. False when the line has none.
   */
  introduce(line: number) {
    const { text, learner, words, listening, isAsking } = this.#needs;
    if (this.#introduced.has(line) || listening.isOn || isAsking()) return false;
    // Without the learner's words every word looks new, and without its level each hard enough; in texts for
    // beginners it is.
    if (!learner.wordProgress.all || (!words.levels && text.hskLevel > 1)) return false;
    this.#introduced.add(line);
    const fresh = this.wordsOf(line).filter((word) => this.#isNew(word) && !this.#explained.has(word));
    if (fresh.length === 0) return false;
    this.forget();
    this.#forget = this.#needs.openUnasked({
      kind: "newWords",
      fits: () => !listening.isOn,
      open: () => {
        for (const word of fresh) this.#explained.add(word);
        this.#show(line, fresh);
      },
    });
    return true;
  }

  /** Those that wait for a free moment come no more. */
  forget() {
    this.#forget();
  }

  reset() {
    this.#forget();
    this.shown = null;
  }

  #isNew(word: string) {
    const { text, learner, words } = this.#needs;
    const progress = learner.wordProgress.records.get(word);
    const level = progress?.hskLevel ?? words.levels?.get(word);
    const isHardEnough = level === undefined || level >= text.hskLevel;
    return isHardEnough && (!progress || progress.userWordLevel < -1);
  }
}
