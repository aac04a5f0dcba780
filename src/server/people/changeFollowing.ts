import type { Change, NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Reply } from "../../cloud/functions.ts";
import { nameOf, userProfile } from "../../rules/people/profiles.ts";
import type { FunctionContext } from "../functionContext.ts";
import { idsIn } from "./ids.ts";
import { toldFollowers } from "../collections/notes.ts";

const merge = (path: string, ...changes: Change[]): NewWrite => ({ do: "merge", path, changes });

/**
 * Changes whom the person who asks follows. The profiles of both sides say it, and one commit changes them all, so
 * that they can't differ. What is so already is left alone: the app may ask twice.
 */
export async function changeFollowing(
  { person: { uid, guest }, accounts, documents, notices }: FunctionContext,
  { follow = [], unfollow = [] }: { follow?: readonly string[]; unfollow?: readonly string[] },
): Promise<Reply<"followUser">> {
  if (guest) throw new CloudError("permission-denied");
  const { name, following } = userProfile.in(documents, uid);
  const there = follow.filter((other) => other !== uid && accounts.get(other));
  if (there.length === 0 && unfollow.length === 0)
    return { success: false, error: "Nobody is there to follow" };
  const added = there.filter((other) => !following.includes(other));
  const left = unfollow.filter((other) => following.includes(other));
  if (added.length === 0 && left.length === 0) return { success: true };

  const hearsOfIt = (other: string) =>
    !idsIn(documents.read(toldFollowers.at(other)), "followers").includes(uid);
  const told = added.filter(hearsOfIt);
  const saved = documents.put(
    merge(
      userProfile.at(uid),
      userProfile.change("following", "union", added),
      userProfile.change("following", "remove", left),
    ),
    ...added.map((other) => merge(userProfile.at(other), userProfile.change("followers", "union", [uid]))),
    ...left.map((other) => merge(userProfile.at(other), userProfile.change("followers", "remove", [uid]))),
    ...told.map((other) => merge(toldFollowers.at(other), [["followers"], "union", [uid]])),
  );
  const body = `${nameOf({ name })} follows you now`;
  const notice = { title: "New follower", body, address: `/person/${uid}` };
  // In one go with the rest: both are saved, or neither.
  for (const other of told) notices.notifyOf(uid, other, notice);
  await saved;
  return { success: true };
}
