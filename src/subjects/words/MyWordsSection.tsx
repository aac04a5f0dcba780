import { observer } from "mobx-react-lite";
import { Frame, useGuidedTour } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { PractiseWords } from "./PractiseWords.tsx";
import { myWords } from "./wordList.ts";
import { WordListView } from "./WordListView.tsx";

/** The words that the learner has met or saved. */
export const Section = observer(function Section() {
  const list = useLearner().use(myWords);
  // Its last step shows how the words in view are practised.
  const tour = list.matching?.length ? "ownWords" : undefined;
  useGuidedTour(tour, "word-levels hsk-levels saved-words practice-words");
  return (
    <Frame>
      <WordListView list={list} />
    </Frame>
  );
});

export const Action = () => <PractiseWords list={useLearner().use(myWords)} />;
