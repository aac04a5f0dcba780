import { expect, test } from "vitest";
import { MOST_FAMILY_MEMBERS } from "../../rules/people/families.ts";
import { MOST_FOLLOWERS } from "../../rules/people/profiles.ts";
import { aServer } from "../functions/testing.ts";
import { paidBy } from "../limits/index.ts";
import { tellEndOfFamily } from "./familyMembers.ts";

function people() {
  const server = aServer();
  const { documents, call, aPerson } = server;
  const [ann, bob, eva] = [aPerson("Ann"), aPerson("Bob"), aPerson("Eva")];
  const named = new Map([ann, bob, eva].map(({ uid }, index) => [uid, ["ann", "bob", "eva"][index]]));
  const names = (ids: unknown) => ((ids ?? []) as string[]).map((uid) => named.get(uid) ?? uid);
  const lists = ({ uid }: typeof ann) => {
    const { following, followers } = documents.read(`users/${uid}`)!;
    return [names(following), names(followers)];
  };
  const members = (of = ann) =>
    names(
      documents.find({ collection: "families", where: [["family_users", "has", of.uid]] })[0]?.data
        .family_users,
    );
  /** What stands in the link to the family of this person. */
  const idOf = ({ uid }: typeof ann) =>
    documents.find({ collection: "families", where: [["user_id", "==", uid]] })[0]!.path.split("/")[1]!;
  /** Only whom people follow adds them to a family. */
  const areFollowed = (by: readonly string[], ...people: readonly (typeof ann)[]) =>
    documents.put(
      ...people.map(
        ({ uid }) =>
          ({ do: "merge", path: `users/${uid}`, changes: [[["followers"], "union", by]] }) as const,
      ),
    );
  return { ...server, ann, bob, eva, lists, members, names, call, idOf, areFollowed };
}

test("both sides know who follows whom; nobody follows for others, themselves or somebody who is gone", async () => {
  const { ann, bob, eva, lists, call, notices, aGuest } = people();
  const claim = { loggedUserId: eva.uid, profileUserId: bob.uid };
  expect(await call(ann, "followUser", claim)).toEqual({ success: true });
  await call(ann, "followUser", claim);
  expect([lists(ann), lists(bob), lists(eva)]).toEqual([
    [["bob"], []],
    [[], ["ann"]],
    [[], []],
  ]);
  for (const profileUserId of [ann.uid, "nobody"]) {
    expect(await call(ann, "followUser", { profileUserId })).toMatchObject({ success: false });
  }
  await expect(call(aGuest(), "followUser", claim)).rejects.toThrow("permission-denied");

  const change = { followUserIds: [eva.uid, "nobody"], unFollowUserIds: [bob.uid, "nobody"] };
  expect(await call(ann, "followAndUnfollow", change)).toEqual({ success: true });
  expect([lists(ann), lists(bob), lists(eva)]).toEqual([
    [["eva"], []],
    [[], []],
    [[], ["ann"]],
  ]);
  await call(ann, "unfollowUser", { profileUserId: eva.uid });
  await call(ann, "followUser", { profileUserId: eva.uid });
  // Following once more is no news. Notices come a moment later, so one more follows that has to.
  await call(eva, "followUser", { profileUserId: ann.uid });
  const news = (uid: string, follower: string) => [uid, "New follower", `/person/${follower}`];
  await expect
    .poll(() => notices)
    .toEqual([news(bob.uid, ann.uid), news(eva.uid, ann.uid), news(ann.uid, eva.uid)]);
});

test("a profile names its latest followers and all friends among them, however many strangers come", async () => {
  const { documents, ann, bob, eva, lists, call } = people();
  await call(eva, "followUser", { profileUserId: ann.uid });
  await call(ann, "followUser", { profileUserId: eva.uid });
  const strangers = Array.from({ length: MOST_FOLLOWERS - 1 }, (_, n) => `stranger ${n}`);
  const path = `users/${ann.uid}`;
  await documents.put({ do: "merge", path, changes: [[["followers"], "union", strangers]] });
  await call(bob, "followUser", { profileUserId: ann.uid });
  const followers = lists(ann)[1]!;
  expect([followers.length, followers[0], followers[1], followers.at(-1)]).toEqual([
    MOST_FOLLOWERS,
    "eva",
    "stranger 1",
    "bob",
  ]);
});

