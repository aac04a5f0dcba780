import { wordOfCharacter } from "./wordTiming.ts";

/** The phone's own Chinese voice: it needs no download and, on most phones, no connection. */
export interface PhoneVoice {
  /** Resolves to false when the voice could not speak. */
  speak(words: readonly string[], rate: number, onWord: (word: number) => void): Promise<boolean>;
  stop(): void;
}

/** Voices load late in some browsers, so this is asked again each time. */
export function phoneVoice(): PhoneVoice | undefined {
  if (!("speechSynthesis" in globalThis)) return undefined;
  const chinese = speechSynthesis
    .getVoices()
    .filter((voice) => /^(zh|cmn)([-_](CN|Hans))?\b/i.test(voice.lang) && !/HK|TW/i.test(voice.lang));
  const voice = chinese.find((candidate) => candidate.localService) ?? chinese[0];
  if (!voice) return undefined;
  return {
    speak: (words, rate, onWord) =>
      new Promise((resolve) => {
        const utterance = new SpeechSynthesisUtterance(words.join(""));
        utterance.voice = voice;
        utterance.lang = voice.lang;
        utterance.rate = rate;
        utterance.onboundary = (event) => onWord(wordOfCharacter(words, event.charIndex));
        utterance.onend = () => resolve(true);
        utterance.onerror = () => resolve(false);
        speechSynthesis.cancel();
        speechSynthesis.speak(utterance);
      }),
    stop: () => speechSynthesis.cancel(),
  };
}
