import { useMemo } from "react";
import { Card } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { UserProfile } from "../../../rules/people/profiles.ts";
import { mergeProgress } from "../../../rules/study/awards.ts";
import { highestFirst } from "./AwardsGrid.tsx";
import { AwardTile } from "./AwardTile.tsx";
import styles from "./awards.module.css";

/** As many as fit on the widest page; narrower ones show fewer. */
const MOST_SHOWN = 5;

/** The highest awards of a person in one row, and the way to all of them. Nothing for people without any. */
export function AwardsStrip({ profile }: { profile: UserProfile }) {
  const { awardsProgress, userId } = profile;
  const awards = useMemo(() => mergeProgress(awardsProgress).withProgress, [awardsProgress]);
  if (awards.length === 0) return null;
  return (
    <section>
      <h2 className={styles.title}>
        Awards
        <button type="button" onClick={() => journeys().openPage("awards", { uid: userId })}>
          View All
        </button>
      </h2>
      <Card className={`${styles.grid} ${styles.strip}`}>
        {awards
          .toSorted(highestFirst)
          .slice(0, MOST_SHOWN)
          .map((award) => (
            <AwardTile key={award.id} award={award} uid={userId} />
          ))}
      </Card>
    </section>
  );
}
