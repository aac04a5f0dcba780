import { expect, test } from "vitest";
import { pick } from "../src/rules/chance.ts";
import { userProfile } from "../src/rules/people/profiles.ts";
import { seededChance } from "../src/rules/testing/index.ts";
import { pause } from "../src/rules/time.ts";
import { aPhone } from "./support/phone.ts";
import { callServer, eventually } from "./support/server.ts";

async function aPerson(name: string) {
  const account = { email: `${name}@example.org`, password: "correct horse" };
  const { answer, cookie } = await callServer("signUp", account, "");
  const { uid } = answer as { uid: string };
  const phone = aPhone({ uid, cookie });
  const tab = await phone.aTab();
  await tab.write({ do: "merge", path: `users/${uid}`, data: { name } }).delivered;
  return { uid, tab, ...phone };
}

test("five phones follow each other as they like, on weak connections: all lists mirror each other", async () => {
  const random = seededChance(20);
  const people = await Promise.all(["ada", "bo", "eva", "kim", "mia"].map(aPerson));
  const uids = people.map(({ uid }) => uid);
  const calls: Promise<unknown>[] = [];
  for (let step = 0; step < 300; step++) {
    const { tab, cut, goOffline, goOnline } = pick(people, random)!;
    const [one, other] = [pick(uids, random)!, pick(uids, random)!];
    if (random() < 0.1) cut();
    if (random() < 0.05) goOffline();
    if (random() < 0.3) goOnline(tab);
    calls.push(
      random() < 0.3
        ? tab.act("followAndUnfollow", { followUserIds: [one], unFollowUserIds: [other] }).delivered
        : tab.act(random() < 0.6 ? "followUser" : "unfollowUser", { profileUserId: one }).delivered,
    );
    if (random() < 0.3) await pause(5);
  }
  for (const { tab, goOnline } of people) goOnline(tab);
  await Promise.all(calls);

  const shown = people.map(({ tab }) => {
    const profiles = new Map<string, ReturnType<typeof userProfile.fromCloud>>();
    for (const uid of uids) {
      tab.follow(`users/${uid}`, {
        changed: ({ data }) =>
          profiles.set(
            uid,
            userProfile.fromCloud(data, () => {}),
          ),
      });
    }
    return profiles;
  });
  const pairs = (profiles: (typeof shown)[number], list: "following" | "followers") =>
    [...profiles].flatMap(([uid, profile]) =>
      profile[list].map((other) => (list === "following" ? `${uid} ${other}` : `${other} ${uid}`)),
    );
  await eventually(() => expect(shown.map(({ size }) => size)).toEqual([5, 5, 5, 5, 5]));
  const follows = pairs(shown[0]!, "following").toSorted();
  expect(follows.length).toBeGreaterThan(3);
  for (const profiles of shown) {
    expect(pairs(profiles, "following").toSorted()).toEqual(follows);
    expect(pairs(profiles, "followers").toSorted()).toEqual(follows);
  }
  for (const { tab } of people) await tab.close();
});
