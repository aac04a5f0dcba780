import type { CloudFunction } from "../functionContext.ts";
import { changeFollowing } from "../people/changeFollowing.ts";

export const followAndUnfollow: CloudFunction<"followAndUnfollow"> = (
  { followUserIds, unFollowUserIds },
  context,
) => changeFollowing(context, { follow: followUserIds, unfollow: unFollowUserIds });
