import { useMemo, useState } from "react";
import { Card, NameBar } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { UserProfile } from "../../../rules/people/profiles.ts";
import { mergeProgress, type PersonalAward } from "../../../rules/study/awards.ts";
import { AwardsGrid } from "./AwardsGrid.tsx";
import { AwardTile } from "./AwardTile.tsx";
import styles from "./awards.module.css";

const CHOICES = { own: "Awards", all: "All Awards" };

/** The awards of a person, or all there are. */
export function AwardsPanel({ profile }: { profile: UserProfile }) {
  const [choice, setChoice] = useState<keyof typeof CHOICES>("own");
  const { awardsProgress, userId } = profile;
  const { uid, settings } = useLearner();
  const { withProgress, notStarted } = useMemo(() => mergeProgress(awardsProgress), [awardsProgress]);
  return (
    <>
      <div className={styles.choice}>
        <NameBar items={CHOICES} current={choice} onChoose={setChoice} label="Which awards" flat />
      </div>
      <AwardsGrid awards={choice === "own" ? withProgress : [...withProgress, ...notStarted]} uid={userId} />
      {choice === "own" && withProgress.length === 0 && userId === uid && (
        <section>
          <h2 className={styles.title}>Your first ones</h2>
          <Card className={styles.grid}>
            {notStarted.filter(isFirst(settings.hskLevel)).map((award) => (
              <AwardTile key={award.id} award={award} uid={uid} />
            ))}
          </Card>
        </section>
      )}
    </>
  );
}

/** What somebody new can reach soon: for lessons, for the first section of the path, and for days in a row. */
const isFirst =
  (hskLevel: number) =>
  ({ levelsConditions: [first] }: PersonalAward) => {
    if (first?.condition === "articles") return first.category === "all";
    if (first?.condition === "steps") return first.hsk === hskLevel && first.section === 1;
    return first?.condition === "streak";
  };
