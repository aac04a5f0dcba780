import { observer } from "mobx-react-lite";
import { RoundButton } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";

interface SaveStarProps {
  word: string;
  /** HSK level of the word, 0 for none. */
  hskLevel: number;
  kind?: "flat" | "floating";
  className?: string;
}

/** Keeps a word on the learner's own list. Each tap counts at once; what was tapped last stays. */
export const SaveStar = observer(function SaveStar({
  word,
  hskLevel,
  kind = "flat",
  className,
}: SaveStarProps) {
  const { words } = useLearner();
  const saved = words.records.get(word)?.saved ?? false;
  return (
    <RoundButton
      icon="star"
      kind={kind}
      className={className}
      pressed={saved}
      label={saved ? `Take ${word} off your words` : `Save ${word} to your words`}
      onClick={() => words.setSaved(word, hskLevel, !saved)}
    />
  );
});
