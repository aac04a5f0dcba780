import type { CloudFunction } from "../functionContext.ts";
import { changeFollowing } from "../people/changeFollowing.ts";

export const followUser: CloudFunction<"followUser"> = ({ profileUserId }, context) =>
  changeFollowing(context, { follow: [profileUserId] });
