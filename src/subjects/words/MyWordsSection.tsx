import { Page, useGuidedTour } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { PractiseWords } from "./PractiseWords.tsx";
import { myWords } from "./wordList.ts";
import { WordListView } from "./WordListView.tsx";

/** The words that the learner has met or saved. */
export function Section() {
  useGuidedTour("ownWords", "word-levels hsk-levels saved-words practice-words");
  return (
    <Page>
      <WordListView list={useLearner().use(myWords)} />
    </Page>
  );
}

export const Action = () => <PractiseWords list={useLearner().use(myWords)} />;
