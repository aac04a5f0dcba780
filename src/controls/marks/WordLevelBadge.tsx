import { TOP_SHOWN_LEVEL } from "../../rules/words/wordSchedule.ts";
import "./marks.css";

interface WordLevelBadgeProps {
  /** As it is stored: 0 is the first level and shows "1"; -1 was only met while reading; -2 is not reached. */
  wordLevel: number;
  size?: "small" | "big";
  showNumber?: boolean;
  /** A level that a word may reach next: an empty ring. */
  isNext?: boolean;
}

/** How well a word is known. */
export function WordLevelBadge({
  wordLevel,
  size = "big",
  showNumber = true,
  isNext = false,
}: WordLevelBadgeProps) {
  const state = wordLevel === -1 ? "new" : wordLevel < 0 || isNext ? "ahead" : "";
  const stage = Math.min(wordLevel, TOP_SHOWN_LEVEL);
  return (
    <span
      className={["stage", size === "small" && size, state].filter(Boolean).join(" ")}
      data-stage={stage}
      role="img"
      aria-label={wordLevel < 0 ? "Not studied" : `${isNext ? "Next: word" : "Word"} level ${stage + 1}`}
    >
      {wordLevel >= 0 && showNumber && stage + 1}
    </span>
  );
}
