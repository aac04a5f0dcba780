import { makeAutoObservable, observableRef, runInAction } from "mobx";
import {
  PATIENCE_BESIDE_VOICE,
  type PlayOptions,
  SHORT_WAIT,
  type SoundEnding,
  type SoundPlayer,
} from "../../learner/sound/soundPlayer.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";
import { isStart, lineSound, START, type WordPosition } from "./recordings.ts";
import type { Stretch, TextSounds } from "./textSounds.ts";

export type Player = Pick<SoundPlayer, "play" | "playFile" | "stop" | "changeRate">;

interface Options {
  readonly lines: readonly DialogueLine[];
  readonly player: Player;
  readonly sounds: Pick<TextSounds, "from" | "fetchFrom" | "isMissing">;
  /** Nothing of what the person wanted to hear can be heard. */
  readonly unheard?: () => void;
  /** The next line isn't on the phone, and no connection brings it: listening goes on there another time. */
  readonly brokenOff?: () => void;
  readonly rate: () => number;
  /** The last line that can be heard now. */
  readonly lastLine: () => number;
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
  /** The sound in which that lies, once it was begun: after a pause it goes on without a wait, also on a locked phone. */
  #stretch: Stretch | undefined;
  /** So many milliseconds of it were heard. */
  #heardUpTo = 0;
  #turn = 0;
  #waiting: ReturnType<typeof setTimeout> | undefined;

  constructor(options: Options) {
    this.#options = options;
    makeAutoObservable(this, { spoken: observableRef }, { autoBind: true });
  }

  /** One line. Resolves when it has been heard, was stopped, or can't be heard. */
  async play(line: number, onStart?: () => void): Promise<SoundEnding> {
    this.pause();
    const turn = ++this.#turn;
    const ending = await this.#say({ line, word: 0 }, turn, onStart && { onStart });
    // The phone may stop it by itself, as when headphones are pulled out. The place stays, as after any pause.
    if (turn === this.#turn && ending !== "stopped") runInAction(() => (this.spoken = null));
    return ending;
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
    if (this.#next.line > this.#options.lastLine()) this.#goTo(START);
    void this.#listen();
  }

  pause() {
    // It still tells which word sounds.
    this.#options.player.stop();
    this.#turn += 1;
    if (this.isOn && this.spoken) this.#next = this.spoken;
    // Nothing goes on from the word where a single line was broken off.
    if (this.spoken !== this.#next) this.spoken = null;
    this.isOn = false;
    this.#waited();
  }

  /** A tapped word is where listening goes on. */
  moveTo(position: WordPosition) {
    if (!this.wasOn) return;
    this.pause();
    this.#goTo(position);
    this.spoken = position;
  }

  /** The text was corrected amid listening: somebody with the phone in a pocket hears on. */
  goOnFrom(before: Listening, wasListening: boolean) {
    this.#goTo(before.#next);
    this.wasOn = before.wasOn;
    if (wasListening) void this.#listen();
  }

  reset() {
    this.pause();
    this.#goTo(START);
    this.wasOn = false;
    this.spoken = null;
  }

  /** The speed was changed: what sounds now follows it. */
  changeRate() {
    this.#options.player.changeRate(this.#options.rate());
  }

  /**
   * What is on the phone is heard as one sound; where a line doesn't come the phone's own voice reads on. Where neither is
   * there it ends, and goes on from that line another time.
   */
  async #listen() {
    const { sounds, lastLine, unheard, brokenOff } = this.#options;
    const turn = ++this.#turn;
    this.isOn = true;
    this.wasOn = true;
    let isHeard = false;
    let patienceBesideVoice = PATIENCE_BESIDE_VOICE;
    do {
      this.#wait();
      const stretch = this.#stretch ?? (await sounds.from(this.#next, lastLine()));
      if (turn !== this.#turn) return;
      void sounds.fetchFrom(stretch?.lastLine ?? this.#next.line, { isListening: true });
      let ending = stretch ? await this.#playStretch(stretch, turn) : "missing";
      if (turn !== this.#turn) return;
      const isAlone = ending === "missing";
      if (isAlone) {
        ending = await this.#say(this.#next, turn, { onStart: this.#waited, patienceBesideVoice });
        if (turn !== this.#turn) return;
        // While it spoke, the next line had time to come.
        patienceBesideVoice = 0;
      }
      if (ending === "stopped") return this.pause();
      if (ending === "missing" && !sounds.isMissing(this.#next.line)) {
        this.#end(this.#next);
        return stretch ? unheard?.() : brokenOff?.();
      }
      isHeard ||= ending === "finished";
      this.#goTo({ line: (stretch && !isAlone ? stretch.lastLine : this.#next.line) + 1, word: 0 });
    } while (this.#next.line <= lastLine());
    this.#end(null);
    if (!isHeard) unheard?.();
  }

  #goTo(position: WordPosition) {
    this.#next = position;
    this.#stretch = undefined;
    this.#heardUpTo = 0;
  }

  #end(spoken: WordPosition | null) {
    this.#waited();
    runInAction(() => {
      this.isOn = false;
      this.spoken = spoken;
    });
  }

  #wait() {
    clearTimeout(this.#waiting);
    this.#waiting = setTimeout(() => runInAction(() => (this.isWaiting = true)), SHORT_WAIT);
  }

  #waited = () => {
    clearTimeout(this.#waiting);
    if (this.isWaiting) runInAction(() => (this.isWaiting = false));
  };

  async #playStretch(stretch: Stretch, turn: number): Promise<SoundEnding> {
    this.#stretch = stretch;
    const { places, sound } = stretch;
    const ending = await this.#options.player.playFile(sound, {
      rate: this.#options.rate(),
      fromWord: startIn(places, this.#next),
      from: this.#heardUpTo,
      onStop: (heard) => (this.#heardUpTo = heard),
      onStart: this.#waited,
      onWord: (word) => turn === this.#turn && this.#light(places[word]!),
    });
    // Whatever is wrong with it, its lines may be heard one by one.
    if (turn === this.#turn && ending === "missing") this.#goTo(this.spoken ?? this.#next);
    return ending;
  }

  async #say({ line, word }: WordPosition, turn: number, options: PlayOptions = {}): Promise<SoundEnding> {
    const spokenLine = this.#options.lines[line];
    if (!spokenLine) return "missing";
    // Between lines that a program reads, no other voice reads one.
    const isReading = options.patienceBesideVoice !== undefined;
    return this.#options.player.play(
      { ...lineSound(spokenLine), isReading },
      {
        rate: this.#options.rate(),
        fromWord: Math.max(word, 0),
        onWord: (spokenWord) => turn === this.#turn && this.#light({ line, word: spokenWord }),
        ...options,
      },
    );
  }

  #light(word: WordPosition) {
    runInAction(() => (this.spoken = word));
  }
}

/** In a line that nobody has timed, each word is its beginning. From the start of a recorded text its title is heard, too. */
function startIn(places: readonly WordPosition[], place: WordPosition) {
  if (isStart(place)) return 0;
  const exact = places.findIndex(({ line, word }) => line === place.line && word === place.word);
  return exact >= 0
    ? exact
    : Math.max(
        0,
        places.findIndex(({ line }) => line === place.line),
      );
}
