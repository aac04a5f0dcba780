import { journeys } from "../../../journeys/journeys.ts";
import { reachedLevel, type PersonalAward } from "../../../rules/study/awards.ts";
import { AwardBadge } from "./AwardBadge.tsx";
import styles from "./awards.module.css";

interface AwardTileProps {
  award: PersonalAward;
  /** Whose award it is. */
  uid: string;
}

/** One award of a person. A tap tells what its levels ask for. */
export function AwardTile({ award, uid }: AwardTileProps) {
  const level = reachedLevel(award);
  const { id, nameTranslation, levelsConditions } = award;
  return (
    <button
      type="button"
      className={styles.tile}
      onClick={() => journeys().openPage("award", { award: id, uid })}
    >
      <AwardBadge award={award} level={Math.max(0, level)} achieved={level >= 0} />
      <span className={styles.name}>{nameOnLines(nameTranslation)}</span>
      {award.collection !== "landmark" && (
        <small>
          {level + 1} of {levelsConditions.length}
        </small>
      )}
    </button>
  );
}

/** Names of two words stand on two lines, but not "HSK 1". */
export const nameOnLines = (name: string) => name.replace(/^(\S+) ([^\s\d]\S*)$/, "$1\n$2");