test("who follows many popular people at once changes a few profiles at a time: all others go on meanwhile", async () => {
  const { documents, ann, aPerson, call } = people();
  const followers = Array.from({ length: MOST_FOLLOWERS }, (_, n) => `somebody with a long name ${n}`);
  const popular = Array.from({ length: 60 }, (_, n) => aPerson(`star ${n}`).uid);
  await documents.put(
    ...popular.map((uid) => ({ do: "merge", path: `users/${uid}`, data: { followers } }) as const),
  );
  let most = 0;
  documents.whenSaved(({ changes }) => (most = Math.max(most, changes.length)));
  await call(ann, "followAndUnfollow", { followUserIds: popular, unFollowUserIds: [] });
  expect(documents.read(`users/${ann.uid}`)?.following).toEqual(popular);
  expect(most).toBeLessThan(60);
});

test("who follows and unfollows without end keeps nobody's phone busy, with further accounts neither", async () => {
  const { ann, bob, eva, call } = people();
  let changes = 0;
  const toggle = async (by: typeof ann) => {
    for (let isFollowing = false; ; changes++, isFollowing = !isFollowing)
      await call(by, isFollowing ? "unfollowUser" : "followUser", { profileUserId: bob.uid });
  };
  for (const by of [ann, eva]) {
    const payer = { network: "home", crowd: "home", uid: by.uid };
    await expect(paidBy(payer, () => toggle(by))).rejects.toThrow("too many changes");
  }
  expect(changes).toBe(500);
});

test("strangers of a hundred networks don't call anybody all day", async () => {
  const { ann, aPerson, call, notices } = people();
  for (let n = 0; n < 100; n++) {
    const stranger = aPerson(`stranger ${n}`);
    const payer = { network: `10.0.0.${n}`, crowd: "", uid: stranger.uid };
    await paidBy(payer, () => call(stranger, "followUser", { profileUserId: ann.uid }));
  }
  await expect.poll(() => notices.length).toBeGreaterThanOrEqual(50);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(notices).toHaveLength(50);
});

test("a family belongs to its administrator, nobody is taken out of another, and nobody is held", async () => {
  const { ann, bob, eva, members, names, call, aGuest, notices, areFollowed } = people();
  const update = async (by: typeof ann, add: string[], remove: string[] = [], inviteLink = false) =>
    names(await call(by, "updateFamily", { inviteLink, add, remove }));
  expect(await update(ann, [bob.uid])).toEqual(["bob"]);
  await areFollowed([ann.uid, bob.uid, eva.uid, "nobody"], ann, bob, eva);
  expect(await update(ann, [bob.uid, bob.uid, "nobody"])).toEqual(["nobody"]);
  await expect(update(aGuest(), [])).rejects.toThrow("permission-denied");
  // Whoever is alone in a family of their own can be added, also when they once invited others to it.
  expect(await update(eva, [bob.uid], [], true)).toEqual(["bob"]);
  expect(await update(ann, [eva.uid])).toEqual([]);
  expect(members()).toEqual(["ann", "bob", "eva"]);
  await update(ann, [], [eva.uid, ann.uid]);
  expect(members()).toEqual(["ann", "bob"]);
  // She heard that she was added, and that she no longer belongs to it.
  await expect.poll(() => notices.filter(([uid]) => uid === eva.uid).length).toBe(2);
  expect(await update(bob, [eva.uid], [], true)).toEqual([]);
  expect([members(), members(bob)]).toEqual([["ann"], ["bob", "eva"]]);
});

test("everybody who is added to a family or taken out hears of it, and nobody is added without end", async () => {
  const { ann, bob, eva, aPerson, call, notices, areFollowed } = people();
  const relatives = Array.from({ length: 20 }, (_, n) => aPerson(`cousin ${n}`).uid);
  await areFollowed([bob.uid, ...relatives], ann, eva);
  await call(ann, "updateFamily", { add: relatives });
  await call(ann, "updateFamily", { remove: relatives });
  const heard = (uid: string) => notices.filter(([to]) => to === uid).length;
  await expect.poll(() => relatives.map(heard)).toEqual(relatives.map(() => 2));
  const annoy = async () => {
    for (let times = 0; times < 50; times++) {
      await call(ann, "updateFamily", { add: [bob.uid] });
      await call(ann, "updateFamily", { remove: [bob.uid] });
    }
  };
  await expect(annoy()).rejects.toThrow("resource-exhausted");
  // That keeps him out of no other family.
  const elsewhere = { network: "school", crowd: "school", uid: eva.uid };
  expect(await paidBy(elsewhere, () => call(eva, "updateFamily", { add: [bob.uid] }))).toEqual([]);
});

