import { expect, test, vi } from "vitest";
import { DAY, pause } from "../../rules/time.ts";
import { aLearner } from "../testing/index.ts";

const row = (head: string, day: string, title: string) => [head, `About ${title}`, day, title];

const documents = {
  "app_info/lessons_1": {
    "0": {
      "8031": row("3|1|2", "20270131", "猫"),
      "8032": row("3|1|2", "20270128", "狗"),
      "8033": row("3|1|2", "20270201", "明天"),
      "8034": ["nonsense"],
    },
  },
  "app_info/lessons_2": { "0": { "9001": row("3|2|2", "20270130", "茶") } },
  "users/ada/articles/private_1": {
    "0": { p1: row("3|1|2", "20270130", "我"), p2: row("3|1|2", "20270130", "你") },
  },
  "users/ada/articles/shared_1": {
    "0": { s1: row("3|2|2|0|1|bob", "20270129", "朋友"), s2: row("3|1|2|0|1|bob", "20270129", "老师") },
  },
  "users/ada/private/shared_articles_by_link": { "0": ["gone", "s2"] },
};

const ids = (entries: readonly { id: string }[] | undefined) => entries?.map(({ id }) => id);

test("each list in its order: what was written last comes first, nothing of tomorrow, one broken row costs only itself", async () => {
  let now = Date.parse("2027-01-31T12:00:00");
  const { learner } = aLearner({ documents, now: () => now });
  await learner.ready;
  const { textLists } = learner;
  expect(ids(textLists.lessons)).toEqual(["8031", "8032"]);
  expect(ids(textLists.own)).toEqual(["p2", "p1"]);
  expect(ids(textLists.shared)).toEqual(["s2", "s1"]);
  expect(textLists.unread).toEqual({ lessons: 1, own: 0, shared: 2 });
  const { selectedTopics } = learner.preferences.value;
  learner.preferences.change({ selectedTopics: [] });
  expect([textLists.chosenLessons, textLists.unread.lessons]).toEqual([[], 0]);
  learner.preferences.change({ selectedTopics });
  learner.textProgress.change({ textId: "s1", hskLevel: 1, learningTextType: "shared" }, {});
  expect([textLists.unread.shared, textLists.isNew(textLists.shared![1]!)]).toEqual([1, false]);
  learner.textProgress.change({ textId: "8031", hskLevel: 1, learningTextType: "lesson" }, {});
  expect(textLists.unread.lessons).toBe(0);
  now += DAY;
  learner.clock.look();
  expect(ids(textLists.lessons)).toEqual(["8033", "8031", "8032"]);
  learner.settings.change({ hsk: 2 });
  await Promise.resolve();
  expect(ids(textLists.lessons)).toEqual(["9001"]);
  await learner.close();
});

test("favourites of all kinds stand in one list, newest first", async () => {
  let now = Date.parse("2027-01-31T12:00:00");
  const { learner, cloud } = aLearner({ documents, now: () => now });
  await learner.ready;
  for (const [textId, learningTextType] of [
    ["s1", "shared"],
    ["8031", "lesson"],
    ["s2", "shared"],
  ] as const) {
    now += 1000;
    learner.textProgress.setFavorite({ textId, hskLevel: 1, learningTextType }, true);
  }
  expect(ids(learner.textLists.favourites)).toEqual(["8031", "s2", "s1"]);

  // One from somebody's profile stood in no list before.
  const line = { id: "l1", group_id: "g1", t_simplified: ["茶"], t_pinyin: ["chá"] };
  cloud.documents.set("cn_articles_private/s9", { date: "2027-01-31", creator: "bob", sentences: [line] });
  const found = { textId: "s9", hskLevel: 1, learningTextType: "shared", creator: "bob" } as const;
  learner.textLists.keepMarked(found);
  learner.textProgress.setFavorite(found, true);
  await vi.waitFor(() => expect(ids(learner.textLists.favourites)).toContain("s9"));
  await learner.close();
});

test("a text whose link was opened stays in the list, though an older question is answered later", async () => {
  const line = { id: "l1", group_id: "g1", t_simplified: ["茶"], t_pinyin: ["chá"] };
  const text = { date: "2027-01-30", creator: "bob", sentences: [line] };
  const { learner, cloud } = aLearner({
    documents: {
      "cn_articles_private/a": text,
      "cn_articles_private/b": text,
      "users/ada/private/shared_articles_by_link": { "0": ["a"] },
    },
  });
  let answerFirst = () => {};
  const first = new Promise<void>((resolve) => (answerFirst = resolve));
  const read = vi.spyOn(cloud, "read").mockImplementationOnce(() => first.then(() => text));
  await vi.waitFor(() => expect(read).toHaveBeenCalledOnce());
  learner.textLists.keepLinked("b");
  await vi.waitFor(() => expect(ids(learner.textLists.linked)).toEqual(["a", "b"]));
  answerFirst();
  await pause();
  expect(ids(learner.textLists.linked)).toEqual(["a", "b"]);

  // Its author takes it back: it keeps its place until a tap tells why.
  cloud.documents.delete("cn_articles_private/a");
  const later = aLearner({ documents: Object.fromEntries(cloud.documents) }).learner;
  await vi.waitFor(() => expect(ids(later.textLists.linked)).toEqual(["a", "b"]));
  await Promise.all([learner.close(), later.close()]);
});
