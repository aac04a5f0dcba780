import { expect, test, vi } from "vitest";
import { aLearner } from "../../../learner/testing/index.ts";
import { soughtName, type UserProfile } from "../../../rules/people/profiles.ts";
import { ownProfile } from "./ownProfile.ts";
import { profiles } from "./profileStore.ts";

test("people show from the phone in a tunnel, others as soon as it ends", async () => {
  const documents = { "users/bo": { name: "Bo", user_id: "bo" }, "users/eva": { name: "Eva" } };
  const { learner, cloud } = aLearner({ documents });
  await learner.use(profiles).load("bo");
  cloud.reachable = false;
  const later = profiles(learner);
  const eva = () => later.of("eva");
  expect(eva()).toBeUndefined();
  await vi.waitFor(() => expect(later.of("bo")).toMatchObject({ name: "Bo" }));
  await vi.waitFor(() => expect(eva()).toBe("unreachable"), 5_000);
  cloud.reachable = true;
  await vi.waitFor(() => expect(eva()).toMatchObject({ name: "Eva" }));
});

test("a new picture comes when the line is back, and when people are listed again later", async () => {
  vi.useFakeTimers({ toFake: ["performance"] });
  const { learner, cloud } = aLearner({ documents: { "users/bo": { name: "Bo", avatar: "kid_1" } } });
  const people = learner.use(profiles);
  const shown = async (change: Record<string, string>, wait: number) => {
    cloud.write({ do: "merge", path: "users/bo", data: change });
    vi.advanceTimersByTime(wait);
    await people.load("bo");
    return (people.of("bo") as UserProfile).avatar;
  };
  cloud.online = false;
  expect(await shown({}, 0)).toBe("kid_1");
  cloud.online = true;
  expect(await shown({ avatar: "kid_2" }, 0)).toBe("kid_2");
  expect(await shown({ avatar: "kid_3" }, 1000)).toBe("kid_2");
  expect(await shown({}, 60_000)).toBe("kid_3");
  vi.useRealTimers();
});

test("people in view show what changes elsewhere, oneself always", async () => {
  const documents = { "users/bo": { name: "Bo" }, "users/ada": { name: "Ada" } };
  const { learner, cloud } = aLearner({ documents });
  const people = learner.use(profiles);
  const followers = (uid: string) => (people.of(uid) as UserProfile).followers;
  const follow = (uid: string, by: string) =>
    cloud.write({ do: "merge", path: `users/${uid}`, changes: [[["followers"], "union", [by]]] });
  const stop = people.watch("bo");
  await people.load("bo");
  await learner.use(ownProfile).ready;
  follow("bo", "eva");
  follow("ada", "eva");
  expect([followers("bo"), followers("ada")]).toEqual([["eva"], ["eva"]]);
  stop();
  follow("bo", "mia");
  expect(followers("bo")).toEqual(["eva"]);
});

test("people are found by name, however it is written, or by their whole address, oneself never", async () => {
  const person = (name: string, more = {}) => ({ name, sought_name: soughtName(name), ...more });
  const documents = {
    "users/ada": person("Tom"),
    "users/bo": person("Tomás O’Brien", { email: "tomas@example.org" }),
    "users/eva": person("kasimir"),
  };
  const { learner } = aLearner({ documents });
  const found = async (typed: string) => (await learner.use(profiles).search(typed)).join();
  const typed = ["tomas", " TOMÁS ", "Tomas O'b", "Kasimir", "Tomas@Example.org", "tomas@example", "´", " "];
  expect(await Promise.all(typed.map(found))).toEqual(["bo", "bo", "bo", "eva", "bo", "", "", ""]);
  expect(learner.use(profiles).of("bo")).toMatchObject({ name: "Tomás O’Brien" });
});
