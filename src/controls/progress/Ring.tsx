import "./progress.css";
import { Icon, type IconName } from "../icons/Icon.tsx";

interface RingProps {
  /** Share done, 0 to 1. Only exactly 1 turns it gold. */
  done: number;
  icon: IconName;
  small?: boolean;
  /** Can't be opened yet. */
  shut?: boolean;
  /** Being prepared. */
  busy?: boolean;
  /** Read aloud; leave it out where a text beside the ring says the same. */
  label?: string;
}

/** How far a lesson is, around its icon. */
export function Ring({ done, icon, small, shut, busy, label }: RingProps) {
  const share = Math.min(1, Math.max(0, done));
  const state = shut ? "shut" : share === 1 ? "full" : "";
  return (
    <span
      className={["ring", small && "small", state, busy && !shut && "busy"].filter(Boolean).join(" ")}
      style={{ "--done": `${share * 100}%` }}
      role={label ? "img" : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      <Icon name={icon} filled />
      {busy && !shut && <i />}
    </span>
  );
}
