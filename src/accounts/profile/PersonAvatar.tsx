import { observer } from "mobx-react-lite";
import { fileAddress } from "../../cloud/files.ts";
import { profilePicture, type UserProfile } from "../../content/profiles.ts";
import { Avatar, drawingAddress } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { profiles } from "./profiles.ts";

/** Where the picture of a profile can be loaded from; undefined without one. */
export function pictureAddress(profile: UserProfile): string | undefined {
  const picture = profilePicture(profile);
  switch (picture.type) {
    case "none":
      return undefined;
    case "svg":
      return drawingAddress(picture.source);
    case "storage":
      return fileAddress(picture.source);
    case "http":
      return picture.source.startsWith("https://") ? picture.source : undefined;
  }
}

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
      picture={profile && pictureAddress(profile)}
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
