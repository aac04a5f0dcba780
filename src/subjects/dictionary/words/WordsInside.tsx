import { observer } from "mobx-react-lite";
import { type ReactNode, useCallback } from "react";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository, type WordRepository } from "../../../learner/words/wordRepository.ts";
import { eachCharacter, hereOfEntry, type WordHere, wordKey } from "../../../rules/words/wordHere.ts";
import { wordFromEntry } from "./shownWord.ts";
import { WordRow } from "./WordRow.tsx";

interface WordsInsideProps {
  here: WordHere;
  /** Above the words. */
  title?: ReactNode;
  /** For what consists of no words. */
  none: ReactNode;
}

/** Read as in the whole: the 长 of 馆长 is zhǎng. */
async function wordsInside(words: WordRepository, here: WordHere) {
  const found = await words.wordsIn(here.word);
  if (here.pinyin === "") return found;
  const characters = eachCharacter(here);
  const keys = found.map(({ simplified }) => {
    const start = here.word.indexOf(simplified);
    const own = characters.slice(start, start + simplified.length);
    const pinyin = own.map((one) => one.pinyin).join(" ");
    return wordKey({ word: simplified, pinyin, form: own.map(({ form }) => form).join("") });
  });
  return (await words.entries(keys)).flatMap((entry) => entry ?? []);
}

/** 试试, 两百 and 动车组 stand in no dictionary, but the words in them do. */
export const WordsInside = observer(function WordsInside({ here, title, none }: WordsInsideProps) {
  const learner = useLearner();
  const words = learner.use(wordRepository);
  const { value: parts } = useAnswer(
    // oxlint-disable-next-line react/exhaustive-deps -- the key says all of the word
    useCallback(() => wordsInside(words, here), [words, wordKey(here)]),
  );
  if (parts?.length === 0) return none;
  return (
    parts && (
      <>
        {title}
        {parts.map((part) => (
          <WordRow
            key={part.simplified}
            word={wordFromEntry(part, learner.settings.value)}
            progress={learner.wordProgress.records.get(part.simplified)}
            onClick={() => journeys().openWordEntry(hereOfEntry(part))}
          />
        ))}
      </>
    )
  );
});
