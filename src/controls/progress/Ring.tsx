import "./progress.css";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { Bear, type BearPose } from "../pictures/Bear.tsx";

interface RingProps {
  /** Share done, 0 to 1. Only exactly 1 turns it gold. */
  done: number;
  icon?: IconName;
  small?: boolean;
  /** Can't be opened yet. */
  shut?: boolean;
  /** Being prepared. */
  busy?: boolean;
  /** In place of the icon, in a larger ring that draws itself: a text was read to its end. */
  bear?: BearPose;
  /** Read aloud; leave it out where a text beside the ring says the same. */
  label?: string;
}

/** How far a lesson is, around its icon. */
export function Ring({ done, icon, small, shut, busy, bear, label }: RingProps) {
  const share = Math.min(1, Math.max(0, done));
  const state = shut ? "shut" : share === 1 ? "full" : "";
  return (
    <span
      className={["ring", small && "small", bear && "moment", state, busy && !shut && "busy"]
        .filter(Boolean)
        .join(" ")}
      style={{ "--done": `${share * 100}%` }}
      role={label ? "img" : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      {bear && <Bear pose={bear} height="62%" />}
      {icon && <Icon name={icon} filled />}
      {busy && !shut && <i />}
    </span>
  );
}
