import type { CloudFunction } from "../functionContext.ts";
import { changeFollowing } from "../people/changeFollowing.ts";

export const unfollowUser: CloudFunction<"unfollowUser"> = ({ profileUserId }, context) =>
  changeFollowing(context, { unfollow: [profileUserId] });
