import { makeAutoObservable, observableRef } from "mobx";
import type { Learner } from "../../learner/learner.ts";
import { SPEED_LABELS, SPEEDS } from "../../learner/sound/speeds.ts";
import { ARTICLE_SETTINGS, type LocalPreferences, USUAL_SPEED } from "../../rules/people/preferences.ts";
import type { Variant } from "./outline.ts";

/** Places in the stored list of display settings. */
const TRANSLATION = 0;
const PINYIN = 1;
const COLOURING = 2;
const INTERACTIVE: Record<Variant, 3 | 4> = { dialogue: 3, article: 4 };

/** 0: none, 1: from the learner's level up, 2: all levels. */
type Colouring = 0 | 1 | 2;

type Settings = LocalPreferences["articleSettings"];

/**
 * How the learner likes to read: chosen beside the text, kept on this phone for all texts. The editor's own begins with
 * all that can be corrected, and ends with it.
 */
export class ReadingStyle {
  /** For the open text only. How much larger that is says `.large-text` in chinese.css. */
  largeText: boolean;
  own: Settings | undefined;
  readonly #learner: Learner;
  readonly #variant: Variant;

  constructor(learner: Learner, variant: Variant, { ofEditor = false } = {}) {
    this.#learner = learner;
    if (ofEditor) this.own = ARTICLE_SETTINGS;
    this.#variant = variant;
    this.largeText = !learner.preferences.value.textSizeSmall;
    makeAutoObservable(this, { own: observableRef }, { autoBind: true });
  }

  get #settings() {
    return this.own ?? this.#learner.preferences.value.articleSettings;
  }

  #set(index: number, value: boolean | number) {
    const articleSettings = this.#settings.with(index, value) as unknown as Settings;
    if (this.own) this.own = articleSettings;
    else this.#learner.preferences.change({ articleSettings });
  }

  /** Line by line with exercises, otherwise the whole text at once. Remembered for each kind of text. */
  get isInteractive() {
    return this.#settings[INTERACTIVE[this.#variant]];
  }

  toggleInteractive() {
    this.#set(INTERACTIVE[this.#variant], !this.isInteractive);
  }

  get showsPinyin() {
    return this.#settings[PINYIN];
  }

  togglePinyin() {
    this.#set(PINYIN, !this.showsPinyin);
  }

  get showsTranslation() {
    return this.#settings[TRANSLATION];
  }

  toggleTranslation() {
    this.#set(TRANSLATION, !this.showsTranslation);
  }

  get colouring() {
    return this.#settings[COLOURING] as Colouring;
  }

  /** Words of this level and above are coloured. */
  get colouredFrom(): number | undefined {
    return [undefined, this.#learner.settings.hskLevel, 1][this.colouring];
  }

  nextColouring() {
    this.#set(COLOURING, (this.colouring + 1) % 3);
  }

  get speed() {
    const { readingSpeed } = this.#learner.preferences.value;
    return SPEED_LABELS.find((label) => label === readingSpeed) ?? USUAL_SPEED;
  }

  /** How fast recordings play. */
  get rate() {
    return SPEEDS[this.speed];
  }

  nextSpeed() {
    const next = (SPEED_LABELS.indexOf(this.speed) + 1) % SPEED_LABELS.length;
    this.#learner.preferences.change({ readingSpeed: SPEED_LABELS[next]! });
  }

  toggleTextSize() {
    this.largeText = !this.largeText;
  }

  /** What support learns from a report of how a text is shown. */
  reportDetails(textId: string) {
    return {
      articleId: textId,
      showsPinyin: this.showsPinyin,
      showsTranslation: this.showsTranslation,
      colouring: this.colouring,
      normalTextSize: !this.largeText,
    };
  }

  /** The tools above the main button; in reading mode they always show. */
  get toolsShown() {
    return this.#learner.preferences.value.showReadingMenu;
  }

  toggleTools() {
    this.#learner.preferences.change({ showReadingMenu: !this.toolsShown });
  }
}
