import type { Change, NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Reply } from "../../cloud/functions.ts";
import { MOST_FOLLOWERS, MOST_FOLLOWING, shownName, userProfile } from "../../rules/people/profiles.ts";
import { toldFollowers } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";
import type { FunctionContext } from "../functionContext.ts";
import { takingPauses, whoPays } from "../limits/index.ts";
import { idsIn } from "./ids.ts";
import { placeOfProfile } from "./profileOfAccount.ts";

const mergeWrite = (path: string, ...changes: Change[]): NewWrite => ({ do: "merge", path, changes });

/** Who has to make room in a full list of followers: the first one whom this person doesn't follow back. */
function leaving(documents: Documents, path: string): readonly string[] {
  const { followers, following } = userProfile.fromCloud(
    documents.readFields(path, [userProfile.nameOf("followers"), userProfile.nameOf("following")]),
  );
  if (followers.length < MOST_FOLLOWERS) return [];
  const friends = new Set(following);
  return [followers.find((one) => !friends.has(one)) ?? followers[0]!];
}

/**
 * Changes whom the person who asks follows. The profiles of both sides say it, and one commit changes both, so that they
 * can't differ. What is so already is left alone: the app may ask twice.
 */
export async function changeFollowing(
  { person: { uid, guest }, accounts, documents, ledger, notices }: FunctionContext,
  { follow = [], unfollow = [] }: { follow?: readonly string[]; unfollow?: readonly string[] },
): Promise<Reply<"followUser">> {
  if (guest) throw new CloudError("permission-denied");
  const { name, following } = userProfile.in(documents, uid);
  const present = follow.filter((other) => other !== uid && accounts.isHere(other));
  if (present.length === 0 && unfollow.length === 0)
    return { success: false, error: "Nobody is there to follow" };
  const newlyFollowed = present.filter((other) => !following.includes(other));
  const noLongerFollowed = unfollow.filter((other) => following.includes(other));
  if (newlyFollowed.length === 0 && noLongerFollowed.length === 0) return { success: true };
  if (following.length + newlyFollowed.length - noLongerFollowed.length > MOST_FOLLOWING)
    return { success: false, error: "You follow too many people" };
  // Everybody who looks at their profiles loads these anew.
  if (![...newlyFollowed, ...noLongerFollowed].every((other) => ledger.pay("changes", whoPays(), 1, other)))
    throw new CloudError("resource-exhausted", "These are too many changes");

  const body = `${shownName({ name })} follows you now`;
  const notice = { title: "New follower", body, address: `/person/${uid}` };
  const followOne = (other: string) => {
    const path = userProfile.at(other);
    const toldUids = idsIn(documents.read(toldFollowers.at(other)), "followers");
    const isNews = !toldUids.includes(uid);
    const write = documents.put(
      mergeWrite(userProfile.at(uid), userProfile.change("following", "union", [other])),
      mergeWrite(
        path,
        userProfile.change("followers", "remove", leaving(documents, path)),
        userProfile.change("followers", "union", [uid]),
      ),
      ...(isNews
        ? [
            mergeWrite(
              toldFollowers.at(other),
              [["followers"], "remove", toldUids.slice(0, -MOST_FOLLOWERS)],
              [["followers"], "union", [uid]],
            ),
          ]
        : []),
    );
    // In one go with the rest: both are saved, or neither.
    if (isNews) notices.notifyOf(uid, other, notice);
    return write;
  };
  const unfollowOne = (other: string) =>
    documents.put(
      mergeWrite(userProfile.at(uid), userProfile.change("following", "remove", [other])),
      mergeWrite(placeOfProfile(documents, other), userProfile.change("followers", "remove", [uid])),
    );
  // Each may have thousands of followers, and somebody may leave meanwhile.
  const pause = takingPauses();
  const writes: Promise<void>[] = [];
  for (const other of [...newlyFollowed, ...noLongerFollowed]) {
    await pause();
    if (!accounts.isHere(uid)) break;
    if (noLongerFollowed.includes(other)) writes.push(unfollowOne(other));
    else if (accounts.isHere(other)) writes.push(followOne(other));
  }
  await Promise.all(writes);
  return { success: true };
}
