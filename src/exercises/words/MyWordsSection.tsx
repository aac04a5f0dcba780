import { Page } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { PractiseWords } from "./PractiseWords.tsx";
import { myWords } from "./wordList.ts";
import { WordListView } from "./WordListView.tsx";

/** The words that the learner has met or saved. */
export const Section = () => (
  <Page>
    <WordListView list={useLearner().use(myWords)} />
  </Page>
);

export const Action = () => <PractiseWords list={useLearner().use(myWords)} />;