test("the link of a family lets people in as long as it is on, also out of another family", async () => {
  const { documents, ann, bob, eva, members, call, notices, idOf, areFollowed } = people();
  await areFollowed([bob.uid, eva.uid], ann, eva);
  const begin = async (by: typeof ann, add: string[], inviteLink: boolean) => {
    await call(by, "updateFamily", { inviteLink, add, remove: [] });
    return idOf(by);
  };
  expect(await call(bob, "joinFamily", await begin(ann, [], false))).toBe("closed");
  expect(await call(bob, "joinFamily", "nothing")).toBe("closed");
  const id = await begin(ann, [], true);
  await begin(eva, [bob.uid], true);
  expect(await call(eva, "joinFamily", id)).toBe("administrator");
  expect([await call(bob, "joinFamily", id), await call(bob, "joinFamily", id)]).toEqual([
    "joined",
    "joined",
  ]);
  expect([members(ann), members(eva)]).toEqual([["ann", "bob"], ["eva"]]);
  // Both who look after a family hear of it.
  const heard = ({ uid }: typeof ann) =>
    notices.filter(([to, title]) => to === uid && title === "Family group");
  await expect.poll(() => [heard(ann).length, heard(eva).length]).toEqual([1, 1]);
  // Adding people leaves the link as it is.
  await call(ann, "updateFamily", { add: [eva.uid] });
  expect([members(eva), await begin(ann, [], true)]).toEqual([["ann", "bob", "eva"], id]);
  expect(documents.find({ collection: "families" }).length).toBe(1);
});

test("nobody comes into a family by a link from before somebody was taken out, or from before it was off", async () => {
  const { ann, bob, eva, members, call, idOf } = people();
  await call(ann, "updateFamily", { inviteLink: true });
  const first = idOf(ann);
  await call(bob, "joinFamily", first);
  await call(ann, "updateFamily", { remove: [bob.uid] });
  const second = idOf(ann);
  expect([await call(bob, "joinFamily", first), await call(eva, "joinFamily", first)]).toEqual([
    "closed",
    "closed",
  ]);
  expect(await call(eva, "joinFamily", second)).toBe("joined");
  await call(ann, "updateFamily", { inviteLink: false });
  await call(ann, "updateFamily", { inviteLink: true });
  expect(await call(bob, "joinFamily", second)).toBe("closed");
  expect(members()).toEqual(["ann", "eva"]);
});

test("whoever deletes the account leaves their family, or ends it, and others in it hear of it", async () => {
  const { documents, ann, bob, eva, call, areFollowed } = people();
  await areFollowed([bob.uid, eva.uid], ann);
  await call(ann, "updateFamily", { inviteLink: false, add: [bob.uid, eva.uid], remove: [] });
  const told: string[] = [];
  const notices = { notifySoon: (uid: string) => void told.push(uid) };
  tellEndOfFamily({ documents, notices }, bob.uid);
  expect(told).toEqual([ann.uid]);
  tellEndOfFamily({ documents, notices }, ann.uid);
  expect(told).toEqual([ann.uid, bob.uid, eva.uid]);
});

test("a family has an end, by whichever way people come", async () => {
  const { documents, ann, bob, eva, call, areFollowed } = people();
  await areFollowed([bob.uid, eva.uid], ann);
  const others = Array.from({ length: MOST_FAMILY_MEMBERS - 2 }, (_, index) => `${index}`);
  const data = { user_id: ann.uid, family_users: [ann.uid, ...others], family_invite_link_on: true };
  await documents.put({ do: "set", path: "families/f1", data });
  expect(await call(ann, "updateFamily", { add: [bob.uid, eva.uid] })).toEqual([eva.uid]);
  expect(await call(eva, "joinFamily", "f1")).toBe("full");
});

test("a profile has one link, and it says nothing of the person", async () => {
  const { documents, ann, bob, call } = people();
  const id = (await call(bob, "shareProfile", ann.uid)) as string;
  expect(await call(ann, "shareProfile", ann.uid)).toBe(id);
  expect(id).not.toContain(ann.uid);
  expect(documents.read(`shared_profiles/${id}`)).toEqual({ user_id: ann.uid });
  await expect(call(ann, "shareProfile", "nobody")).rejects.toThrow("not-found");
});
