import "./surfaces.css";
import { isValidElement, type ReactNode } from "react";
import { Switch } from "../fields/Switch.tsx";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { Tappable } from "./Tappable.tsx";

interface RowProps {
  title: ReactNode;
  /** One or two lines under the title. */
  note?: ReactNode;
  icon?: IconName;
  /** A short value at the end, cut when it is too long. */
  value?: ReactNode;
  /** A control at the end: a switch, a choice, a button. */
  children?: ReactNode;
  /** Makes the whole row a button, with an arrow at its end. */
  onClick?: () => void;
  /** Switched off or out of reach: shown in grey. */
  off?: boolean;
  /** Belongs to the row above it, whose icon stands for both. */
  joined?: boolean;
}

/** A line of a card. */
export function Row({ title, note, icon, value, children, onClick, off, joined }: RowProps) {
  const classes = ["row", off && "off", joined && "joined"].filter(Boolean).join(" ");
  // A tap anywhere on the line turns its switch.
  const turns = isValidElement(children) && children.type === Switch;
  return (
    <Tappable className={classes} onClick={onClick} otherwise={turns ? "label" : "div"}>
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
      {onClick && <Icon name="caret-right" size="small" />}
    </Tappable>
  );
}
