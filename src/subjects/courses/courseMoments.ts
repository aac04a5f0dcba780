/**
 * When the parts of each page appear, in seconds after it is shown. With reduced motion all is there at once.
 */

import { useEffect, useState } from "react";
import { prefersReducedMotion } from "../../controls/index.ts";

export const MOMENTS = {
  character: { title: 0.25, text: 0.75, word: 1.5, button: 2 },
  combination: { text: 0.5, first: 1, plus: 2, second: 2.5, word: 3.5, button: 5 },
  /** `followUp` and `goOn` count from the right answer. */
  check: { top: 0.5, character: 1, prompt: 2, answers: 2.5, hint: 3, button: 4, followUp: 2, goOn: 3 },
  watching: { title: 0.5, text: 1, tip: 1.5, paper: 2, button: 3.5 },
  writing: { title: 0.5, text: 0.5, tip: 0.5, paper: 1, button: 2.25 },
  writingIntro: { picture: 0.5, title: 1, text: 1.5, choice: 2, button: 3.5 },
  complete: { bear: 0.5, title: 1, text: 1.5, button: 3 },
  pronunciation: { title: 0.25, text: 0.75, word: 1, button: 2 },
  syllable: { text: 0, syllable: 1.5, initial: 2, final: 3, tone: 4, button: 5 },
  tonal: { text: 0.5, picture: 1, closing: 2, button: 3.5 },
  toneMap: { tones: 0.5, text: 1.5, button: 3 },
  tone: { syllable: 0.5, name: 1, picture: 1.5, meaning: 2, button: 3 },
  listening: { top: 0.5, next: 1.5, button: 3 },
  table: { text: 0.5, table: 1.5, closing: 3, button: 4.5 },
  method: { title: 0.5, text: 1, closing: 2, picture: 3, button: 4.5 },
} as const;

/** Whether so many seconds have passed since something began. */
export function useMoment(seconds: number, hasBegun = true): boolean {
  const [hasCome, setHasCome] = useState(false);
  useEffect(() => {
    if (!hasBegun) return;
    const timer = setTimeout(() => setHasCome(true), prefersReducedMotion() ? 0 : seconds * 1000);
    return () => clearTimeout(timer);
  }, [seconds, hasBegun]);
  return hasCome;
}
