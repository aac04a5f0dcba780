import { changeFollowing } from "../people/changeFollowing.ts";
import type { CloudFunction } from "../functionContext.ts";

export const followAndUnfollow: CloudFunction<"followAndUnfollow"> = (
  { followUserIds, unFollowUserIds },
  context,
) => changeFollowing(context, { follow: followUserIds, unfollow: unFollowUserIds });
