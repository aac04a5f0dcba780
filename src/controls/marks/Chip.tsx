import "./marks.css";
import type { ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";

interface ChipProps {
  children: ReactNode;
  /** on: chosen · new: unread · gold: words due · right, late, wrong: what became of a lesson */
  kind?: "rest" | "on" | "new" | "gold" | "right" | "late" | "wrong";
  icon?: IconName;
  /** Holds a meaning or an answer: a long one takes two lines. */
  wraps?: boolean;
  /** Makes it a button that can be switched on and off. */
  onClick?: () => void;
}

export function Chip({ children, kind = "rest", icon, wraps, onClick }: ChipProps) {
  const content = (
    <>
      {icon && <Icon name={icon} size="small" />}
      {children}
    </>
  );
  if (!onClick) return <span className={`chip ${kind}${wraps ? " wraps" : ""}`}>{content}</span>;
  return (
    <button type="button" className={`chip ${kind}`} aria-pressed={kind === "on"} onClick={onClick}>
      {content}
    </button>
  );
}

/** "3 / 5" when these are not all, otherwise "5". */
export const CounterChip = ({ count, total }: { count: number; total: number }) => (
  <Chip>{count !== total ? `${count} / ${total}` : total}</Chip>
);
