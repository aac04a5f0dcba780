import { changeFollowing } from "../people/following.ts";
import type { CloudFunction } from "../functionContext.ts";

export const followAndUnfollow: CloudFunction<"followAndUnfollow"> = (
  { followUserIds, unFollowUserIds },
  context,
) => changeFollowing(context, { follow: followUserIds, unfollow: unFollowUserIds });
