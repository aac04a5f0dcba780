import "./surfaces.css";
import type { ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";

interface CardProps {
  children: ReactNode;
  /** The whole card is the link or the button. */
  href?: string;
  onClick?: () => void;
  /** Holds `Row`s: less room above and below. */
  rows?: boolean;
  className?: string;
}

export function Card({ children, href, onClick, rows, className = "" }: CardProps) {
  const classes = ["card", rows && "rows", className].filter(Boolean).join(" ");
  if (href !== undefined) {
    return (
      <a className={classes} href={href} onClick={onClick}>
        {children}
      </a>
    );
  }
  if (onClick) {
    return (
      <button type="button" className={classes} onClick={onClick}>
        {children}
      </button>
    );
  }
  return <section className={classes}>{children}</section>;
}

interface RowProps {
  title: ReactNode;
  /** One or two lines under the title. */
  note?: ReactNode;
  icon?: IconName;
  /** A short value at the end, cut when it is too long. */
  value?: ReactNode;
  /** A control at the end: a switch, a choice, a button. */
  children?: ReactNode;
  /** Makes the whole row a link or button, with an arrow at its end. */
  href?: string;
  onClick?: () => void;
  /** Switched off or out of reach: shown in grey. */
  off?: boolean;
}

/** A line of a card. A row with a switch in it is a label: pass the switch as its child. */
export function Row({ title, note, icon, value, children, href, onClick, off }: RowProps) {
  const classes = off ? "row off" : "row";
  const leads = href !== undefined || onClick !== undefined;
  const content = (
    <>
      {icon && (
        <span className="pic">
          <Icon name={icon} />
        </span>
      )}
      <span className="texts">
        <span className="strong">{title}</span>
        {note && <span className="small dim">{note}</span>}
      </span>
      {value !== undefined && <span className="value">{value}</span>}
      {children}
      {leads && <Icon name="caret-right" size="small" />}
    </>
  );
  if (href !== undefined) {
    return (
      <a className={classes} href={href} onClick={onClick}>
        {content}
      </a>
    );
  }
  if (onClick) {
    return (
      <button type="button" className={classes} onClick={onClick}>
        {content}
      </button>
    );
  }
  return <div className={classes}>{content}</div>;
}

/** A line of a conversation; `mine` stands at the right, in the level's pale colour. */
export function Bubble({ mine = false, children }: { mine?: boolean; children: ReactNode }) {
  return <div className={mine ? "bubble me" : "bubble"}>{children}</div>;
}
