import { changeFollowing } from "../people/following.ts";
import { idsIn } from "../people/ids.ts";
import type { CloudFunction } from "../functionContext.ts";

export const followUser: CloudFunction<"followUser"> = (argument, context) =>
  changeFollowing(context, { follow: idsIn(argument, "profileUserId") });
