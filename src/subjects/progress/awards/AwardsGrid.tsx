import { Card, Empty } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { groupBy } from "../../../rules/lists.ts";
import type { AwardCollection } from "../../../rules/study/awardCatalogue.ts";
import { reachedLevel, type PersonalAward } from "../../../rules/study/awards.ts";
import { AwardTile } from "./AwardTile.tsx";
import styles from "./awards.module.css";

const TITLES: Record<AwardCollection, string> = {
  category: "Category awards",
  landmark: "Landmark awards",
  personal: "Personal awards",
};

interface AwardsGridProps {
  awards: readonly PersonalAward[];
  uid: string;
}

/**
 * Awards by what they are for, the most beautiful first: the landmarks, once one is reached. They stand along the path,
 * all others with the highest first.
 */
export function AwardsGrid({ awards, uid }: AwardsGridProps) {
  const isOwn = useLearner().uid === uid;
  if (awards.length === 0) return <Empty title={isOwn ? "Your\nawards" : "Awards"} text="No awards yet" />;
  const collections = groupBy(awards.toSorted(landmarksFirst), ({ collection }) => collection);
  return (
    <div className={`cards ${styles.collections}`}>
      {[...collections].map(([collection, group]) => (
        <section key={collection}>
          <h2 className={styles.title}>{TITLES[collection]}</h2>
          <Card className={styles.grid}>
            {group.toSorted(collection === "landmark" ? alongPath : highestFirst).map((award) => (
              <AwardTile key={award.id} award={award} uid={uid} />
            ))}
          </Card>
        </section>
      ))}
    </div>
  );
}

const isReachedLandmark = (award: PersonalAward) =>
  award.collection === "landmark" && reachedLevel(award) >= 0;
const landmarksFirst = (one: PersonalAward, other: PersonalAward) =>
  Number(isReachedLandmark(other)) - Number(isReachedLandmark(one));
const alongPath = (one: PersonalAward, other: PersonalAward) => Number(one.id) - Number(other.id);
export const highestFirst = (one: PersonalAward, other: PersonalAward) =>
  reachedLevel(other) - reachedLevel(one);
