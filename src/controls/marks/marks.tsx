import "./marks.css";
import type { ReactNode } from "react";
import { levelName } from "../../content/levels.ts";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { levelAttribute, useLevel, type Level } from "../look/LevelTheme.tsx";

interface ChipProps {
  children: ReactNode;
  /** on: chosen · new: unread · gold: words due */
  kind?: "rest" | "on" | "new" | "gold";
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

/** A number on the corner of a round button or tab; nothing at 0. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <b className="count" aria-hidden="true">
      {count > 99 ? "99+" : count}
    </b>
  );
}

/** "3 / 5" while something is under way, else "5". */
export const CounterChip = ({
  count,
  total,
  highlighted,
}: {
  count: number;
  total: number;
  highlighted?: boolean;
}) => (
  <Chip kind={highlighted ? "on" : "rest"}>
    {count > 0 && count !== total ? `${count} / ${total}` : total}
  </Chip>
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

/** How well a word is known, 0 to 4. */
export function WordStage({ stage }: { stage: number }) {
  return (
    <span className="stage" data-stage={stage} role="img" aria-label={`Word level ${stage}`}>
      {stage}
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
