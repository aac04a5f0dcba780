import { avatarAddress, fileAddress } from "../../../cloud/uploads.ts";
import type { ProfilePicture } from "../../../rules/people/profiles.ts";

/** Where the picture of a person can be loaded from; undefined without one. */
export function pictureAddress(picture: ProfilePicture): string | undefined {
  switch (picture.type) {
    case "none":
      return undefined;
    case "drawn":
      return avatarAddress(picture.source);
    case "storage":
      return fileAddress(picture.source);
    case "http":
      return picture.source.startsWith("https://") ? picture.source : undefined;
  }
}
