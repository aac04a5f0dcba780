import { expect, test } from "vitest";
import { aLearner } from "./testing/index.ts";

test("a subject's store is made once, saved and closed with the learner", async () => {
  const { learner, reported } = aLearner();
  const lived: string[] = [];
  const store = (name: string, flush?: () => Promise<void>) => () => ({
    ready: Promise.resolve(),
    ...(flush && { flush }),
    close: () => void lived.push(`${name} closed`),
  });
  const drafts = store("drafts", async () => void lived.push("drafts saved"));
  const awards = store("awards", () => Promise.reject(new Error("disk full")));
  expect(learner.use(drafts)).toBe(learner.use(drafts));
  learner.use(awards);

  await Promise.all([learner.close(), learner.close()]);
  expect(lived).toEqual(["drafts saved", "drafts closed", "awards closed"]);
  expect(reported).toMatchObject([{ tag: "learner flush" }]);
  expect(() => learner.use(store("late"))).toThrow("left");
});
