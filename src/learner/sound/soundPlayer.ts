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
   * The file goes before the phone's voice, also where a program made it: from the pinyin, while the phone's voice gets
   * characters only and says 行 the same way three times.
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
  /** The same where the phone has a Chinese voice of its own, which speaks then. */
  readonly patienceBesideVoice?: number;
}

export type { SoundEnding };

/** The window hears it every minute while something sounds: somebody is there, although nobody taps. */
export const LISTENING = "vexilo-listening";
const tellListening = () => window.dispatchEvent(new Event(LISTENING));

/** A slow network may take this long; where the phone has a Chinese voice of its own, that one speaks sooner. */
export const SOUND_TIMEOUT = 8_000;
export const PATIENCE_BESIDE_VOICE = 1_500;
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

  play(sound: Sound, options: PlayOptions = {}): Promise<SoundEnding> {
    return this.#begin(options, (hearing, signal) => this.#say(sound, hearing, signal));
  }

  /** What is at hand already begins within the tap. */
  playFile(file: SoundFile, options: PlayOptions = {}): Promise<SoundEnding> {
    return this.#begin(options, (hearing, signal) => playFile(file, file.wordStarts, hearing, signal));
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

  #begin(
    options: PlayOptions,
    say: (options: PlayOptions, signal: AbortSignal) => Promise<SoundEnding>,
  ): Promise<SoundEnding> {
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
    return Promise.race([say({ ...options, onStart }, signal), stopped]).finally(() => {
      begin();
      clearInterval(listening);
      tellListening();
    });
  }

  async #say(sound: Sound, options: PlayOptions, signal: AbortSignal): Promise<SoundEnding> {
    const canSpeak = sound.words.length > 0;
    const isReliable = canSpeak && this.#voice.isReliable;
    const {
      patience = SOUND_TIMEOUT,
      patienceBesideVoice = sound.isReading ? PATIENCE_FOR_READING : PATIENCE_BESIDE_VOICE,
    } = options;
    const loading = this.#files.load(sound.path);
    const file = await within(loading, isReliable ? patienceBesideVoice : patience);
    if (signal.aborted) return "stopped";
    if (canSpeak && (!file || (file.synthesised && !sound.isReading && isReliable))) {
      const ending = await this.#speak(sound, options, signal);
      if (ending !== "missing") return ending;
    }
    const late = file ?? (isReliable ? await within(loading, patience) : undefined);
    if (signal.aborted) return "stopped";
    return late ? playFile(late, sound.wordStarts ?? late.wordStarts, options, signal) : "missing";
  }

  #speak({ words }: Sound, { fromWord = 0, onWord, ...hearing }: PlayOptions, signal: AbortSignal) {
    const tell = (word: number) => onWord?.(fromWord + word);
    return this.#voice.speak(words.slice(fromWord), { ...hearing, onWord: tell }, signal);
  }
}

/** What the element holds: a sound that was only paused goes on without being loaded again. */
let held: { readonly file: Blob; readonly address: string } | undefined;

function hold(audio: HTMLAudioElement, file: Blob) {
  if (held?.file === file) return;
  if (held) URL.revokeObjectURL(held.address);
  held = { file, address: URL.createObjectURL(file) };
  audio.src = held.address;
}

/** It couldn't be played: another try loads it anew. */
const forget = (file: Blob) => held?.file === file && (held = undefined);

/** Browsers round the moment from which they play: it still belongs to the word that begins then. */
const ROUNDED_BY = 1;

async function playFile(
  { file }: SoundFile,
  starts: readonly number[] = [],
  options: PlayOptions,
  stopped: AbortSignal,
): Promise<SoundEnding> {
  const player = (audio ??= new Audio());
  const done = new AbortController();
  const until = { signal: done.signal };
  let frame = 0;
  let lastWord = -1;
  const tellWord = () => {
    const word = wordSoundingAt(starts, player.currentTime * 1000 + ROUNDED_BY);
    if (word !== lastWord && word >= 0) options.onWord?.((lastWord = word));
  };
  const follow = () => {
    tellWord();
    frame = requestAnimationFrame(follow);
  };
  try {
    const ended = new Promise<SoundEnding>((resolve) => {
      const stop = () => {
        player.pause();
        // Nothing was drawn while the screen was dark.
        if (frame > 0) tellWord();
        options.onStop?.(player.currentTime * 1000);
        done.abort();
        resolve("stopped");
      };
      player.addEventListener("ended", () => resolve("finished"), until);
      // A finished sound pauses as well, just before it says that it ended.
      player.addEventListener("pause", () => player.ended || !player.paused || stop(), until);
      player.addEventListener("error", () => resolve("missing"), until);
      stopped.addEventListener("abort", stop, until);
    });
    hold(player, file);
    player.defaultPlaybackRate = options.rate ?? 1;
    player.playbackRate = options.rate ?? 1;
    player.currentTime = (starts[options.fromWord ?? 0] ?? options.from ?? 0) / 1000;
    // Browsers refuse to play before the first tap; that is no reason to wait.
    await player.play();
    options.onStart?.();
    if (starts.length > 0 && options.onWord) follow();
    const ending = await ended;
    if (ending === "missing") forget(file);
    return ending;
  } catch {
    if (!stopped.aborted) forget(file);
    return "missing";
  } finally {
    done.abort();
    cancelAnimationFrame(frame);
  }
}
