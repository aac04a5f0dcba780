import { phoneVoice, type PhoneVoice } from "./phoneVoice.ts";
import type { SoundFile, SoundFiles } from "./soundFiles.ts";
import { wordAt } from "./wordTiming.ts";

export interface Sound {
  /** The storage path of the recording: "cn_audio_sentences/aB3.mp3". */
  readonly path: string;
  /** What is said, word by word; the phone's voice speaks it when there is no recording. */
  readonly words: readonly string[];
  /** When each word begins, in milliseconds, if the text itself knows. */
  readonly wordStarts?: readonly number[];
}

export interface PlayOptions {
  readonly rate?: number;
  readonly fromWord?: number;
  /** The word that sounds now. */
  readonly onWord?: (word: number) => void;
  readonly onStart?: () => void;
}

/** "missing": nothing could be heard. Whoever waits for a sound goes on then, as after "finished". */
export type Ending = "finished" | "stopped" | "missing";

/**
 * Plays one sound at a time: a new one stops the one before. The phone's own Chinese voice speaks
 * what nobody has recorded.
 */
export class SoundPlayer {
  readonly #files: Pick<SoundFiles, "load">;
  readonly #voice: () => PhoneVoice | undefined;
  #stopCurrent: (() => void) | undefined;

  constructor(files: Pick<SoundFiles, "load">, voice: () => PhoneVoice | undefined = phoneVoice) {
    this.#files = files;
    this.#voice = voice;
  }

  async play(sound: Sound, options: PlayOptions = {}): Promise<Ending> {
    this.stop();
    let stopped = false;
    let silence = () => {};
    const stoppedByOther = new Promise<Ending>((resolve) => {
      this.#stopCurrent = () => {
        stopped = true;
        silence();
        resolve("stopped");
      };
    });
    const playing = async (): Promise<Ending> => {
      const file = await this.#files.load(sound.path);
      if (stopped) return "stopped";
      const voice = !file || file.synthesised ? this.#voice() : undefined;
      if (voice) {
        silence = () => voice.stop();
        if (await speak(voice, sound, options)) return "finished";
        if (stopped) return "stopped";
      }
      if (!file) return "missing";
      const audio = new Audio();
      silence = () => audio.pause();
      return playFile(audio, file, sound, options);
    };
    return Promise.race([playing(), stoppedByOther]);
  }

  /** Fetches a recording ahead, so that it starts without a wait. */
  async prepare(path: string): Promise<void> {
    await this.#files.load(path);
  }

  stop() {
    this.#stopCurrent?.();
    this.#stopCurrent = undefined;
  }
}

function speak(voice: PhoneVoice, sound: Sound, { rate = 1, fromWord = 0, onWord, onStart }: PlayOptions) {
  onStart?.();
  return voice.speak(sound.words.slice(fromWord), rate, (word) => onWord?.(fromWord + word));
}

async function playFile(
  audio: HTMLAudioElement,
  file: SoundFile,
  sound: Sound,
  options: PlayOptions,
): Promise<Ending> {
  const starts = sound.wordStarts ?? file.wordStarts ?? [];
  const address = URL.createObjectURL(file.file);
  let frame = 0;
  let lastWord = -1;
  const follow = () => {
    const word = wordAt(starts, audio.currentTime * 1000);
    if (word !== lastWord && word >= 0) options.onWord?.((lastWord = word));
    frame = requestAnimationFrame(follow);
  };
  try {
    const ended = new Promise<Ending>((resolve) => {
      audio.onended = () => resolve("finished");
      // A finished sound pauses as well, just before it says that it ended.
      audio.onpause = () => audio.ended || resolve("stopped");
      audio.onerror = () => resolve("missing");
    });
    audio.src = address;
    audio.defaultPlaybackRate = options.rate ?? 1;
    audio.playbackRate = options.rate ?? 1;
    audio.currentTime = (starts[options.fromWord ?? 0] ?? 0) / 1000;
    // Browsers refuse to play before the first tap; that is no reason to wait.
    await audio.play();
    options.onStart?.();
    if (starts.length > 0 && options.onWord) follow();
    return await ended;
  } catch {
    return "missing";
  } finally {
    cancelAnimationFrame(frame);
    URL.revokeObjectURL(address);
  }
}
