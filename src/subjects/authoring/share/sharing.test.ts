import { expect, test } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { pause } from "../../../rules/time.ts";
import { ArticleSharing } from "./articleSharing.ts";
import { accessOf, type AccessWay, switched, visibilityOf } from "./visibility.ts";

test.each<[readonly string[] | undefined, number, AccessWay, boolean, string]>([
  [undefined, 0, "shared", true, "shared"],
  [undefined, 2, "shared", true, "shared privateShared"],
  [["shared", "privateShared"], 1, "shared", false, "privateShared"],
  [["shared"], 0, "shared", false, "private"],
  [["shared", "privateShared"], 1, "private", true, "private"],
  [["private"], 0, "private", false, "private"],
  [[], 0, "privateShared", true, "privateShared"],
])("%j with %i readers, %s %s: %s", (visibility, readers, way, on, expected) => {
  const text = { visibility, users: Array(readers).fill("x") } as Parameters<typeof accessOf>[0];
  expect(visibilityOf(switched(accessOf(text), way, on)).join(" ")).toBe(expected);
});

test("sharing waits for the server, and a failure changes nothing", async () => {
  const path = "cn_articles_private/abc";
  const document = { date: "2027-01-30", creator: "ada", users: ["bob"], visibility: ["privateShared"] };
  const { learner, cloud } = aLearner({ documents: { [path]: { ...document, sentences: [] } } });
  const sharing = new ArticleSharing(learner, "abc", 0);
  const stop = sharing.follow();
  await Promise.resolve();
  expect([sharing.takesAccess("private", true), sharing.takesAccess("shared", true)]).toEqual([true, false]);
  cloud.refusal = new CloudError("permission-denied");
  await expect(sharing.change("private", true)).rejects.toThrow("permission-denied");
  expect(sharing.access).toMatchObject({ privateShared: true, private: false });
  cloud.refusal = null;
  await pause(5);
  await Promise.all([sharing.change("private", true), sharing.change("shared", true)]);
  expect(cloud.documents.get(path)).toMatchObject({ users: [], visibility: ["private"] });
  expect(sharing.access.private).toBe(true);
  // A tap on what is chosen already.
  await pause(5);
  cloud.refusal = new CloudError("unavailable");
  await sharing.change("private", false);
  expect(sharing.access.private).toBe(true);
  stop();
});
