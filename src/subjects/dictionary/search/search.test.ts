import { expect, test, vi } from "vitest";
import { ask, askAgain } from "../../../learner/asking.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import type { DictionaryEntry } from "../../../rules/dictionary/index.ts";
import { pause } from "../../../rules/time.ts";
import { wordFromEntry } from "../words/shownWord.ts";
import { RecentWords } from "./recentWords.ts";
import { SearchStore } from "./searchStore.ts";

const entry = (simplified: string, traditional = simplified) =>
  ({
    simplified,
    traditional,
    senses: [simplified],
  }) as Partial<DictionaryEntry> as DictionaryEntry;

/** A search whose answers come when the test says so. */
function slowSearch() {
  const answers = new Map<string, { give: (words: string[]) => void; fail: () => void }>();
  const store = new SearchStore({
    ask,
    search: (text) =>
      new Promise((resolve, reject) =>
        answers.set(text, {
          give: (words) => resolve(words.map((word) => entry(word))),
          fail: () => reject(new Error("offline")),
        }),
      ),
    wordsIn: async (text) => Array.from(text, (word) => entry(word)),
    entries: async (words) => words.map((word) => entry(word)),
    showSensitive: () => false,
    recent: () => ["好"],
  });
  return { store, answers };
}

test("late answers are dropped, and an empty field shows the words of before", async () => {
  const { store, answers } = slowSearch();
  await vi.waitFor(() => expect(store.entries).toEqual([entry("好")]));
  void store.type("x");
  const second = store.type("xue");
  answers.get("xue")!.give(["学"]);
  await second;
  answers.get("x")!.give(["小"]);
  await pause();
  expect(store.entries).toEqual([entry("学")]);
  await store.type("  ");
  expect(store.entries).toEqual([entry("好")]);
});

test("nothing found and no connection are told apart, and what was missing comes by itself", async () => {
  const { store, answers } = slowSearch();
  const typed = store.type("qqq");
  expect(store).toMatchObject({ hasNoMatches: false, isWaiting: true });
  answers.get("qqq")!.give([]);
  await typed;
  expect(store.hasNoMatches).toBe(true);
  expect(store.words).toHaveLength(3);
  void store.retry();
  await vi.waitFor(() => {
    answers.get("qqq")!.fail();
    expect(store).toMatchObject({ hasNoMatches: false, failed: true });
  }, 5_000);
  askAgain();
  answers.get("qqq")!.give(["去"]);
  await vi.waitFor(() => expect(store).toMatchObject({ entries: [entry("去")], failed: false }));
});

test("a sentence of which nothing begins with all is also shown word by word", async () => {
  const { store, answers } = slowSearch();
  const typed = store.type("不知道");
  answers.get("不知道")!.give(["我不知道"]);
  await typed;
  expect(store).toMatchObject({
    entries: [entry("我不知道")],
    words: Array.from("不知道", (word) => entry(word)),
  });
  const more = store.type("知");
  answers.get("知")!.give(["知道"]);
  await more;
  expect(store.words).toEqual([]);
});

test("a row tells each meaning once", () => {
  const found = {
    ...entry("行"),
    senses: ["row; line; trade", "row; line", "line of business; trade"],
    sensitive: [],
  };
  expect(wordFromEntry(found, { sensitiveWords: false, charSelection: "simplified" }).meanings).toEqual([
    "row; line; trade",
    "line of business; trade",
  ]);
});

test("51 words stay, the newest first, each once, also after a restart", async () => {
  const { learner } = aLearner();
  const recent = new RecentWords(learner.surroundings);
  await recent.ready;
  for (let word = 0; word < 60; word++) await recent.add(entry(`w${word}`));
  await recent.add(entry("w30", "v30"));
  expect(recent.words).toHaveLength(51);
  expect(recent.words.slice(0, 2)).toEqual(["w30//v30", "w59//w59"]);
  await recent.remove(entry("w59"));
  const later = new RecentWords(learner.surroundings);
  await later.ready;
  expect(later.words).toEqual(recent.words);

  // Two tabs of one browser.
  await recent.add(entry("one"));
  await later.add(entry("other"));
  const reloaded = new RecentWords(learner.surroundings);
  await reloaded.ready;
  expect(reloaded.words.slice(0, 2)).toEqual(["other//other", "one//one"]);
});
