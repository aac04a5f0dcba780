import { useCallback, useMemo } from "react";
import type { CharacterStrokes } from "../../../content/strokes.ts";
import { readAs, type WordDetails } from "../../../content/words.ts";
import { useLearner } from "../../../data/learner.ts";
import { type Answer, useAnswer } from "../../../data/useAnswer.ts";
import { illustrated } from "../../../data/words/wordPictures.ts";
import { wordRepository } from "../../../data/words/wordRepository.ts";

/**
 * A word as the phone knows it, at once, then with what the server adds, and with its picture. null: there is no such
 * word. Another `version` asks again.
 */
export function useWord(word: string, version?: unknown): Answer<WordDetails | null> {
  const words = useLearner().use(wordRepository);
  const onPhone = useAnswer(useCallback(async () => (await words.details(word)) ?? null, [words, word]));
  const complete = useAnswer(
    // oxlint-disable-next-line react/exhaustive-deps -- another version asks again
    useCallback(async () => (await words.complete(word)) ?? null, [words, word, version]),
  );
  // A word that the phone's dictionary lacks may be new on the server.
  const waits = complete.knowledge === "loading" && !onPhone.value;
  const { value, knowledge } = waits || complete.knowledge === "known" ? complete : onPhone;
  // oxlint-disable-next-line react/exhaustive-deps -- another version asks again
  const picture = useAnswer(useCallback(() => words.pictures.of(word), [words, word, version])).value;
  return {
    value: useMemo(() => value && illustrated(value, picture), [value, picture]),
    knowledge,
    askAgain() {
      onPhone.askAgain();
      complete.askAgain();
    },
  };
}

/** A word as it is read where it stands. */
export function useWordAs(word: string, pinyin = ""): Answer<WordDetails | null> {
  const found = useWord(word);
  return { ...found, value: found.value && readAs(found.value, pinyin) };
}

/** How a character is written. null: nobody has drawn it. */
export function useStrokes(character: string): Answer<CharacterStrokes | null> {
  const words = useLearner().use(wordRepository);
  return useAnswer(useCallback(async () => (await words.strokes(character)) ?? null, [words, character]));
}
