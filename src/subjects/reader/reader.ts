import { makeAutoObservable, observable, observableRef, runInAction } from "mobx";
import type { openUnasked } from "../../controls/index.ts";
import type { Known } from "../../learner/knowledge.ts";
import type { Learner } from "../../learner/learner.ts";
import type { Cue } from "../../learner/sound/cues.ts";
import type { SoundFiles } from "../../learner/sound/soundFiles.ts";
import { countLesson } from "../../learner/texts/countLesson.ts";
import type { WordRepository } from "../../learner/words/wordRepository.ts";
import { latestActivity } from "../../rules/study/statistics.ts";
import type { TextProgress } from "../../rules/texts/textProgress.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { timingIssue } from "../../rules/texts/timingIssues.ts";
import {
  allPlaced,
  beginArranging,
  beginChoosing,
  checkChoice,
  judgeOrder,
  languageModel,
  recordOrder,
  type Arranging,
  type Choosing,
} from "../exercises/index.ts";
import {
  answerChanged,
  answerChecked,
  beginFlow,
  continueReading,
  isAsking,
  lineHeard,
  mainButton,
  release,
  showWholeText,
  waitForJudgement,
  type Flow,
} from "./flow.ts";
import { Listening, type Player } from "./listening.ts";
import { outlineOf, variantOf, type Outline, type Variant } from "./outline.ts";
import { ReadingStyle } from "./readingStyle.ts";
import { badlyTimed, type WordPosition } from "./recordings.ts";
import { TextSounds } from "./textSounds.ts";
import { WordCards } from "./wordCards.ts";

/** Waits that a learner feels, in milliseconds. */
const WAITS = {
  /** Before the first line appears by itself. */
  start: 500,
  restart: 1000,
  /** A line that can't be heard stays alone for a moment before the next one follows. */
  silentLine: 700,
  /** "Continue" never waits longer than this for a sound that doesn't begin. */
  lateSound: 800,
  /** A text that was open this long counts as read. */
  read: 30_000,
};

interface ReaderSurroundings {
  readonly learner: Learner;
  readonly player: Player;
  readonly words: Pick<WordRepository, "levels" | "kindsOf">;
  readonly sounds: Pick<SoundFiles, "load" | "onPhone" | "isRecorded" | "isMissing">;
  readonly playCue?: (cue: Cue) => void;
  /** Fetches the sound of a word ahead. */
  readonly prepareWord?: (word: string, pinyin: string) => void;
  /** What was asked to be heard can't be. */
  readonly unheard?: () => void;
  /** Listening ended amid the text, for want of a connection. */
  readonly brokenOff?: () => void;
  readonly openUnasked: typeof openUnasked;
}

/** One open text: what is shown, what sounds, and what is remembered of it. */
export class Reader {
  readonly text: LearningText;
  readonly variant: Variant;
  readonly style: ReadingStyle;
  readonly listening: Listening;
  readonly cards: WordCards;
  flow: Flow;
  /** Answers by item. */
  readonly choices = observable.map<number, Choosing>([], { deep: false });
  readonly orders = observable.map<number, Arranging>([], { deep: false });
  tapped: WordPosition | null = null;

  readonly #learner: Learner;
  readonly #words: Pick<WordRepository, "levels" | "kindsOf">;
  readonly #sounds: TextSounds;
  /** Once the text as it was before its correction has fallen silent. */
  #takeOver: (() => void) | undefined;
  readonly #timers = new Set<ReturnType<typeof setTimeout>>();
  #computedOutline:
    | { levels: Known<ReadonlyMap<string, number>>; hskLevel: number; outline: Outline }
    | undefined;
  /** Looks at other pages in between don't count, nor do they begin the wait anew. */
  #untilRead = WAITS.read;
  #openedAt = 0;

