import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Icon, Ring, Sheet, topicIcon } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { counted } from "../../../rules/wording.ts";
import { NodeTitle } from "./NodeButton.tsx";
import styles from "./NodeButton.module.css";

interface DueWordsProps {
  entry: TextListEntry;
  words: readonly string[];
}

/** So many words of the text are due. The first time, a tap explains what a review is. */
export const DueWords = observer(function DueWords({ entry, words }: DueWordsProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { preferences } = useLearner();
  const [isExplained, ...others] = preferences.value.introLearningPathShown;
  const review = () => journeys().startTraining({ textId: entry.id, words });
  const start = () => {
    setIsOpen(false);
    preferences.change({ introLearningPathShown: [true, ...others] });
    review();
  };
  return (
    <>
      <button
        type="button"
        className="chip gold"
        aria-label={`Words to review: ${words.length}`}
        onClick={isExplained ? review : () => setIsOpen(true)}
      >
        <Icon name="repeat" size="small" />
        {words.length}
      </button>
      <Sheet
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="Review words"
        titleHidden
        foot={
          <Button wide onClick={start}>
            Review words
          </Button>
        }
      >
        <div className={styles.due}>
          <Ring icon={topicIcon(entry.category)} done={1} />
          <NodeTitle {...entry} title={entry.englishTitle} />
          <h2>{`You have ${counted(words.length, "article word").replace(" ", "\n")} to review`}</h2>
          <p>
            Boost your learning with our smart review system that selects words ready for review. Ready to
            dive in? Tap below for your tailored review or explore them in the article by clicking the icon.
          </p>
        </div>
      </Sheet>
    </>
  );
});
