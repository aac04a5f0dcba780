import "./progress.css";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { useLevel } from "../look/LevelTheme.tsx";
import { levelShares } from "./levelShares.ts";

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

/** How far something is, 0 to 1. */
export function Bar({ done, label }: { done: number; label: string }) {
  const percent = Math.round(Math.min(1, Math.max(0, done)) * 100);
  return (
    <div
      className="bar grow"
      role="progressbar"
      aria-label={label}
      aria-valuenow={percent}
      aria-valuemin={0}
      aria-valuemax={100}
    >
      <i style={{ width: `${percent}%` }} />
    </div>
  );
}

interface LevelProgressBarProps {
  /** Words studied. */
  studied: number;
  /** Of these, words at level 2 or higher. */
  known: number;
  total: number;
}

/** Two shares of a level's words, one over the other, with the level at the end. */
export function LevelProgressBar({ studied, known, total }: LevelProgressBarProps) {
  const level = useLevel();
  const shares = levelShares(studied, known, total);
  return (
    <div
      className="share"
      role="img"
      aria-label={`${studied} of ${total} words studied, ${known} well known`}
    >
      <i />
      {shares.studied > 0 && (
        <i className="s" style={{ "--p": shares.studied / 100 }}>
          {shares.studiedLabel !== "none" && <span className={shares.studiedLabel}>{shares.studied}%</span>}
        </i>
      )}
      {shares.known > 0 && (
        <i className="k" style={{ "--p": shares.known / 100 }}>
          {shares.known > 15 && <span>{shares.known}%</span>}
        </i>
      )}
      <b>{level > 6 ? "7+" : level}</b>
    </div>
  );
}
