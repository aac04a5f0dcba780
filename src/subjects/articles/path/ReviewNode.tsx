import { observer } from "mobx-react-lite";
import { useLearner, type Learner } from "../../../data/learner.ts";
import { textWordLists } from "../../../data/texts/textWordLists.ts";
import { wordsOfList } from "../../exercises/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { NodeButton } from "./NodeButton.tsx";

interface ReviewNodeProps {
  id: string;
  /** Ids of the texts whose words come back. */
  texts: readonly string[];
  isOpen: boolean;
}

/** A training with words of the last few texts. */
export const ReviewNode = observer(function ReviewNode({ id, texts, isOpen }: ReviewNodeProps) {
  const learner = useLearner();
  const completion = learner.texts.records.get(id)?.completion ?? 0;
  const start = () => journeys().startTraining({ textId: id, words: wordsToReview(learner, id, texts) });
  return (
    <NodeButton
      icon="repeat"
      title="Review"
      titleWords={["复习"]}
      completion={completion}
      isOpen={isOpen}
      isHere={completion > 0 && completion < 1}
      onClick={start}
    />
  );
});

/** Two sessions: a review is a rest on the way, not another lesson. */
const WORDS_IN_REVIEW = 12;

/** Those that this review has had already, then those that need it most. */
function wordsToReview(learner: Learner, id: string, textIds: readonly string[]) {
  const { texts, words } = learner;
  const metIn = (textId: string) => {
    const practised = texts.records.get(textId)?.words ?? [];
    return practised.length > 0 ? practised : (learner.use(textWordLists).of(textId) ?? []);
  };
  const passed = texts.records.get(id)?.words ?? [];
  const met = wordsOfList(textIds.flatMap(metIn), (word) => words.records.get(word));
  return [...new Set([...passed, ...met])].slice(0, WORDS_IN_REVIEW);
}
