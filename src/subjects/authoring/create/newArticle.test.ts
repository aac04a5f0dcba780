import { observable, runInAction } from "mobx";
import { expect, test, vi } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import type { Argument } from "../../../cloud/functions.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { NewArticle } from "./newArticle.ts";

const TYPED = { title: "茶", text: "我喝茶。", category: "food" };

test("what is missing or too long is said once somebody tries to save", async () => {
  const createArticle = vi.fn<(sent: Argument<"createArticle">) => number>(() => 29);
  const { learner } = aLearner({ answers: { createArticle } });
  const article = new NewArticle(learner, 0);
  expect(article.hasContent).toBe(false);
  article.change({ title: "茶".repeat(51), text: " " });
  expect(await article.save()).toBeUndefined();
  expect(article.faults).toEqual({
    title: "Length needs to be less than 50 characters",
    text: "Article cannot be empty",
    properties: "Category needs to be selected",
  });
  expect(createArticle).not.toHaveBeenCalled();
  article.change({ ...TYPED, text: "I like tea." });
  expect([await article.save(), article.faults.text]).toEqual([
    undefined,
    "Article has no Chinese characters",
  ]);
  expect(createArticle).not.toHaveBeenCalled();
  article.change(TYPED);
  expect(await article.save()).toMatchObject({ tokens: 29 });
  expect(article.hasContent).toBe(false);
  expect(learner.textLists.preparing).toMatchObject([{ titleWords: ["茶"], state: "inProgress" }]);
});

test("an editor's endless list of words is refused before it is sent", () => {
  const { learner } = aLearner({ account: { role: "editor" } });
  const article = new NewArticle(learner, 0);
  const faultOf = (count: number) => {
    article.change({ ...TYPED, text: "喝茶\n".repeat(count) });
    return article.faults.text;
  };
  expect([faultOf(1199), faultOf(1200)]).toEqual([
    "",
    "Article cannot have more than 1200 lines. Each sentence is one",
  ]);
});

test("what was typed outlives the app and a refusal; a second try makes no second article", async () => {
  const ids: string[] = [];
  const createArticle = ({ id }: Argument<"createArticle">) => {
    if (ids.push(id) === 1) throw new CloudError("unavailable");
    return 28;
  };
  const { learner } = aLearner({ answers: { createArticle } });
  const before = new NewArticle(learner, 0);
  before.change(TYPED);
  await before.flush();
  const article = new NewArticle(learner, 0);
  await article.ready;
  expect(article.draft).toMatchObject(TYPED);
  await expect(article.save()).rejects.toThrow("unavailable");
  expect([article.progress, article.draft.text]).toEqual(["waiting", "我喝茶。"]);
  await article.save();
  expect(new Set(ids).size).toBe(1);
  const later = new NewArticle(learner, 0);
  await later.ready;
  expect(later.hasContent).toBe(false);
});

test("a full phone keeps nobody from saving an article", async () => {
  const { learner, area } = aLearner({ answers: { createArticle: () => 28 } });
  vi.spyOn(area("drafts"), "put").mockRejectedValue(new Error("full"));
  const article = new NewArticle(learner, 0);
  article.change(TYPED);
  expect(await article.save()).toMatchObject({ tokens: 28 });
});

test("an answer that never came: another text is another article, and one that was saved doesn't return", async () => {
  const ids: string[] = [];
  const { learner, cloud } = aLearner({
    answers: {
      createArticle({ id }) {
        ids.push(id);
        cloud.documents.set(`cn_articles_private/${id}`, { creator: "ada" });
        throw new CloudError("unavailable");
      },
    },
  });
  const article = new NewArticle(learner, 0);
  article.change(TYPED);
  await expect(article.save()).rejects.toThrow("unavailable");
  article.change({ text: "我喝水。" });
  await expect(article.save()).rejects.toThrow("unavailable");
  expect(new Set(ids).size).toBe(2);
  const later = new NewArticle(learner, 0);
  await later.ready;
  expect(later.hasContent).toBe(false);
});

test("an article that arrives from a tunnel after a restart isn't offered to be created again", async () => {
  const { learner, cloud, area } = aLearner({});
  const unsent = observable.box(1);
  Object.defineProperty(learner.cloud, "unsent", { get: () => unsent.get() });
  cloud.online = false;
  const before = new NewArticle(learner, 0);
  before.change(TYPED);
  void before.save();
  await vi.waitFor(async () => expect(await area("drafts").get("new article")).toBeDefined());
  cloud.online = true;
  const article = new NewArticle(learner, 0);
  await article.ready;
  expect(article.draft).toMatchObject(TYPED);
  expect([article.isOnItsWay, await article.save()]).toEqual([true, undefined]);
  cloud.documents.set(`cn_articles_private/${article.draft.id}`, { creator: "ada" });
  runInAction(() => unsent.set(0));
  await vi.waitFor(() => expect(article.hasContent).toBe(false));
});
