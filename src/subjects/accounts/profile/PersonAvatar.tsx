import { observer } from "mobx-react-lite";
import { Avatar } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import {
  shownName,
  profilePicture,
  quarterTurnsOf,
  type UserProfile,
} from "../../../rules/people/profiles.ts";
import { pictureAddress } from "./pictureAddress.ts";
import { profiles } from "./profileStore.ts";
import styles from "./PersonAvatar.module.css";

interface PersonAvatarProps {
  profile: UserProfile | undefined;
  size?: number;
  /** Nobody is there to be loaded. */
  nobody?: boolean;
}

/** The picture of a person whose profile is at hand, otherwise their initials. */
export function PersonAvatar({ profile, size, nobody }: PersonAvatarProps) {
  return (
    <Avatar
      name={profile?.name}
      picture={profile && pictureAddress(profilePicture(profile))}
      level={profile?.hsk}
      quarterTurns={profile && quarterTurnsOf(profile)}
      size={size}
      nobody={nobody}
    />
  );
}

/** The small picture of somebody in a list: loads itself, and a tap opens the person. */
export const AvatarOf = observer(function AvatarOf({ uid, size = 30 }: { uid: string; size?: number }) {
  const profile = useLearner().use(profiles).of(uid);
  if (typeof profile !== "object") return <PersonAvatar profile={undefined} nobody={!!profile} size={size} />;
  return (
    <button
      type="button"
      className={styles.face}
      aria-label={shownName(profile)}
      onClick={() => journeys().openProfilePage(uid)}
    >
      <PersonAvatar profile={profile} size={size} />
    </button>
  );
});
