import "./progress.css";
import type { Known } from "../../learner/knowledge.ts";
import { useLevel } from "../look/LevelTheme.tsx";
import { levelShares } from "./levelShares.ts";

interface LevelProgressBarProps {
  /** Words studied. */
  studied: Known<number>;
  /** Of these, words at level 2 or higher. */
  known: Known<number>;
  total: Known<number>;
}

/** Two shares of a level's words, one over the other, with the level at the end. */
export function LevelProgressBar({ studied, known, total }: LevelProgressBarProps) {
  const level = useLevel();
  const shares = levelShares(studied ?? 0, known ?? 0, total ?? 0);
  const isKnown = studied !== undefined && total !== undefined;
  return (
    <div
      className="share"
      role="img"
      aria-label={isKnown ? `${studied} of ${total} words studied, ${known} well known` : "Loading"}
    >
      <i />
      {shares.studied > 0 && (
        <i className="s" style={{ "--p": shares.studied / 100 }}>
          {shares.studiedLabel !== "none" && <span className={shares.studiedLabel}>{shares.studied}%</span>}
        </i>
      )}
      {shares.known > 0 && (
        <i className="k" style={{ "--p": shares.known / 100 }}>
          {shares.known > 15 && <span className="inside">{shares.known}%</span>}
        </i>
      )}
      <b>{level > 6 ? "7+" : level}</b>
    </div>
  );
}
