import { useCallback, useMemo } from "react";
import { useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { type RequestState, useAnswer } from "../../../learner/useAnswer.ts";
import { illustrated } from "../../../learner/words/wordPictures.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { detailsHere } from "../../../rules/words/detailsHere.ts";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import type { WordComponent, WordDetails } from "../../../rules/words/words.ts";

/**
 * A word as the phone knows it, at once, then with what the server adds, and with its picture. null: there is no such
 * word. Another `version` asks again.
 */
export function useWord(word: string, version?: unknown): RequestState<WordDetails | null> {
  const words = useLearner().use(wordRepository);
  const onPhone = useAnswer(useCallback(async () => (await words.details(word)) ?? null, [words, word]));
  const complete = useAnswer(
    // oxlint-disable-next-line react/exhaustive-deps -- another version asks again
    useCallback(async () => (await words.complete(word)) ?? null, [words, word, version]),
  );
  // A word that the phone's dictionary lacks may be new on the server.
  const waits = complete.knowledge === "loading" && !onPhone.value;
  const { value, knowledge } = waits || complete.knowledge === "known" ? complete : onPhone;
  // Administrators may have chosen another picture: that comes a moment after the first drawing.
  const chosen = words.pictures.chosen[word];
  const { value: picture = words.pictures.placeFor(word) } = useAnswer(
    // oxlint-disable-next-line react/exhaustive-deps -- another version asks again
    useCallback(() => words.pictures.of(word), [words, word, version, chosen]),
  );
  return {
    value: useMemo(() => value && illustrated(value, picture), [value, picture]),
    knowledge,
    askAgain() {
      onPhone.askAgain();
      complete.askAgain();
    },
  };
}

/** A word as it is read and written where somebody meets it. Who looked up 髮 gets 发 as it is read there. */
export function useWordHere(here: WordHere): RequestState<WordDetails | null> {
  const found = useWord(here.word);
  const { traditionalOf } = useChineseWriting();
  const { word, pinyin } = here;
  // Of the characters alone the table of forms knows most: 只 is mostly "only" to those who also know 隻.
  const form = here.form || (pinyin === "" && traditionalOf?.(word)) || "";
  return {
    ...found,
    value: found.value && detailsHere(found.value, { pinyin, form }, traditionalOf !== undefined),
  };
}

/** How a character is written. null: nobody has drawn it. */
export function useStrokes(character: string): RequestState<CharacterStrokes | null> {
  const words = useLearner().use(wordRepository);
  return useAnswer(useCallback(async () => (await words.strokes(character)) ?? null, [words, character]));
}

const NO_PARTS: readonly WordComponent[] = [];

/** What a character as it is drawn is made of: 體 of 骨 and 豊. Nothing where a part has no meaning to tell. */
export function usePartsOf(strokes: CharacterStrokes | null | undefined): readonly WordComponent[] {
  const words = useLearner().use(wordRepository);
  const shape = strokes?.decomposition ?? "";
  const parts = useAnswer(useCallback(async () => words.partsOf(shape), [words, shape]));
  return parts.value ?? NO_PARTS;
}

/** The parts of a word for those who see it in another form: 媽 has 馬 in it. Undefined where the dictionary's are right. */
export function usePartsAsWritten(word: string, writtenWord: string): readonly WordComponent[] | undefined {
  const words = useLearner().use(wordRepository);
  const isOther = writtenWord !== word && Array.from(word).length === 1;
  const strokes = useAnswer(
    useCallback(
      async () => (isOther && (await words.strokes(writtenWord))) || null,
      [words, isOther, writtenWord],
    ),
  ).value;
  const parts = usePartsOf(strokes);
  return isOther ? parts : undefined;
}
