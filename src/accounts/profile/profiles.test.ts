import { expect, test } from "vitest";
import { aLearner } from "../../data/testing/index.ts";
import { profiles } from "./profiles.ts";

test("people show from the phone in a tunnel; nobody is waited for without end", async () => {
  let now = 0;
  const documents = { "users/bo": { name: "Bo", user_id: "bo" } };
  const { learner, cloud } = aLearner({ documents, now: () => now });
  await learner.use(profiles).load("bo");
  cloud.reachable = false;
  const later = profiles(learner);
  await Promise.all([later.load("bo"), later.load("eva")]);
  expect(later.of("bo")).toMatchObject({ name: "Bo" });
  expect(later.of("eva")).toBe("unreachable");

  cloud.reachable = true;
  now = 60_000;
  await later.load("eva");
  expect(later.of("eva")).toBe("missing");
});
