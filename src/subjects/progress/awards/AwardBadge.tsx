import { LevelFlag, Picture } from "../../../controls/index.ts";
import { levelValue, type PersonalAward } from "../../../rules/study/awards.ts";
import styles from "./awards.module.css";

interface AwardBadgeProps {
  award: PersonalAward;
  /** The level whose number it carries, from 0. */
  level: number;
  achieved: boolean;
  size?: number;
  /** Without the plate, where its number stands already. */
  bare?: boolean;
}

/** An award as a medal: golden once it is achieved, with its number or the level of its landmark on a plate. */
export function AwardBadge({ award, level, achieved, size = 84, bare = false }: AwardBadgeProps) {
  const value = levelValue(award, level);
  const [condition] = award.levelsConditions;
  return (
    <span className={styles.badge} data-locked={!achieved} style={{ "--size": `${size}px` }}>
      <Picture picture={award.picture} size={size} locked={!achieved} />
      {!bare && value > 0 && <b>{value}</b>}
      {!bare && condition?.condition === "steps" && (
        <span className={styles.landmark}>
          <LevelFlag level={condition.hsk} />
        </span>
      )}
    </span>
  );
}
