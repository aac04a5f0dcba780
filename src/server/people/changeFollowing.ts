import type { Change, NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Reply } from "../../cloud/functions.ts";
import { MOST_FOLLOWED, nameOf, userProfile } from "../../rules/people/profiles.ts";
import type { Documents } from "../documents/index.ts";
import type { FunctionContext } from "../functionContext.ts";
import { whoPays } from "../limits/index.ts";
import { idsIn } from "./ids.ts";
import { toldFollowers } from "../collections/notes.ts";

const merge = (path: string, ...changes: Change[]): NewWrite => ({ do: "merge", path, changes });

/** Who has to make room in a full list of followers: the first one whom this person doesn't follow back. */
function leaving(documents: Documents, path: string): readonly string[] {
  const { followers, following } = userProfile.fromCloud(
    documents.readFields(path, [userProfile.nameOf("followers"), userProfile.nameOf("following")]),
  );
  if (followers.length < MOST_FOLLOWED) return [];
  const friends = new Set(following);
  return [followers.find((one) => !friends.has(one)) ?? followers[0]!];
}

/**
 * Changes whom the person who asks follows. The profiles of both sides say it, and one commit changes them all, so
 * that they can't differ. What is so already is left alone: the app may ask twice.
 */
export async function changeFollowing(
  { person: { uid, guest }, accounts, documents, ledger, notices }: FunctionContext,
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
  if (following.length + added.length - left.length > MOST_FOLLOWED)
    return { success: false, error: "You follow too many people" };
  // Everybody who looks at their profiles loads these anew.
  if (![...added, ...left].every((other) => ledger.pay("changes", whoPays(), 1, other)))
    throw new CloudError("resource-exhausted", "These are too many changes");

  const heard = new Map(
    added.map((other) => [other, idsIn(documents.read(toldFollowers.at(other)), "followers")]),
  );
  const told = added.filter((other) => !heard.get(other)!.includes(uid));
  const saved = documents.put(
    merge(
      userProfile.at(uid),
      userProfile.change("following", "union", added),
      userProfile.change("following", "remove", left),
    ),
    ...added.map((other) =>
      merge(
        userProfile.at(other),
        userProfile.change("followers", "remove", leaving(documents, userProfile.at(other))),
        userProfile.change("followers", "union", [uid]),
      ),
    ),
    ...left.map((other) => merge(userProfile.at(other), userProfile.change("followers", "remove", [uid]))),
    ...told.map((other) =>
      merge(
        toldFollowers.at(other),
        [["followers"], "remove", heard.get(other)!.slice(0, -MOST_FOLLOWED)],
        [["followers"], "union", [uid]],
      ),
    ),
  );
  const body = `${nameOf({ name })} follows you now`;
  const notice = { title: "New follower", body, address: `/person/${uid}` };
  // In one go with the rest: both are saved, or neither.
  for (const other of told) notices.notifyOf(uid, other, notice);
  await saved;
  return { success: true };
}
