import "./marks.css";
import type { ReactNode } from "react";
import { levelName } from "../../content/levels.ts";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { levelAttribute, useLevel, type Level } from "../look/LevelTheme.tsx";

interface ChipProps {
  children: ReactNode;
  /** on: chosen · new: unread · gold: words due · right, late, wrong: what became of a lesson */
  kind?: "rest" | "on" | "new" | "gold" | "right" | "late" | "wrong";
  icon?: IconName;
  /** Makes it a button that can be switched on and off. */
  onClick?: () => void;
}

export function Chip({ children, kind = "rest", icon, onClick }: ChipProps) {
  const content = (
    <>
      {icon && <Icon name={icon} size="small" />}
      {children}
    </>
  );
  if (!onClick) return <span className={`chip ${kind}`}>{content}</span>;
  return (
    <button type="button" className={`chip ${kind}`} aria-pressed={kind === "on"} onClick={onClick}>
      {content}
    </button>
  );
}

interface TallyProps {
  /** One for each; undefined: not yet. */
  marks: readonly ("right" | "late" | "wrong" | undefined)[];
  /** Read aloud: "6 of 8". */
  label: string;
}

/** A stroke for each student of a lesson, or for each lesson of a student. */
export const Tally = ({ marks, label }: TallyProps) => (
  <div className="tally" role="img" aria-label={label}>
    {marks.map((mark, place) => (
      <i key={place} className={mark} />
    ))}
  </div>
);

/** A number on the corner of a round button or tab; nothing at 0. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <b className="count" aria-hidden="true">
      {count > 99 ? "99+" : count}
    </b>
  );
}

/** "3 / 5" while something is under way, otherwise "5". */
export const CounterChip = ({ count, total }: { count: number; total: number }) => (
  <Chip>{count > 0 && count !== total ? `${count} / ${total}` : total}</Chip>
);

/** The pennant "HSK 3", in the colour of that level. */
export function LevelFlag({ level, big = false }: { level?: Level; big?: boolean }) {
  const here = useLevel();
  const shown = level ?? here;
  return (
    <span className={big ? "flag big" : "flag"} data-level={levelAttribute(shown)}>
      {levelName(shown)}
    </span>
  );
}

interface WordLevelBadgeProps {
  /** As it is stored: 0 is the first level and shows "1"; -1 was only met while reading; -2 is not reached. */
  wordLevel: number;
  size?: "small" | "big";
  showNumber?: boolean;
  /** A level that a word may reach next stays pale. */
  isNext?: boolean;
  /** Instead of the number, where the colours tell something else: "3+" times used. */
  text?: string;
}

/** The highest level with a colour of its own; above it a word only rests longer. */
const TOP_LEVEL = 4;

/** How well a word is known. */
export function WordLevelBadge({
  wordLevel,
  size = "big",
  showNumber = true,
  isNext = false,
  text,
}: WordLevelBadgeProps) {
  const state = wordLevel === -1 ? "new" : wordLevel < 0 || isNext ? "ahead" : "";
  const shown = Math.min(wordLevel, TOP_LEVEL);
  return (
    <span
      className={["stage", size === "small" && size, state].filter(Boolean).join(" ")}
      data-stage={isNext ? undefined : shown}
      role="img"
      aria-label={
        text ?? (wordLevel < 0 ? "Not studied yet" : `${isNext ? "Next: word" : "Word"} level ${shown + 1}`)
      }
    >
      {text ?? (wordLevel >= 0 && showNumber && shown + 1)}
    </span>
  );
}

/** The round check mark or cross beside a judged answer. */
export function AnswerMark({ right }: { right: boolean }) {
  return (
    <span className={right ? "mark" : "mark wrong"}>
      <Icon name={right ? "check" : "x"} bold label={right ? "Right" : "Wrong"} />
    </span>
  );
}

interface PageMarkersProps {
  count: number;
  /** The place of the page in view, from 0. */
  current: number;
  /** What the pages are: "Question". */
  label: string;
  /** Makes each marker a way to its page. */
  onTurn?: (page: number) => void;
}

/** Where one is among a few pages that follow each other. */
export function PageMarkers({ count, current, label, onTurn }: PageMarkersProps) {
  const places = Array.from({ length: count }, (_, place) => place);
  if (!onTurn) {
    return (
      <span className="page-markers" role="img" aria-label={`${label} ${current + 1} of ${count}`}>
        {places.map((place) => (
          <i key={place} data-here={place === current} />
        ))}
      </span>
    );
  }
  return (
    <nav className="page-markers" aria-label={label}>
      {places.map((place) => (
        <button
          type="button"
          key={place}
          aria-label={`${label} ${place + 1} of ${count}`}
          aria-current={place === current ? "step" : undefined}
          onClick={() => onTurn(place)}
        >
          <i data-here={place === current} />
        </button>
      ))}
    </nav>
  );
}
