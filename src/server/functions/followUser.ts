import { changeFollowing } from "../people/changeFollowing.ts";
import type { CloudFunction } from "../functionContext.ts";

export const followUser: CloudFunction<"followUser"> = ({ profileUserId }, context) =>
  changeFollowing(context, { follow: [profileUserId] });
