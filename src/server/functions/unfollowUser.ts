import { changeFollowing } from "../people/changeFollowing.ts";
import type { CloudFunction } from "../functionContext.ts";

export const unfollowUser: CloudFunction<"unfollowUser"> = ({ profileUserId }, context) =>
  changeFollowing(context, { unfollow: [profileUserId] });
