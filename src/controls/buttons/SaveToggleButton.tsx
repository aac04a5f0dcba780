import { journeys } from "../../journeys/journeys.ts";
import type { WordHere } from "../../rules/words/wordHere.ts";
import { useChineseWriting } from "../chinese/chineseWriting.ts";
import { RoundButton } from "./RoundButton.tsx";

interface SaveToggleButtonProps {
  word: WordHere;
  /** The word is in the learner's list. */
  on: boolean;
  onToggle: (on: boolean) => void;
  flat?: boolean;
  className?: string;
}

/** The star that keeps a word. Guests are asked to sign up first. */
export function SaveToggleButton({ word, on, onToggle, flat, className = "" }: SaveToggleButtonProps) {
  const { writtenHere } = useChineseWriting();
  const toggle = async () => {
    if (await journeys().needAccount()) onToggle(!on);
  };
  return (
    <RoundButton
      icon="star"
      label={`Save ${writtenHere(word)}`}
      pressed={on}
      kind={flat ? "flat" : "floating"}
      className={on ? `starred ${className}` : className}
      onClick={() => void toggle()}
    />
  );
}
