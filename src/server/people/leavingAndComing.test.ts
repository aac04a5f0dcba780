import { expect, test } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { isCloudError } from "../../cloud/errors.ts";
import type { Argument, FunctionName } from "../../cloud/functions.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { seededChance } from "../../rules/testing/index.ts";
import { wander } from "../../rules/testing/wander.ts";
import { asideProfile } from "../collections/serverDocuments.ts";
import { aServer } from "../functions/testing.ts";
import { Reactions } from "../reactions/reactions.ts";
import { accountDocuments } from "./accountDocuments.ts";
import { profilesOfAccounts } from "./profileOfAccount.ts";

const NAMES = ["ann", "bob", "eva", "tom"];

test("whatever people and their friends do while they leave and come back, nobody loses a name or a friend", async () => {
  const { accounts, documents, call } = aServer();
  const fail = (tag: string) => expect.fail(tag);
  accounts.listen(accountDocuments(accounts, documents, fail));
  const reactions = new Reactions(documents, [profilesOfAccounts(accounts)], fail);
  const signIn = (name: string) => {
    const email = `${name}@example.org`;
    const identity = {
      provider: "google",
      subject: name,
      email,
      emailVerified: true,
      name,
      photo: null,
    } as const;
    return accounts.signInWithIdentity({ token: null, device: null, network: "" }, identity, null).account
      .uid;
  };
  const uids = NAMES.map(signIn);
  for (const [index, uid] of uids.entries())
    await documents.put({
      do: "set",
      path: userProfile.at(uid),
      data: { user_id: uid, name: NAMES[index]! },
    });

  const chance = seededChance(1);
  const one = <Item>(items: readonly Item[]) => items[Math.floor(chance() * items.length)]!;
  /** What the phones have begun. Others do something meanwhile. */
  let begun: Promise<unknown>[] = [];
  let isQuiet = false;
  const ask = <Name extends FunctionName>(name: Name, argument: Argument<Name>) => {
    const person = { uid: one(uids), role: "user", guest: false, verified: true, since: 0 } as const;
    begun.push(
      call(person, name, argument as Data).catch((error) => isCloudError(error) || fail(String(error))),
    );
  };
  const ways = () => {
    isQuiet = false;
    return {
      follow: () => ask("followUser", { profileUserId: one(uids) }),
      unfollow: () => ask("unfollowUser", { profileUserId: one(uids) }),
      leave: () => accounts.askDeletion(one(uids)),
      comeBack: () => signIn(one(NAMES)),
      async wait() {
        await Promise.all(begun);
        begun = [];
        await reactions.settled();
        isQuiet = true;
      },
    };
  };
  const check = () => {
    if (!isQuiet) return;
    const profiles = uids.map((uid) =>
      [userProfile, asideProfile]
        .map((place) => documents.read(place.at(uid)))
        .filter((data) => data !== null),
    );
    expect(profiles.map((places) => places.map(({ name }) => name))).toEqual(NAMES.map((name) => [name]));
    const [following, followers] = (["following", "followers"] as const).map((side) =>
      profiles.map(([profile]) => userProfile.fromCloud(profile ?? null)[side]),
    );
    const others = uids.map((uid) => uids.filter((_, index) => followers![index]!.includes(uid)));
    expect(following!.map((list) => list.toSorted())).toEqual(others.map((list) => list.toSorted()));
  };
  await wander(2000, chance, { ways, check });
});
