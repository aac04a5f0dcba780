/*
 * Shows either the awards a person has progress in or those followed by the ones not started.
 */
import { useMemo, useState } from "react";
import { mergeProgress } from "../../content/awards.ts";
import type { UserProfile } from "../../content/profiles.ts";
import { NameBar } from "../../controls/index.ts";
import { AwardsGrid } from "./AwardsGrid.tsx";
import styles from "./awards.module.css";

/**
 * The keys are the values of `shown`, the texts are what the bar displays.
 */
const SHOWN = { own: "Awards", all: "All Awards" };

/** The awards of a person, or all there are. */
export function AwardsPanel({ profile }: { profile: UserProfile }) {
  const [shown, setShown] = useState<keyof typeof SHOWN>("own");
  const { awardsProgress, userId } = profile;
  // Split again only when `awardsProgress` is another object; changing the tab reuses both lists.
  const { withProgress, notStarted } = useMemo(() => mergeProgress(awardsProgress), [awardsProgress]);
  return (
    <>
      <div className={styles.choice}>
        <NameBar items={SHOWN} current={shown} onChoose={setShown} label="Which awards" flat />
      </div>
      <AwardsGrid awards={shown === "own" ? withProgress : [...withProgress, ...notStarted]} uid={userId} />
    </>
  );
}
