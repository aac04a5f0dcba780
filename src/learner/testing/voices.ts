export interface VoiceCharacter {
  /** Milliseconds from the first question for voices to their list. */
  readonly listedAfter?: number;
  /** Silent, without a word about it, until something was said within a tap. */
  readonly waitsForTap?: boolean;
  /** What is said right after another sentence was stopped gets lost. */
  readonly losesAfterStop?: boolean;
  readonly tellsWords?: boolean;
  /** Milliseconds for a character. */
  readonly pace?: number;
}

/** How the Chinese voices of phones behave. */
export const TEST_VOICES = {
  none: undefined,
  "of an iPhone": { listedAfter: 50, waitsForTap: true, losesAfterStop: true },
  "that never tells its words": {},
  "that is listed late": { listedAfter: 100, tellsWords: true },
} as const satisfies Record<string, VoiceCharacter | undefined>;

/**
 * Puts such a voice in the place of the browser's. What it has said stands in the list that it returns, also as
 * `globalThis.heard`. Pages get this function as text, so it takes nothing from outside.
 */
export function installVoice(character?: VoiceCharacter | null) {
  const { listedAfter = 0, waitsForTap, losesAfterStop, tellsWords, pace = 150 } = character ?? {};
  type Sentence = SpeechSynthesisUtterance;
  const heard: string[] = [];
  const voice = { lang: "zh-CN", name: "Tingting", voiceURI: "Tingting", localService: true, default: true };
  let askedAt: number | undefined;
  let isOpen = !waitsForTap;
  let stoppedAt = -Infinity;
  let queue: Sentence[] = [];
  let timers: ReturnType<typeof setTimeout>[] = [];
  const tell = (sentence: Sentence, kind: "start" | "end" | "boundary", charIndex = 0) =>
    sentence[`on${kind}`]?.({ type: kind, name: "word", charIndex } as SpeechSynthesisEvent);
  const next = () => {
    const [sentence] = queue;
    if (!sentence) return;
    const { text, rate } = sentence;
    const at = (characters: number, action: () => void) =>
      timers.push(setTimeout(action, 20 + (characters * pace) / rate));
    at(0, () => {
      if (text) heard.push(text);
      tell(sentence, "start");
    });
    if (tellsWords)
      for (let index = 0; index < text.length; index++) at(index, () => tell(sentence, "boundary", index));
    at(text.length, () => {
      queue.shift();
      tell(sentence, "end");
      next();
    });
  };
  const synthesis = {
    getVoices: () => {
      askedAt ??= performance.now();
      return character && performance.now() - askedAt >= listedAfter ? [voice] : [];
    },
    get speaking() {
      return queue.length > 0;
    },
    pending: false,
    cancel: () => {
      timers.forEach(clearTimeout);
      queue = [];
      timers = [];
      stoppedAt = performance.now();
    },
    speak: (sentence: Sentence) => {
      const { event } = globalThis as { event?: Event };
      if (event?.isTrusted && event.type === "click") isOpen = true;
      if (!isOpen || (losesAfterStop && performance.now() - stoppedAt < 50)) return;
      queue.push(sentence);
      if (queue.length === 1) next();
    },
  };
  class Utterance {
    readonly text: string;
    rate = 1;
    constructor(text = "") {
      this.text = text;
    }
  }
  const replaced = { speechSynthesis: synthesis, SpeechSynthesisUtterance: Utterance, heard };
  for (const [name, value] of Object.entries(replaced))
    Object.defineProperty(globalThis, name, { value, configurable: true, writable: true });
  return heard;
}
