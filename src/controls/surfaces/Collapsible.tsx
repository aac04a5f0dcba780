import "./collapsible.css";
import type { ReactNode } from "react";
import { Icon } from "../icons/Icon.tsx";

interface CollapsibleProps {
  title: ReactNode;
  open: boolean;
  /** Without it there is nothing more to show, and the title is plain. */
  onToggle?: () => void;
  /** Stands inside a card: smaller, nearer. */
  inCard?: boolean;
  /** A control at the end of the title's line. */
  action?: ReactNode;
  children: ReactNode;
}

/** A titled part of a page that can show more. What it holds in each state is up to its owner. */
export function Collapsible({ title, open, onToggle, inCard, action, children }: CollapsibleProps) {
  return (
    <section className={inCard ? "collapsible in-card" : "collapsible"}>
      <h2 className="line">
        {onToggle ? (
          <button type="button" className="toggle" aria-expanded={open} onClick={onToggle}>
            {title}
            <i>
              <Icon name={open ? "caret-up" : "caret-down"} size="small" />
            </i>
          </button>
        ) : (
          title
        )}
        {action && <span className="push">{action}</span>}
      </h2>
      {children}
    </section>
  );
}

interface MoreButtonProps {
  open: boolean;
  onClick: () => void;
  /** "readings", where it isn't plain what there is more of. */
  what?: string;
}

export const MoreButton = ({ open, onClick, what = "" }: MoreButtonProps) => (
  <button type="button" className="show-more" aria-expanded={open} onClick={onClick}>
    <i>
      <Icon name={open ? "caret-up" : "caret-down"} size="small" />
    </i>
    {`Show ${open ? "less" : "more"} ${open ? "" : what}`.trim()}
  </button>
);
