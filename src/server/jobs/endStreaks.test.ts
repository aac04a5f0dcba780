import { expect, test } from "vitest";
import { userProfile } from "../../rules/people/profiles.ts";
import { DAY } from "../../rules/time.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { startReactions } from "../reactions/index.ts";
import { endStreaks } from "./endStreaks.ts";

test("a profile that is full keeps nobody else's streak", async () => {
  const documents = new Documents(openDatabase(":memory:"), () => Date.parse("2027-01-31T12:00Z"));
  const data = { streak: 5 };
  const full = { streak: 3, shared_articles: { a: ["x".repeat(999_950)] } };
  await documents.put({ do: "set", path: "users/ann", data }, { do: "set", path: "users/eve", data: full });
  for (const uid of ["ann", "eve", "max"]) {
    const days = { day_progress: { "2027-01-01": [10, 0] } };
    await documents.put({ do: "set", path: `users/${uid}/private/progress`, data: days });
  }
  await documents.put({ do: "set", path: "users/max", data });
  await expect(endStreaks(documents)).rejects.toThrow("resource-exhausted");
  expect(["ann", "max"].map((uid) => documents.read(`users/${uid}`)?.streak)).toEqual([0, 0]);
});

test("friends see a streak as long as it can be kept, and then none", async () => {
  let now = Date.parse("2027-01-31T12:00Z");
  const documents = new Documents(openDatabase(":memory:"), () => now);
  const reactions = startReactions(documents, (tag, error) => expect.fail(`${tag}: ${String(error)}`));
  const data = { day_progress: { "2027-01-30": [10, 0], "2027-01-31": [12, 0] } };
  await documents.put({ do: "set", path: "users/ann/private/progress", data });
  await reactions.settled();
  const shown = [];
  for (let day = 0; day < 5; day++, now += DAY) {
    await endStreaks(documents);
    await reactions.settled();
    const { streak, awardsProgress } = userProfile.fromCloud(documents.read("users/ann"));
    shown.push([streak, awardsProgress["68"]?.progress[0]?.studied]);
  }
  expect(shown).toEqual([...Array.from({ length: 4 }, () => [2, 2]), [0, 0]]);
});
