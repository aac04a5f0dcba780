/*
 * Checks what a learner gets on opening a text, and which word lists are known at a level. Each
 * test builds its own learner over a small set of cloud documents, then changes a document, the
 * connection or the level and asks again. A find answers with the text itself or with a word that
 * says why there is none, and a kept copy answers before the cloud's newer one.
 */
import { expect, test } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { aLearner } from "../testing/index.ts";
import { articleRepository } from "./articleRepository.ts";
import { textWordLists } from "./textWordLists.ts";

const line = { id: "aaa", group_id: "1", t_simplified: ["你好"], t_pinyin: ["nǐ hǎo"] };
const lesson: Data = { date: "2027-01-30", sentences: [line], title: "你好" };

test("a lesson that was opened once opens in a tunnel, and is new the time after it changed", async () => {
  const { learner, cloud } = aLearner({ documents: { "cn_articles_lessons/12": lesson } });
  const texts = learner.use(articleRepository);
  expect(await texts.find("12")).toMatchObject({ textId: "12", learningTextType: "lesson", title: "你好" });
  cloud.documents.set("cn_articles_lessons/12", { ...lesson, title: "您好" });
  expect(await texts.find("12")).toMatchObject({ title: "你好" });
  // Lets the new version reach the phone before the connection is cut; the find above still
  // answered with the kept title.
  await new Promise((resolve) => setTimeout(resolve));
  cloud.reachable = false;
  expect(await texts.find("12")).toMatchObject({ title: "您好", sentences: [{ tSimplified: ["你好"] }] });
  // Lesson 13 was never opened, and without a connection nobody can tell whether it exists, so the
  // answer is not "gone".
  expect(await texts.find("13")).toBe("unreachable");
});

test("texts say why they can't be opened, and whose they are", async () => {
  const documents = {
    "cn_articles_private/mine": { ...lesson, creator: "ada" },
    "cn_articles_private/hers": { ...lesson, creator: "eva", stable: true },
    "cn_articles_private/draft": { ...lesson, stable: false },
    "cn_articles_private/old": { ...lesson, active: false },
  };
  // The learner is "ada", so the creator alone decides between private and shared. "mine" has no
  // `stable` field and opens all the same; only the draft, where it is false, counts as
  // unfinished.
  const texts = aLearner({ documents }).learner.use(articleRepository);
  expect(await texts.find("mine")).toMatchObject({ learningTextType: "private" });
  expect(await texts.find("hers")).toMatchObject({ learningTextType: "shared" });
  expect(await Promise.all(["draft", "old", "none"].map((id) => texts.find(id)))).toEqual([
    "unfinished",
    "gone",
    "gone",
  ]);
});

test("a broken correction takes no lesson off the phone, a deletion does", async () => {
  const { learner, cloud } = aLearner({ documents: { "cn_articles_lessons/12": lesson } });
  const texts = learner.use(articleRepository);
  // Returns what the learner sees at once, then waits a turn so that a newer version can arrive. A
  // change in the cloud therefore shows one visit later.
  const visit = async () => {
    const found = await texts.find("12");
    await new Promise((resolve) => setTimeout(resolve));
    return typeof found === "object" ? found.title : found;
  };
  await visit();
  cloud.documents.set("cn_articles_lessons/12", { ...lesson, date: "soon" });
  // The second visit proves the point: by then the document with the unreadable date has arrived,
  // and the kept lesson still stands.
  expect([await visit(), await visit()]).toEqual(["你好", "你好"]);
  cloud.documents.set("cn_articles_lessons/12", { ...lesson, active: false });
  expect([await visit(), await visit()]).toEqual(["你好", "gone"]);
});

test("the words of lessons are known by level", async () => {
  const documents = {
    "app_info/words_1": { 0: { 12: ["你好"], 13: "?" } },
    "app_info/words_2": { 0: { 21: ["方便"] } },
  };
  const { learner } = aLearner({ documents });
  const lists = learner.use(textWordLists);
  await learner.ready;
  // "13" holds no list and stays unknown; "21" belongs to the second level, which is not chosen
  // yet.
  expect([lists.of("12"), lists.of("13"), lists.of("21")]).toEqual([["你好"], undefined, undefined]);
  learner.settings.change({ hsk: 2 });
  await Promise.resolve();
  // Level 2 adds its words to those of level 1 and does not replace them.
  expect([lists.of("12"), lists.of("21")]).toEqual([["你好"], ["方便"]]);
  await learner.close();
});
