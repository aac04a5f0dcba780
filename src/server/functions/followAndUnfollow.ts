import { changeFollowing } from "../people/following.ts";
import { idsIn } from "../people/ids.ts";
import type { CloudFunction } from "../functionContext.ts";

export const followAndUnfollow: CloudFunction<"followAndUnfollow"> = (argument, context) =>
  changeFollowing(context, {
    follow: idsIn(argument, "followUserIds"),
    unfollow: idsIn(argument, "unFollowUserIds"),
  });
