import { changeFollowing } from "../people/following.ts";
import { idsIn } from "../people/ids.ts";
import type { CloudFunction } from "../functionContext.ts";

export const unfollowUser: CloudFunction<"unfollowUser"> = (argument, context) =>
  changeFollowing(context, { unfollow: idsIn(argument, "profileUserId") });
