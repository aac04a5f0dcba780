import { expect, test, vi } from "vitest";
import { aWord } from "../../rules/testing/index.ts";
import type { DictionaryOnPhone } from "../../storage/dictionary/index.ts";
import { aLearner } from "../testing/index.ts";
import { illustrated, WordPictures } from "./wordPictures.ts";
import { WordRepository } from "./wordRepository.ts";

const missing = () => Promise.reject(new Error("no connection"));

function repository(
  dictionary: Partial<Record<keyof DictionaryOnPhone, () => Promise<unknown>>>,
  documents = {},
) {
  const { learner, reported, cloud } = aLearner({ documents });
  const words = new WordRepository(
    learner.surroundings,
    {
      levels: async () => new Map([["好", 1]]),
      open: async () => true,
      prepare: async () => {},
      close() {},
      ...dictionary,
    } as unknown as DictionaryOnPhone,
    { load: async () => undefined },
    learner.wordProgress,
    0,
  );
  return { words, reported, cloud };
}

const good = { simplified: "好", traditional: "好", primary: { english: "good" } };

test("the server's word goes before the phone's, and a broken one is no word", async () => {
  const onPhone = { word: "好", traditional: "好", primary: { english: "good (phone)" } };
  const dictionary = { details: async () => onPhone };
  const { words, reported } = repository(dictionary, { "words/好": good, "words/坏": { rank: 3 } });
  expect((await words.complete("好"))?.primary.english).toBe("good");
  expect((await words.complete("坏"))?.primary.english).toBe("good (phone)");
  expect(reported).not.toHaveLength(0);
});

test("a word that was opened keeps its examples in a tunnel", async () => {
  const example = {
    sentence_id: "s1",
    simplified: ["很", "好"],
    pinyin: ["hěn", "hǎo"],
    english: "Very good",
  };
  const { words, cloud } = repository(
    { details: async () => undefined },
    { "words/好": { ...good, sentences: { hsk1: { s1: example } } } },
  );
  const opened = await words.complete("好");
  expect(opened?.sentences).toHaveLength(1);
  cloud.reachable = false;
  expect(await words.complete("好")).toEqual(opened);
});

test("a phone without the dictionary asks the server", async () => {
  const { words } = repository({ details: missing, levels: missing }, { "words/好": good });
  expect((await words.details("好"))?.traditional).toBe("好");
  expect(await words.details("坏")).toBeUndefined();
});

test("levels come by themselves", async () => {
  const { words } = repository({});
  await vi.waitFor(() => expect(words.levels?.get("好")).toBe(1));
  words.close();
});

test("a word gets its picture as soon as there is one to be had", async () => {
  const file = { words: { 茶: 0 }, drawings: ["<path/>"] };
  const all = vi.fn<() => Promise<typeof file>>().mockRejectedValueOnce(new Error("no connection"));
  all.mockResolvedValue(file);
  const source = { isHere: () => true, all, one: missing };
  const pictures = new WordPictures(aLearner().learner.surroundings, source);
  const tea = aWord("茶", "chá", "tea");
  await expect(pictures.of("茶")).rejects.toThrow("no connection");
  expect(illustrated(tea, await pictures.of("茶")).icon).toMatchObject({ definition: "tea", pinyin: "chá" });
  expect(await pictures.of("constructor")).toBeUndefined();
  expect(all).toHaveBeenCalledTimes(2);
});

test("on a new phone a picture comes alone, and all others for the next tunnel", async () => {
  vi.useFakeTimers();
  const file = { words: { 茶: 0, 咖啡: 1 }, drawings: ["<path/>", "<circle/>"] };
  const one = vi.fn<(word: string) => Promise<string>>().mockResolvedValueOnce("<path/>");
  one.mockRejectedValue(new Error("no connection"));
  const all = vi.fn<() => Promise<typeof file>>().mockResolvedValue(file);
  const pictures = new WordPictures(aLearner().learner.surroundings, { isHere: () => false, all, one });
  const tea = await pictures.of("茶");
  expect(tea?.svg).toContain("<path/>");
  expect(all).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(5_000);
  expect((await pictures.of("咖啡"))?.svg).toContain("<circle/>");
  expect(await pictures.of("茶")).toEqual(tea);
  vi.useRealTimers();
});
