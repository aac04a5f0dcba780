import { expect, test, vi } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import { askAgain } from "../../../learner/asking.ts";
import { aLearner, type LearnerWishes } from "../../../learner/testing/index.ts";
import { pause } from "../../../rules/time.ts";
import { GROUPS } from "./groups.ts";
import { PeoplePicker } from "./peoplePicker.ts";

async function aPicker(group: keyof typeof GROUPS, wishes: LearnerWishes = {}, search = async () => ["eva"]) {
  const { learner, cloud } = aLearner(wishes);
  const picker = new PeoplePicker(GROUPS[group](learner, "t1"), {
    search,
    ask: learner.surroundings.ask,
    doneFor: 0,
    typingFor: 0,
  });
  picker.group.follow?.();
  await vi.waitFor(() => expect(picker.group.saved).toBeDefined());
  return { picker, cloud };
}

test("a choice counts when the server has taken it; until then it stays, and can be saved again", async () => {
  let isUp = false;
  const followAndUnfollow = vi.fn<(asked: unknown) => { success: true }>(() => {
    if (!isUp) throw new CloudError("unavailable");
    return { success: true };
  });
  const documents = { "users/ada": { following: ["bo", "mia"] } };
  const { picker, cloud } = await aPicker("friends", { documents, answers: { followAndUnfollow } });
  expect([picker.section, picker.hasChanges]).toEqual(["chosen", false]);
  picker.choose("eva", true);
  picker.choose("bo", false);
  await expect(picker.save()).rejects.toThrow("unavailable");
  expect([picker.chosen, picker.hasChanges, picker.progress]).toEqual([["mia", "eva"], true, "waiting"]);
  expect(["eva", "bo", "mia"].map(picker.isUnsaved)).toEqual([true, true, false]);
  isUp = true;
  // Another phone unfollows somebody, and has followed the one who is chosen here.
  cloud.write({ do: "merge", path: "users/ada", data: { following: ["bo", "eva"] } });
  expect([picker.chosen, picker.added, picker.removed]).toEqual([["eva"], [], ["bo"]]);
  picker.choose("mia", true);
  await picker.save();
  expect(followAndUnfollow).toHaveBeenLastCalledWith({ followUserIds: ["mia"], unFollowUserIds: ["bo"] });
  expect(picker.hasChanges).toBe(false);
});

test("who is chosen while others are being saved is saved after them", async () => {
  const following: string[] = [];
  const followAndUnfollow = ({ followUserIds }: { followUserIds: readonly string[] }) => {
    following.push(...followUserIds);
    cloud.write({ do: "merge", path: "users/ada", data: { following: [...following] } });
    return { success: true } as const;
  };
  const { picker, cloud } = await aPicker("friends", {
    documents: { "users/ada": {} },
    answers: { followAndUnfollow },
  });
  picker.choose("bo", true);
  const first = picker.save();
  picker.choose("eva", true);
  await Promise.all([first, picker.save()]);
  expect([following, picker.hasChanges]).toEqual([["bo", "eva"], false]);
});

test("who belongs to another family isn't kept; the administrator stays", async () => {
  const documents = { "families/f": { user_id: "ada", family_users: ["ada"] } };
  const updateFamily = () => {
    cloud.write({ do: "merge", path: "families/f", data: { family_users: ["ada", "eva"] } });
    return ["bo"];
  };
  const { picker, cloud } = await aPicker("family", { documents, answers: { updateFamily } });
  picker.choose("bo", true);
  picker.choose("eva", true);
  expect(await picker.save()).toEqual(["bo"]);
  expect([picker.chosen, picker.hasChanges]).toEqual([["ada", "eva"], false]);
  expect(picker.group.administrator?.()).toBe("ada");
  // Nothing was saved, so nothing says so.
  picker.choose("bo", true);
  await picker.save();
  expect(picker.progress).toBe("waiting");
});

test("readers of an article change one by one", async () => {
  const documents = { "cn_articles_private/t1": { users: ["bo", "mia"] } };
  const { picker, cloud } = await aPicker("readers", { documents });
  picker.choose("eva", true);
  picker.choose("bo", false);
  // Somebody got the article meanwhile.
  cloud.documents.set("cn_articles_private/t1", { users: ["bo", "mia", "kim"] });
  await picker.save();
  expect(cloud.documents.get("cn_articles_private/t1")).toEqual({
    users: ["mia", "kim", "eva"],
    visibility: ["privateShared"],
  });
});

test("an answer to an earlier search comes too late, and nobody is told of people who don't exist", async () => {
  const answers: ((found: string[] | Error) => void)[] = [];
  const search = () =>
    new Promise<string[]>((resolve, reject) => {
      answers.push((found) => (found instanceof Error ? reject(found) : resolve(found)));
    });
  const { picker } = await aPicker("friends", { documents: { "users/ada": {} } }, search);
  /** Resolves when the server was asked, to a promise of its answer. */
  const type = async (typed: string) => {
    const [before, answered] = [answers.length, picker.type(typed)];
    await vi.waitFor(() => expect(answers).toHaveLength(before + 1));
    return { answered };
  };
  // Nobody is asked for each letter.
  void picker.type("A");
  const typed = [await type("An"), await type("Anna")];
  answers[1]!(["anna"]);
  await typed[1]!.answered;
  answers[0]!(["andrew"]);
  await pause();
  expect([picker.matches, picker.search]).toEqual([["anna"], "answered"]);
  const refused = await type("Bo");
  answers[2]!(new CloudError("resource-exhausted"));
  await refused.answered;
  expect([picker.matches, picker.search]).toEqual([[], "refused"]);
  await type("Eva");
  await vi.waitFor(() => {
    answers.at(-1)!(new CloudError("unavailable"));
    expect(picker.search).toBe("unreachable");
  }, 5_000);
  askAgain();
  answers.at(-1)!(["eva"]);
  await vi.waitFor(() => expect([picker.matches, picker.search]).toEqual([["eva"], "answered"]));
  await picker.type(" ");
  expect(picker.search).toBe("idle");
});
