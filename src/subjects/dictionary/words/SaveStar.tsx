import { observer } from "mobx-react-lite";
import { SaveToggleButton } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";

interface SaveStarProps {
  here: WordHere;
  flat?: boolean;
  className?: string;
  /** Before the star changes. */
  onTap?: () => void;
}

/** Keeps a word on the learner's own list. Each tap counts at once; what was tapped last stays. */
export const SaveStar = observer(function SaveStar({ here, flat = true, className, onTap }: SaveStarProps) {
  const { wordProgress } = useLearner();
  const { word } = here;
  return (
    <SaveToggleButton
      word={here}
      on={wordProgress.records.get(word)?.saved ?? false}
      onToggle={(on) => {
        onTap?.();
        wordProgress.setSaved(word, on);
      }}
      flat={flat}
      className={className}
    />
  );
});
