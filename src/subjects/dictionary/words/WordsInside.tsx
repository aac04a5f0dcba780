import { observer } from "mobx-react-lite";
import { type ReactNode, useCallback } from "react";
import { hereOfEntry, type WordHere } from "../../../rules/words/wordHere.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { wordFromEntry } from "./shownWord.ts";
import { WordRow } from "./WordRow.tsx";

interface WordsInsideProps {
  here: WordHere;
  /** Above the words. */
  title?: ReactNode;
  /** For what consists of no words. */
  none: ReactNode;
}

/** 试试, 两百 and 动车组 stand in no dictionary, but the words in them do. */
export const WordsInside = observer(function WordsInside({ here, title, none }: WordsInsideProps) {
  const learner = useLearner();
  const words = learner.use(wordRepository);
  const { word } = here;
  const { value: parts } = useAnswer(useCallback(() => words.wordsIn(word), [words, word]));
  if (parts?.length === 0) return none;
  return (
    parts && (
      <>
        {title}
        {parts.map((part) => (
          <WordRow
            key={part.simplified}
            word={wordFromEntry(part, learner.settings.value)}
            progress={learner.words.records.get(part.simplified)}
            onClick={() => journeys().openWordEntry(hereOfEntry(part))}
          />
        ))}
      </>
    )
  );
});