  constructor(text: LearningText, surroundings: ReaderSurroundings) {
    const { learner, player, words, sounds, unheard, brokenOff } = surroundings;
    this.text = text;
    this.variant = variantOf(text);
    this.#learner = learner;
    this.#words = words;
    this.style = new ReadingStyle(learner, this.variant);
    this.#sounds = new TextSounds({
      text,
      files: sounds,
      ask: learner.surroundings.ask,
      isWhole: () => this.variant !== "dialogue" && !this.style.isInteractive,
    });
    this.listening = new Listening({
      lines: text.sentences,
      player,
      sounds: this.#sounds,
      ...(unheard && { unheard }),
      ...(brokenOff && { brokenOff }),
      rate: () => this.style.rate,
      lastLine: () => this.flow.nextLine - 1,
    });
    this.cards = new WordCards({
      ...surroundings,
      text,
      listening: this.listening,
      isAsking: () => isAsking(this.flow),
      closed: () => (this.flow = release(this.flow)),
    });
    makeAutoObservable(
      this,
      {
        text: false,
        outline: false,
        variant: false,
        style: false,
        listening: false,
        cards: false,
        choices: false,
        orders: false,
        flow: observableRef,
      },
      { autoBind: true },
    );
    this.flow = this.style.isInteractive
      ? beginFlow(this.outline, this.progress?.dialogueProgress)
      : showWholeText(this.outline);
  }

  /** The text was corrected while it was open: the learner stays at the same line, with the same answers. */
  goOnFrom({ text, flow, choices, orders, listening }: Reader) {
    // With other lines it opens where it was left, as on another day.
    if (text.sentences.length !== this.text.sentences.length) return this;
    this.flow = flow.step === "judging" ? { ...flow, step: "answered" } : flow;
    this.choices.replace(choices);
    this.orders.replace(orders);
    const { isOn } = listening;
    this.#takeOver = () => this.listening.goOnFrom(listening, isOn);
    return this;
  }

  /** The page is in view: at first, and again after another page or tab has covered it. */
  open() {
    if (this.flow.step === "starting") this.#after(WAITS.start, this.continue);
    // The line that was about to be heard when the page was covered.
    if (this.flow.step === "hearing") this.flow = release(this.flow);
    this.#prepareSounds();
    this.#takeOver?.();
    this.#takeOver = undefined;
    // From now on it is no news, on no phone.
    if (!this.progress) this.#learner.textProgress.change(this.text, {});
    this.#openedAt = performance.now();
    this.#after(this.#untilRead, () => this.#countAsRead());
    // Mails and notices take the learner back to this text.
    this.#learner.cloud.write({
      do: "merge",
      path: latestActivity.at(this.#learner.uid),
      data: latestActivity.part({ textId: this.text.textId }),
    });
    this.#reportTimings();
  }

  /** Editors hear of lines whose timing must be made again. Many readers make one report of a line. */
  #reportTimings() {
    const { textId } = this.text;
    for (const { id, tSimplified, positions } of badlyTimed(this.text)) {
      const data = timingIssue.part({
        textId,
        sentenceId: id,
        simplified: tSimplified.join(""),
        words: tSimplified.length,
        timings: Object.keys(positions).length,
      });
      const path = timingIssue.at(textId, id);
      this.#learner.cloud.write({ do: "merge", path, data, changes: [timingIssue.change("created", "now")] });
    }
  }

  /** The page is out of view: nothing sounds or moves there. */
  close() {
    for (const timer of this.#timers) clearTimeout(timer);
    this.#timers.clear();
    this.#untilRead = Math.max(0, this.#untilRead - (performance.now() - this.#openedAt));
    this.cards.forget();
    this.listening.pause();
    this.#sounds.stopFetching();
  }

  /** HSK levels of words. They may arrive after the first lines. */
  get levels() {
    return this.#words.levels;
  }

  /** Worked out once, and again when the levels arrive or the learner's own changes. */
  get outline(): Outline {
    const { text, levels, hskLevel } = this;
    if (
      !this.#computedOutline ||
      this.#computedOutline.levels !== levels ||
      this.#computedOutline.hskLevel !== hskLevel
    )
      this.#computedOutline = { levels, hskLevel, outline: outlineOf(text, levels, hskLevel) };
    return this.#computedOutline.outline;
  }

  /** The learner's HSK level. */
  get hskLevel() {
    return this.#learner.settings.hskLevel;
  }

  get progress(): TextProgress | undefined {
    return this.#learner.textProgress.records.get(this.text.textId);
  }

  /** Nothing is left to read, but the text is complete only when its words are: the main button leads there. */
  get endsWithPractice() {
    const isRead = this.style.isInteractive && this.flow.step === "finished";
    return isRead && this.text.words.length > 0 && (this.progress?.completion ?? 0) < 1;
  }

  get isFavorite(): Known<boolean> {
    return this.#learner.textProgress.favorites?.has(this.text.textId);
  }

  /** The line that the learner is putting in order: it would give the answer away. */
  get askedLine(): number | undefined {
    const index = this.flow.items.length - 1;
    const item = this.flow.items[index];
    return item?.kind === "arrange" && !this.orders.get(index)?.verdict ? item.line : undefined;
  }

  get reportDetails() {
    return this.style.reportDetails(this.text.textId);
  }

  get button() {
    if (this.endsWithPractice) return { label: "Practice words", enabled: true, busy: false };
    return mainButton(this.flow);
  }

  /** What sounds now follows at once. */
  nextSpeed() {
    this.style.nextSpeed();
    this.listening.changeRate();
  }

  // — reading on —

  continue() {
    this.#go(continueReading(this.outline, this.flow, this.#learner.surroundings.random));
  }

  /** The main button. */
  press() {
    if (this.flow.step === "answered") void this.check();
    else this.continue();
  }

  choose(item: number, choosing: Choosing) {
    this.choices.set(item, choosing);
    this.#answered(item, choosing.chosen !== undefined);
  }

  arrange(item: number, arranging: Arranging) {
    this.orders.set(item, arranging);
    this.#answered(item, allPlaced(arranging));
  }

  /** "Check" belongs to the last exercise alone. */
  #answered(item: number, isComplete: boolean) {
    if (item === this.flow.items.length - 1) this.flow = answerChanged(this.flow, isComplete);
  }

  async check() {
    const index = this.flow.items.length - 1;
    const item = this.flow.items[index];
    if (item?.kind === "choice") this.choices.set(index, checkChoice(this.choices.get(index)!));
    if (item?.kind === "arrange") {
      const { sentences } = this.text;
      const line = sentences[item.line]!;
      const arranging = this.orders.get(index)!;
      this.flow = waitForJudgement(this.flow);
      const judges = { model: this.#learner.use(languageModel), words: this.#words };
      const judged = await judgeOrder(arranging, line, judges);
      // The learner may have started over meanwhile, or have moved a word.
      if (this.orders.get(index) !== arranging) return;
      recordOrder(judged, line, this.#learner.surroundings);
      runInAction(() => this.orders.set(index, judged));
    }
    runInAction(() => (this.flow = answerChecked(this.flow)));
  }

  /** A new exercise lays out its answers. */
  #layOut(index: number) {
    const item = this.flow.items[index];
    const { random } = this.#learner.surroundings;
    if (item?.kind === "choice") this.choices.set(index, beginChoosing(item.question, random));
    if (item?.kind === "arrange") {
      // By the time somebody has put the words in order it knows whether there is one.
      this.#learner.use(languageModel);
      this.orders.set(index, beginArranging(this.text.sentences[item.line]!, random));
    }
  }

  restart() {
    this.#begin();
    this.flow = beginFlow(this.outline);
    this.#after(WAITS.restart, this.continue);
  }

  switchMode() {
    this.style.toggleInteractive();
    if (this.style.isInteractive) return this.restart();
    this.#begin();
    this.flow = showWholeText(this.outline);
    this.#prepareSounds();
  }

  #begin() {
    this.cards.reset();
    this.listening.reset();
    this.choices.clear();
    this.orders.clear();
    this.tapped = null;
  }

  #go(flow: Flow) {
    const before = this.flow;
    this.flow = flow;
    if (flow.step === "answering" && flow.items.length > before.items.length)
      this.#layOut(flow.items.length - 1);
    this.#prepareSounds();
    // Anyone who comes back sees the lines before this one, and then this one again; after the last, the end.
    const grew = flow.items.length > before.items.length;
    if (grew) this.cards.forget();
    const { textProgress } = this.#learner;
    // Whoever was further on another phone finds that place again, and whoever leaves an exercise open gets one.
    if (grew && !isAsking(flow) && textProgress.all)
      textProgress.change(this.text, { dialogueProgress: before.nextLine });
    if (flow.step === "hearing" && flow.nextLine > before.nextLine) void this.#hear(flow.nextLine - 1);
    if (flow.step === "finished") this.#countAsRead();
  }

  /** A new line of a dialogue sounds by itself; whatever becomes of the sound, reading goes on. */
  async #hear(line: number) {
    const { length } = this.flow.items;
    const late = this.#after(WAITS.lateSound, () => {
      if (this.flow.nextLine - 1 === line) this.flow = release(this.flow);
    });
    const ending = await this.listening.play(line, () => this.#forget(late));
    this.#forget(late);
    if (ending === "missing") await new Promise<void>((go) => this.#after(WAITS.silentLine, go));
    // The learner may have started over meanwhile, or gone on to a question or the end.
    if (this.flow.items.length !== length) return;
    const hasNewWords = ending !== "stopped" && this.cards.introduce(line);
    if (!this.cards.shown) this.#heard(line, ending === "stopped" || hasNewWords);
  }

  /** One line, or those of a paragraph. */
  async play(lines: readonly number[]) {
    const { length } = this.flow.items;
    const ending = await this.listening.playAll(lines);
    // Whoever has read on meanwhile is with another line.
    if (ending === "finished" && lines.length === 1 && this.flow.items.length === length)
      this.cards.introduce(lines[0]!);
  }

  #heard(line: number, stopped: boolean) {
    const { random } = this.#learner.surroundings;
    this.#go(lineHeard(this.outline, this.flow, line, random, { listening: stopped || this.listening.isOn }));
  }

  #prepareSounds() {
    const { step, nextLine } = this.flow;
    void this.#sounds.fetchFrom(step === "finished" ? 0 : nextLine - 1);
    if (step !== "finished") this.cards.prepareSounds(nextLine);
  }

  // — words —

  /** In an article that is read as a whole, looking up a word leaves the sound where it is. */
  get movesSound() {
    return this.variant === "dialogue" || this.style.isInteractive;
  }

  /** A tap on a word opens its entry and lets the sound go on from there; a second tap closes it. */
  tapWord(position: WordPosition) {
    if (this.movesSound) this.listening.moveTo(position);
    const again = this.tapped?.line === position.line && this.tapped.word === position.word;
    this.tapped = again ? null : position;
  }

  closeWord() {
    this.tapped = null;
  }

  // — favourites and progress —

  toggleFavorite() {
    const { isFavorite } = this;
    if (isFavorite === undefined) return;
    const isFirstMark = !isFavorite && this.progress?.favoriteDate === undefined;
    if (!isFavorite) this.#learner.textLists.keepMarked(this.text);
    this.#learner.textProgress.setFavorite(this.text, !isFavorite);
    if (isFirstMark) countLesson(this.#learner.surroundings, this.text, "favorites");
  }

  #countAsRead() {
    if (this.progress?.read) return;
    this.#learner.textProgress.change(this.text, { read: true });
    if (this.#learner.account.role === "user") countLesson(this.#learner.surroundings, this.text, "read");
  }

  #after(wait: number, action: () => void) {
    const timer = setTimeout(() => {
      this.#timers.delete(timer);
      runInAction(action);
    }, wait);
    this.#timers.add(timer);
    return timer;
  }

  #forget(timer: ReturnType<typeof setTimeout>) {
    clearTimeout(timer);
    this.#timers.delete(timer);
  }
}
