import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Bone, Button } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { shownName } from "../../rules/people/profiles.ts";
import { PersonAvatar, profiles } from "../accounts/index.ts";
import styles from "./people.module.css";

interface PersonRowProps {
  uid: string;
  /** At the end, such as a `ChoiceButton`. */
  children?: ReactNode;
}

/** Somebody in a list. Loads the profile by itself; a tap opens the person. */
export const PersonRow = observer(function PersonRow({ uid, children }: PersonRowProps) {
  const people = useLearner().use(profiles);
  const profile = people.of(uid);
  return (
    <div className={`card ${styles.row}`}>
      {typeof profile === "object" ? (
        <button type="button" className={styles.person} onClick={() => journeys().openProfilePage(uid)}>
          <PersonAvatar profile={profile} />
          <span>{shownName(profile)}</span>
        </button>
      ) : (
        <div className={styles.person}>
          <PersonAvatar profile={undefined} nobody={profile !== undefined} />
          {profile === undefined && <Bone width={100} height={20} />}
          {profile === "missing" && <span className="dim">Deleted user</span>}
          {profile === "unreachable" && (
            <Button kind="plain" onClick={() => people.retry(uid)}>
              Try again
            </Button>
          )}
        </div>
      )}
      {children}
    </div>
  );
});
