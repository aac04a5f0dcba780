import "./marks.css";

interface WordLevelBadgeProps {
  /** As it is stored: 0 is the first level and shows "1"; -1 was only met while reading; -2 is not reached. */
  wordLevel: number;
  size?: "small" | "big";
  showNumber?: boolean;
  /** A level that a word may reach next: an empty ring. */
  isNext?: boolean;
}

/** The highest level with a colour of its own; above it a word only rests longer. */
const TOP_LEVEL = 4;

/** How well a word is known. */
export function WordLevelBadge({
  wordLevel,
  size = "big",
  showNumber = true,
  isNext = false,
}: WordLevelBadgeProps) {
  const state = wordLevel === -1 ? "new" : wordLevel < 0 || isNext ? "ahead" : "";
  const stage = Math.min(wordLevel, TOP_LEVEL);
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
