import { observable, runInAction } from "mobx";
import { MINUTE, within } from "../../rules/time.ts";
import { phoneVoice, type SoundEnding, type PlaybackOptions, type PhoneVoice } from "./phoneVoice.ts";
import type { SoundFile, SoundFiles } from "./soundFiles.ts";
import { wordSoundingAt } from "./wordTiming.ts";

export interface Sound {
  /** The storage path of the recording: "cn_audio_sentences/aB3.mp3". */
  readonly path: string;
  /** What is said, word by word; the phone's voice speaks it when there is no recording. Empty where it would mislead. */
  readonly words: readonly string[];
  /**
   * The file is made from the pinyin. The phone's voice gets characters only and says 行 the same way three times, so
   * it speaks when there is no file at all.
   */
  readonly isReading?: boolean;
  /** When each word begins, in milliseconds, if the text itself knows. */
  readonly wordStarts?: readonly number[];
}

export interface PlayOptions extends PlaybackOptions {
  readonly fromWord?: number;
  /** Milliseconds from its beginning: where nobody knows when each word begins. */
  readonly from?: number;
  /** Hears how far a recording was played before it was stopped. */
  readonly onStop?: (milliseconds: number) => void;
  /** How long the recording may take to come. */
  readonly patience?: number;
}

export type { SoundEnding };

/** The window hears it every minute while something sounds: somebody is there, although nobody taps. */
export const LISTENING = "vexilo-listening";
const tellListening = () => window.dispatchEvent(new Event(LISTENING));

/** A slow network may take this long; where the phone has a Chinese voice of its own, that one speaks sooner. */
export const SOUND_TIMEOUT = 8_000;
const PATIENCE_BESIDE_VOICE = 1_500;
const PATIENCE_FOR_READING = 4_000;

/** What sounds now, whichever player plays it: only one voice speaks. */
let sounding = new AbortController();

/** A sound that begins sooner needs no sign of waiting. */
export const SHORT_WAIT = 300;
const isLate = observable.box(false);
/** The sound is still on its way. Buttons show it, since nobody hears whether the line is slow or the phone is muted. */
export const isSoundLate = () => isLate.get();

/** One for all players: phones let an element that was used in a tap go on by itself, but no new one. */
let audio: HTMLAudioElement | undefined;

/** To be called within a tap. */
export function openAudio() {
  audio ??= new Audio();
  if (audio.paused) audio.load();
}

/**
 * Plays one sound at a time: a new one stops the one before. The phone's own Chinese voice speaks
 * what nobody has recorded.
 */
export class SoundPlayer {
  readonly #files: Pick<SoundFiles, "load">;
  readonly #voice: Pick<PhoneVoice, "isReliable" | "speak">;
  #playing = sounding;

  constructor(files: Pick<SoundFiles, "load">, voice: Pick<PhoneVoice, "isReliable" | "speak"> = phoneVoice) {
    this.#files = files;
    this.#voice = voice;
  }

  async play(sound: Sound, options: PlayOptions = {}): Promise<SoundEnding> {
    sounding.abort();
    const { signal } = (this.#playing = sounding = new AbortController());
    const stopped = new Promise<SoundEnding>((resolve) =>
      signal.addEventListener("abort", () => resolve("stopped")),
    );
    const listening = setInterval(tellListening, MINUTE);
    const waiting = setTimeout(() => runInAction(() => isLate.set(true)), SHORT_WAIT);
    const begin = () => {
      clearTimeout(waiting);
      runInAction(() => isLate.set(false));
    };
    const onStart = () => {
      begin();
      options.onStart?.();
    };
    return Promise.race([this.#say(sound, { ...options, onStart }, signal), stopped]).finally(() => {
      begin();
      clearInterval(listening);
      tellListening();
    });
  }

  /** Fetches a recording ahead, so that it starts without a wait. */
  async prepare(path: string): Promise<void> {
    await this.#files.load(path);
  }

  /** How fast the sound that plays now goes on. */
  changeRate(rate: number) {
    if (audio) audio.playbackRate = rate;
  }

  stop() {
    this.#playing.abort();
  }

  async #say(sound: Sound, options: PlayOptions, signal: AbortSignal): Promise<SoundEnding> {
    const canSpeak = sound.words.length > 0;
    const isReliable = canSpeak && this.#voice.isReliable;
    const { patience = SOUND_TIMEOUT } = options;
    const loading = this.#files.load(sound.path);
    const besideVoice = sound.isReading ? PATIENCE_FOR_READING : PATIENCE_BESIDE_VOICE;
    const file = await within(loading, isReliable ? besideVoice : patience);
    if (signal.aborted) return "stopped";
    if (canSpeak && (!file || (file.synthesised && !sound.isReading && isReliable))) {
      const ending = await this.#speak(sound, options, signal);
      if (ending !== "missing") return ending;
    }
    const late = file ?? (isReliable ? await within(loading, patience) : undefined);
    if (signal.aborted) return "stopped";
    return late ? playFile((audio ??= new Audio()), late, sound, options, signal) : "missing";
  }

  #speak({ words }: Sound, { fromWord = 0, onWord, ...hearing }: PlayOptions, signal: AbortSignal) {
    const tell = (word: number) => onWord?.(fromWord + word);
    return this.#voice.speak(words.slice(fromWord), { ...hearing, onWord: tell }, signal);
  }
}

async function playFile(
  audio: HTMLAudioElement,
  file: SoundFile,
  sound: Sound,
  options: PlayOptions,
  stopped: AbortSignal,
): Promise<SoundEnding> {
  const starts = sound.wordStarts ?? file.wordStarts ?? [];
  const address = URL.createObjectURL(file.file);
  const done = new AbortController();
  const until = { signal: done.signal };
  let frame = 0;
  let lastWord = -1;
  const follow = () => {
    const word = wordSoundingAt(starts, audio.currentTime * 1000);
    if (word !== lastWord && word >= 0) options.onWord?.((lastWord = word));
    frame = requestAnimationFrame(follow);
  };
  stopped.addEventListener("abort", () => audio.pause(), until);
  try {
    const ended = new Promise<SoundEnding>((resolve) => {
      audio.addEventListener("ended", () => resolve("finished"), until);
      // A finished sound pauses as well, just before it says that it ended.
      audio.addEventListener("pause", () => audio.ended || !audio.paused || resolve("stopped"), until);
      audio.addEventListener("error", () => resolve("missing"), until);
      stopped.addEventListener("abort", () => resolve("stopped"), until);
    });
    audio.src = address;
    audio.defaultPlaybackRate = options.rate ?? 1;
    audio.playbackRate = options.rate ?? 1;
    audio.currentTime = (starts[options.fromWord ?? 0] ?? options.from ?? 0) / 1000;
    // Browsers refuse to play before the first tap; that is no reason to wait.
    await audio.play();
    options.onStart?.();
    if (starts.length > 0 && options.onWord) follow();
    const ending = await ended;
    if (ending === "stopped") options.onStop?.(audio.currentTime * 1000);
    return ending;
  } catch {
    return "missing";
  } finally {
    done.abort();
    cancelAnimationFrame(frame);
    URL.revokeObjectURL(address);
  }
}
