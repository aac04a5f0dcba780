import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { type SoundEnding, SHORT_WAIT, type SoundPlayer } from "../../learner/sound/soundPlayer.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";
import { lineSound, type WordPosition, type WholeArticle } from "./recordings.ts";

export type Player = Pick<SoundPlayer, "play" | "prepare" | "stop" | "changeRate">;

const START: WordPosition = { line: 1, word: 0 };

interface Options {
  readonly lines: readonly DialogueLine[];
  readonly player: Player;
  /** Nothing of what the person wanted to hear can be heard. */
  readonly unheard?: () => void;
  readonly rate: () => number;
  /** The last line that can be heard now. */
  readonly lastLine: () => number;
  /** The text in one piece, where it is shown as a whole and somebody has recorded it so. */
  readonly whole?: () => Promise<WholeArticle | undefined> | undefined;
}

/** Lets lines be heard: one alone, or one after the other while listening is on. Only one voice speaks. */
export class Listening {
  /** Lines are read aloud in turn. */
  isOn = false;
  /** The word that sounds now. */
  spoken: WordPosition | null = null;
  /** Was on at least once: from then on a tap on a word moves the sound there. */
  wasOn = false;
  /** The next sound is still on its way. */
  isWaiting = false;

  readonly #options: Options;
  /** Where the next "on" begins, unless all was heard. */
  #next = START;
  /** The same in the text's own recording, in milliseconds. */
  #heardUpTo = 0;
  #hasEnded = false;
  #turn = 0;
  readonly #prepared = new Set<number>();
  #waiting: ReturnType<typeof setTimeout> | undefined;

  constructor(options: Options) {
    this.#options = options;
    makeAutoObservable(this, { spoken: observableRef }, { autoBind: true });
  }

  /** One line. Resolves when it has been heard, was stopped, or can't be heard. */
  async play(line: number, onStart?: () => void): Promise<SoundEnding> {
    this.pause();
    return this.#say({ line, word: 0 }, ++this.#turn, onStart);
  }

  /** Lines one after the other, such as those of a paragraph. Resolves to how the last one ended. */
  async playAll(lines: readonly number[]): Promise<SoundEnding> {
    let ending: SoundEnding = "missing";
    for (const line of lines) {
      ending = await this.play(line);
      if (ending === "stopped") break;
    }
    if (ending === "missing") this.#options.unheard?.();
    return ending;
  }

  toggle() {
    if (this.isOn) return this.pause();
    const isHeard = this.#hasEnded && this.#next.line >= this.#options.lastLine();
    void this.#listen(isHeard ? START : this.#next);
  }

  pause() {
    if (this.isOn && this.spoken) this.#next = this.spoken;
    // Nothing goes on from the word where a single line was broken off.
    if (this.spoken !== this.#next) this.spoken = null;
    this.isOn = false;
    this.#waited();
    this.#turn += 1;
    this.#options.player.stop();
  }

  /** A tapped word is where listening goes on. */
  moveTo(position: WordPosition) {
    if (!this.wasOn) return;
    this.pause();
    this.#hasEnded = false;
    this.#next = position;
    this.spoken = position;
  }

  reset() {
    this.pause();
    this.#next = START;
    this.#heardUpTo = 0;
    this.wasOn = false;
    this.spoken = null;
  }

  /** Fetches the sound of a line ahead, once. */
  prepare(line: number) {
    const sound = this.#options.lines[line];
    if (!sound || this.#prepared.has(line)) return;
    this.#prepared.add(line);
    void this.#options.player.prepare(lineSound(sound).path);
  }

  /** The speed was changed: what sounds now follows it. */
  changeRate() {
    this.#options.player.changeRate(this.#options.rate());
  }

  async #listen(from: WordPosition) {
    const turn = ++this.#turn;
    this.#hasEnded = false;
    this.isOn = true;
    this.wasOn = true;
    this.#wait();
    const finding = this.#options.whole?.();
    const whole = finding && (await finding);
    if (turn !== this.#turn) return;
    if (whole && (await this.#playWhole(whole, from, turn))) return;
    let isHeard = false;
    for (let position = from; turn === this.#turn; position = { line: position.line + 1, word: 0 }) {
      this.#next = position;
      this.#wait();
      this.prepare(position.line + 1);
      this.prepare(position.line + 2);
      const ending = await this.#say(position, turn, this.#waited);
      if (turn !== this.#turn) return;
      if (ending === "stopped") return this.pause();
      isHeard ||= ending !== "missing";
      if (position.line >= this.#options.lastLine()) break;
    }
    this.#waited();
    this.#hasEnded = true;
    runInAction(() => (this.isOn = false));
    if (!isHeard) this.#options.unheard?.();
  }

  #wait() {
    clearTimeout(this.#waiting);
    this.#waiting = setTimeout(() => runInAction(() => (this.isWaiting = true)), SHORT_WAIT);
  }

  #waited = () => {
    clearTimeout(this.#waiting);
    if (this.isWaiting) runInAction(() => (this.isWaiting = false));
  };

  /** False: it doesn't come in time. Its lines are shorter. */
  async #playWhole({ sound, positions }: WholeArticle, from: WordPosition, turn: number) {
    const start = positions.findIndex(({ line, word }) => line === from.line && word === from.word);
    const ending = await this.#options.player.play(sound, {
      rate: this.#options.rate(),
      // From the start of the text also the title is heard.
      fromWord: from.line === 1 && from.word === 0 ? 0 : Math.max(start, 0),
      from: this.#heardUpTo,
      onStop: (heard) => (this.#heardUpTo = heard),
      onStart: this.#waited,
      onWord: (word) => {
        if (turn === this.#turn) runInAction(() => (this.spoken = positions[word] ?? null));
      },
    });
    if (turn !== this.#turn) return true;
    if (ending === "missing") return false;
    if (ending === "stopped") {
      this.pause();
      return true;
    }
    this.#waited();
    this.#next = START;
    this.#heardUpTo = 0;
    runInAction(() => {
      this.isOn = false;
      this.spoken = null;
    });
    return true;
  }

  async #say({ line, word }: WordPosition, turn: number, onStart?: () => void): Promise<SoundEnding> {
    const sound = this.#options.lines[line];
    if (!sound) return "missing";
    const ending = await this.#options.player.play(lineSound(sound), {
      rate: this.#options.rate(),
      fromWord: word,
      onWord: (spokenWord) => {
        if (turn === this.#turn) runInAction(() => (this.spoken = { line, word: spokenWord }));
      },
      ...(onStart ? { onStart } : {}),
    });
    // The phone may stop it by itself, as when headphones are pulled out. The place stays, as after any pause.
    if (turn === this.#turn && ending !== "stopped") runInAction(() => (this.spoken = null));
    return ending;
  }
}
