import { observer } from "mobx-react-lite";
import { useState } from "react";
import { journeys } from "../../../journeys/journeys.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { textWordLists } from "../../../learner/texts/textWordLists.ts";
import { loadText, wordsOfList } from "../../exercises/index.ts";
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
  const completion = learner.textProgress.completionOf(id);
  const [busy, setBusy] = useState(false);
  const onceInView = useOnceInView();
  const start = async () => {
    if (busy) return;
    setBusy(true);
    const words = await wordsOfReview(learner, id, texts);
    setBusy(false);
    if (words.length > 0) onceInView(() => journeys().startTraining({ textId: id, words }));
    else journeys().tell("The words of these texts come as soon as you are online.");
  };
  return (
    <NodeButton
      icon="repeat"
      title="Review"
      titleWords={["复习"]}
      completion={completion}
      isOpen={isOpen}
      busy={busy}
      isHere={completion !== undefined && completion > 0 && completion < 1}
      onClick={() => void start()}
    />
  );
});

/** Two sessions: a review is a rest on the way, not another lesson. */
const WORDS_IN_REVIEW = 12;

/** Those that this review has had already, then those that need it most. */
async function wordsOfReview(learner: Learner, id: string, textIds: readonly string[]) {
  const { textProgress, wordProgress, surroundings } = learner;
  const metIn = async (textId: string) => {
    const practised = textProgress.records.get(textId)?.words ?? [];
    if (practised.length > 0) return practised;
    // Articles stand in no list.
    const readWords = async () => (await loadText(learner, textId).catch(() => undefined))?.words ?? [];
    return learner.use(textWordLists).of(textId) ?? readWords();
  };
  const passed = textProgress.records.get(id)?.words ?? [];
  const all = await Promise.all(textIds.map(metIn));
  const metWords = wordsOfList(all.flat(), (word) => wordProgress.records.get(word), {
    now: surroundings.now(),
  });
  return [...new Set([...passed, ...metWords])].slice(0, WORDS_IN_REVIEW);
}
