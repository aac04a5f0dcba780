import { useCallback, useEffect, useState } from "react";
import type { CharacterStrokes } from "../../../content/strokes.ts";
import { readAs, type WordDetails } from "../../../content/words.ts";
import { useLearner } from "../../../data/learner.ts";
import { useAnswer } from "../../../data/useAnswer.ts";
import { wordRepository } from "../../../data/words/wordRepository.ts";

/** undefined: not known yet; null: there is no such word, or it can't be had now. */
export type Found<T> = T | null | undefined;

/** A word as the phone knows it, at once, then with what the server adds. Another `version` asks again. */
export function useWord(word: string, version?: unknown): Found<WordDetails> {
  const learner = useLearner();
  const [latest, setLatest] = useState<{ word: string; details: Found<WordDetails> }>();
  useEffect(() => {
    let isShown = true;
    let isComplete = false;
    const words = learner.use(wordRepository);
    const show = (details: WordDetails | undefined, complete: boolean) => {
      if (!isShown || (isComplete && !complete)) return;
      isComplete = complete;
      setLatest({ word, details: details ?? null });
    };
    void words.details(word).then((details) => details && show(details, false));
    void words.complete(word).then((details) => show(details, true));
    return () => void (isShown = false);
  }, [learner, word, version]);
  return latest?.word === word ? latest.details : undefined;
}

/** A word as it is read where it stands. */
export function useWordAs(word: string, pinyin = ""): Found<WordDetails> {
  const details = useWord(word);
  return details && readAs(details, pinyin);
}

/** How a character is written. */
export function useStrokes(character: string): Found<CharacterStrokes> {
  const words = useLearner().use(wordRepository);
  return useAnswer(useCallback(async () => (await words.strokes(character)) ?? null, [words, character]))
    .value;
}
