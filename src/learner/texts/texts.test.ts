import { makeObservable, observable, runInAction } from "mobx";
import { expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { pause } from "../../rules/time.ts";
import { aLearner } from "../testing/index.ts";
import { TextRepository, textRepository } from "./textRepository.ts";
import { textWordLists } from "./textWordLists.ts";
import { Translations } from "./translations.ts";

const line = { id: "aaa", group_id: "1", t_simplified: ["你好"], t_pinyin: ["nǐ hǎo"] };
const lesson: Data = { date: "2027-01-30", sentences: [line], title: "你好" };

test("a lesson that was opened once opens in a tunnel, and is new the time after it changed", async () => {
  const { learner, cloud } = aLearner({ documents: { "cn_articles_lessons/12": lesson } });
  const texts = learner.use(textRepository);
  expect(await texts.find("12")).toMatchObject({ textId: "12", learningTextType: "lesson", title: "你好" });
  cloud.documents.set("cn_articles_lessons/12", { ...lesson, title: "您好" });
  expect(await texts.find("12")).toMatchObject({ title: "你好" });
  await pause();
  cloud.reachable = false;
  expect(await texts.find("12")).toMatchObject({ title: "您好", sentences: [{ tSimplified: ["你好"] }] });
  await expect(texts.find("13")).rejects.toThrow("unavailable");
});

test("texts say why they can't be opened, and whose they are", async () => {
  const documents = {
    "cn_articles_private/mine": { ...lesson, creator: "ada" },
    "cn_articles_private/hers": { ...lesson, creator: "eva", stable: true },
    "cn_articles_private/draft": { ...lesson, stable: false },
    "cn_articles_private/old": { ...lesson, active: false },
  };
  const { learner, cloud } = aLearner({ documents });
  const texts = new TextRepository(learner, 0);
  expect(await texts.find("mine")).toMatchObject({ learningTextType: "private" });
  expect(await texts.find("hers")).toMatchObject({ learningTextType: "shared" });
  expect(await Promise.all(["draft", "old", "none"].map((id) => texts.find(id)))).toEqual([
    "unfinished",
    "gone",
    "gone",
  ]);
  const waiting = learner.use(textRepository).find("draft");
  await Promise.resolve();
  cloud.write({ do: "merge", path: "cn_articles_private/draft", data: { stable: true, title: "好" } });
  expect(await waiting).toMatchObject({ title: "好" });
});

test("who corrects a text gets its newest form, also while the app starts", async () => {
  const path = "cn_articles_private/mine";
  const { learner, cloud } = aLearner({ documents: { [path]: { ...lesson, creator: "ada" } } });
  makeObservable(cloud, { online: observable });
  runInAction(() => (cloud.online = false));
  const opening = learner.use(textRepository).findNewest("mine");
  await pause();
  cloud.documents.set(path, { ...lesson, title: "您好" });
  runInAction(() => (cloud.online = true));
  expect(await opening).toMatchObject({ title: "您好" });
});

test("the server is asked for news of a text from the phone as soon as there is a line", async () => {
  const { learner, cloud } = aLearner({
    documents: { "cn_articles_private/hers": { ...lesson, creator: "eva" } },
  });
  const texts = learner.use(textRepository);
  cloud.online = false;
  expect(await texts.find("hers")).toMatchObject({ title: "你好" });
  await expect(texts.newsOf("hers")).rejects.toThrow("unavailable");
  cloud.online = true;
  cloud.documents.set("cn_articles_private/hers", { ...lesson, creator: "eva", title: "您好" });
  expect(await texts.newsOf("hers")).toMatchObject({ title: "您好" });
  cloud.read = () => Promise.reject(new CloudError("permission-denied"));
  expect(await texts.newsOf("hers")).toBe("not-shared");
});

test("a broken correction takes no lesson off the phone, a deletion does", async () => {
  const { learner, cloud } = aLearner({ documents: { "cn_articles_lessons/12": lesson } });
  const texts = learner.use(textRepository);
  const visit = async () => {
    const found = await texts.find("12");
    await pause();
    return typeof found === "object" ? found.title : found;
  };
  await visit();
  cloud.documents.set("cn_articles_lessons/12", { ...lesson, date: "soon" });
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
  expect([lists.of("12"), lists.of("13"), lists.of("21")]).toEqual([["你好"], undefined, undefined]);
  learner.settings.change({ hsk: 2 });
  await Promise.resolve();
  expect([lists.of("12"), lists.of("21")]).toEqual([["你好"], ["方便"]]);
  await learner.close();
});

test("a language pack is told of as soon as some of it has come, and not where the browser can't load it", async () => {
  const target = new EventTarget();
  const create = (options: { monitor?: (target: EventTarget) => void }) => {
    options.monitor?.(target);
    return new Promise<never>(() => {});
  };
  const translations = new Translations(aLearner().learner, {
    availability: async () => "downloadable",
    create,
  });
  void translations.prepare();
  await pause();
  const shown = [0, 0, 0.4].map((loaded) => {
    target.dispatchEvent(Object.assign(new Event("downloadprogress"), { loaded }));
    return translations.loaded;
  });
  expect(shown).toEqual([undefined, undefined, 0.4]);
  translations.close();
});

test("missing translations of one's own article are filled in as soon as the browser can, those of others are not", async () => {
  const sentences = [line, { ...line, id: "bbb", translation: "you · good", failed: true }];
  const text = { ...lesson, sentences, creator: "ada" };
  const translateArticle = vi.fn<(argument: unknown) => null>(() => null);
  const documents = {
    "cn_articles_private/mine": text,
    "cn_articles_private/hers": { ...text, creator: "eva" },
  };
  const { learner } = aLearner({ documents, answers: { translateArticle } });
  const translate = async (chinese: string) => `English for ${chinese}`;
  const create = vi
    .fn<() => Promise<{ translate: typeof translate }>>(async () => ({ translate }))
    .mockRejectedValueOnce(new Error("Not now"));
  const translations = new Translations(learner, { availability: async () => "available", create });
  const completed = async (id: string) => {
    const found = await learner.use(textRepository).find(id);
    const { sentences: lines } = await translations.completed(found as LearningText);
    return lines[1]?.translation;
  };
  expect(await completed("mine")).toBe("you · good");
  expect([await completed("mine"), await completed("hers")]).toEqual(["English for 你好", "you · good"]);
  expect(translateArticle.mock.calls).toEqual([[{ id: "mine", translations: { bbb: "English for 你好" } }]]);
});

test("a translator that never gets ready holds up no text", async () => {
  const sentences = [{ ...line, failed: true }];
  const documents = { "cn_articles_private/mine": { ...lesson, sentences, creator: "ada" } };
  const { learner } = aLearner({ documents });
  const create = () => new Promise<never>(() => {});
  const translations = new Translations(learner, { availability: async () => "downloadable", create });
  void translations.prepare();
  const text = (await learner.use(textRepository).find("mine")) as LearningText;
  const opened = Promise.race([translations.completed(text), new Promise((end) => setTimeout(end, 500))]);
  expect(await opened).toBe(text);
});
