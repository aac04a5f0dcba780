import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Icon, topicIcon } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { newWordsOf, wordsToReview } from "../../exercises/index.ts";
import { COURSE_ICONS } from "./courses.ts";
import { DueWords } from "./DueWords.tsx";
import { NodeButton } from "./NodeButton.tsx";

interface PathNodeProps {
  entry: TextListEntry;
  isOpen: boolean;
  isHere: boolean;
  onOpen: (entry: TextListEntry) => void;
  below?: ReactNode;
}

/** A text on the learning path. Once it is complete, it tells which of its words are due or were left out. */
export const PathNode = observer(function PathNode({ entry, isOpen, isHere, onOpen, below }: PathNodeProps) {
  const learner = useLearner();
  const completion = learner.textProgress.completionOf(entry.id);
  const isComplete = completion === 1;
  const due = isComplete ? wordsToReview(learner, entry) : [];
  const fresh = isComplete ? newWordsOf(learner, entry) : [];
  return (
    <NodeButton
      icon={COURSE_ICONS[entry.id] ?? topicIcon(entry.category)}
      title={entry.englishTitle}
      titleWords={entry.titleWords}
      traditionalTitle={entry.traditionalTitle}
      completion={completion}
      isOpen={isOpen}
      isHere={isHere}
      onClick={() => onOpen(entry)}
      below={below}
    >
      {due.length > 0 && <DueWords entry={entry} words={due} />}
      {fresh.length > 0 && (
        <button
          type="button"
          className="chip new"
          aria-label={`New words: ${fresh.length}`}
          onClick={() => journeys().startTraining({ textId: entry.id, words: fresh })}
        >
          <Icon name="plus" size="small" />
          {fresh.length}
        </button>
      )}
    </NodeButton>
  );
});
