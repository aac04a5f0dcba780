import { observer } from "mobx-react-lite";
import { profilePicture, type UserProfile } from "../../content/profiles.ts";
import { Avatar } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { pictureAddress } from "./pictureAddress.ts";
import { profiles } from "./profiles.ts";

interface PersonAvatarProps {
  profile: UserProfile | undefined;
  size?: number;
  /** Nobody is there to be loaded. */
  nobody?: boolean;
}

/** The picture of a person whose profile is at hand, else their initials. */
export function PersonAvatar({ profile, size, nobody }: PersonAvatarProps) {
  return (
    <Avatar
      name={profile?.name}
      picture={profile && pictureAddress(profilePicture(profile))}
      level={profile?.hsk}
      quarterTurns={profile?.imageRotation}
      size={size}
      nobody={nobody}
    />
  );
}

/** The small picture of somebody in a list: loads itself. */
export const AvatarOf = observer(function AvatarOf({ uid, size = 30 }: { uid: string; size?: number }) {
  const profile = useLearner().use(profiles).of(uid);
  return (
    <PersonAvatar
      profile={typeof profile === "string" ? undefined : profile}
      nobody={typeof profile === "string"}
      size={size}
    />
  );
});
