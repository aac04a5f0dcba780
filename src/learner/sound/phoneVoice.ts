import { pause, SECOND } from "../../rules/time.ts";
import { startsByPace, wordSoundingAt, wordOfCharacter } from "./wordTiming.ts";

/** "missing": nothing could be heard. Anyone who waits for a sound goes on then, as after "finished". */
export type SoundEnding = "finished" | "stopped" | "missing";

export interface PlaybackOptions {
  readonly rate?: number;
  /** The word that sounds now. */
  readonly onWord?: (word: number) => void;
  readonly onStart?: () => void;
}

/** A voice that hasn't begun by then stays silent. Phones don't say why, nor that it will. */
const SILENT_AFTER = SECOND;
/** Safari loses a sentence that comes right after another one was stopped. */
const REST = 100;
/** Milliseconds for a character, as long as the voice hasn't shown its own pace. */
const USUAL_PACE = 220;
const LOOK_AT_CLOCK = 50;
/** In characters. A single word says little of the pace. */
const TELLS_PACE = 4;

/**
 * The phone's own Chinese voice: it needs no download and, on most phones, no connection. Browsers keep little of what
 * they promise about it, so this believes only in the events that came.
 */
export class PhoneVoice {
  /** Some browsers forget a sentence that nobody holds, and then never tell its end. */
  #sentence: SpeechSynthesisUtterance | undefined;
  #restsUntil = 0;
  #wasSilent = false;
  #tellsWords = false;
  #pace = USUAL_PACE;

  /** There is one, and it has spoken when it was last asked to. */
  get isReliable() {
    return !this.#wasSilent && chineseVoice() !== undefined;
  }

  /** To be called within a tap: until something was said there, iPhones ignore all that is to be spoken. */
  open() {
    if (!("speechSynthesis" in globalThis)) return;
    speechSynthesis.speak((this.#sentence = utteranceOf("", chineseVoice())));
    this.#wasSilent = false;
  }

  async speak(
    words: readonly string[],
    hearing: PlaybackOptions,
    stopped: AbortSignal,
  ): Promise<SoundEnding> {
    const voice = chineseVoice();
    if (!voice) return "missing";
    if (speechSynthesis.speaking || speechSynthesis.pending) this.#cancel();
    await pause(Math.max(0, this.#restsUntil - performance.now()));
    if (stopped.aborted) return "stopped";
    this.#sentence = utteranceOf(words.join(""), voice, hearing.rate);
    return this.#say(this.#sentence, words, hearing, stopped);
  }

  #say(
    sentence: SpeechSynthesisUtterance,
    words: readonly string[],
    { onStart, onWord }: PlaybackOptions,
    stopped: AbortSignal,
  ) {
    const { rate, text } = sentence;
    const starts = startsByPace(words, this.#pace / rate);
    let begun: number | undefined;
    let word = -1;
    const tell = (next: number) => next > word && onWord?.((word = next));
    return new Promise<SoundEnding>((resolve) => {
      let clock: ReturnType<typeof setInterval> | undefined;
      const end = (ending: SoundEnding) => {
        clearTimeout(patience);
        clearInterval(clock);
        stopped.removeEventListener("abort", stop);
        sentence.onstart = sentence.onboundary = sentence.onend = sentence.onerror = null;
        resolve(ending);
      };
      const cancel = (ending: SoundEnding) => {
        end(ending);
        this.#cancel();
      };
      const stop = () => cancel("stopped");
      let patience = setTimeout(() => {
        this.#wasSilent = true;
        cancel("missing");
      }, SILENT_AFTER);
      const begin = () => {
        if (begun !== undefined) return;
        const start = (begun = performance.now());
        clearTimeout(patience);
        // Some never tell that they have ended.
        patience = setTimeout(cancel, 5 * SECOND + (4 * USUAL_PACE * text.length) / rate, "finished");
        this.#wasSilent = false;
        onStart?.();
        tell(0);
        if (!this.#tellsWords)
          clock = setInterval(() => tell(wordSoundingAt(starts, performance.now() - start)), LOOK_AT_CLOCK);
      };
      sentence.onstart = begin;
      sentence.onboundary = ({ name, charIndex }) => {
        begin();
        if (name === "sentence") return;
        this.#tellsWords = true;
        clearInterval(clock);
        tell(wordOfCharacter(words, charIndex));
      };
      sentence.onend = () => {
        if (begun !== undefined && text.length >= TELLS_PACE)
          this.#pace = ((performance.now() - begun) * rate) / text.length;
        end("finished");
      };
      sentence.onerror = () => end(begun === undefined ? "missing" : "stopped");
      stopped.addEventListener("abort", stop);
      speechSynthesis.speak(sentence);
    });
  }

  #cancel() {
    speechSynthesis.cancel();
    this.#restsUntil = performance.now() + REST;
  }
}

export const phoneVoice = new PhoneVoice();

/** Some browsers list their voices only a moment after they were first asked for them: ask early, and each time. */
export function chineseVoice(): SpeechSynthesisVoice | undefined {
  if (!("speechSynthesis" in globalThis)) return undefined;
  const chinese = speechSynthesis
    .getVoices()
    .filter(({ lang }) => /^(zh|cmn)([-_](CN|Hans))?\b/i.test(lang) && !/HK|TW/i.test(lang))
    // iPhones list them first, though they sound like machines, and some can't speak at all.
    .filter(({ voiceURI }) => !/eloquence/i.test(voiceURI));
  return chinese.find((voice) => voice.localService) ?? chinese[0];
}

function utteranceOf(text: string, voice: SpeechSynthesisVoice | undefined, rate = 1) {
  const sentence = new SpeechSynthesisUtterance(text);
  if (voice) {
    sentence.voice = voice;
    sentence.lang = voice.lang;
  }
  sentence.rate = rate;
  return sentence;
}
