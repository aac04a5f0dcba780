/*
 * Checks which reading of a word metWords gives back when lessons read it differently. The
 * documents hold lessons and the learner's progress in them; the tests then ask for the word with
 * the cloud in reach or out of it, and count what is read from the cloud.
 */
import { expect, test, vi } from "vitest";
import { aWord } from "../../rules/testing/index.ts";
import { aLearner } from "../testing/index.ts";
import { metWords } from "./metWords.ts";

/**
 * The characters and their pinyin are parallel lists, here with one entry each.
 */
const line = (id: string, pinyin: string) => ({
  id,
  group_id: id,
  t_simplified: ["长"],
  t_pinyin: [pinyin],
});
const aLesson = (pinyin: string) => ({
  title: "A lesson",
  date: "2027-01-30",
  hsk: 1,
  words: ["长"],
  sentences: [line("a", pinyin)],
});
/**
 * The later nextTraining marks the lesson that was practised last.
 */
const practised = (textId: string, nextTraining: number) => ({
  [`cn_articles_user_progress/ada_${textId}`]: {
    text_id: textId,
    level: 1,
    words: ["长"],
    next_training: nextTraining,
    user_id: "ada",
  },
});

/**
 * One character with two readings; which English word comes out shows which reading was chosen.
 */
const long = aWord("长", "cháng", "long", {
  readings: {
    cháng: { pinyin: "cháng", entries: [{ english: "long" }] },
    zhǎng: { pinyin: "zhǎng", entries: [{ english: "to grow" }] },
  },
});

test("a word comes back as the lesson read it that was practised last", async () => {
  const lessons = {
    "cn_articles_lessons/11": { text_id: "11", ...aLesson("cháng") },
    "cn_articles_lessons/12": { text_id: "12", ...aLesson("zhǎng") },
  };
  // Each case gets a learner of its own, so nothing remembered from one can decide the next.
  const asMet = async (documents: object) => {
    const { learner } = aLearner({ documents: { ...lessons, ...documents } });
    await learner.ready;
    const { primary } = await learner.use(metWords).asMet(long);
    await learner.close();
    return primary.english;
  };
  // Both lessons exist, but without progress in either the word keeps its own first reading.
  expect(await asMet({})).toBe("long");
  expect(await asMet({ ...practised("11", 1000), ...practised("12", 2000) })).toBe("to grow");
  // The same lessons with the times swapped: the time decides, not the order or the number of the
  // lesson.
  expect(await asMet({ ...practised("11", 2000), ...practised("12", 1000) })).toBe("long");
  // A lesson that nobody can read any more.
  expect(await asMet(practised("13", 3000))).toBe("long");
});

test("a phone that never opened the lesson keeps the reading for the next tunnel", async () => {
  const { learner, cloud } = aLearner({
    documents: {
      "cn_articles_lessons/12": { text_id: "12", ...aLesson("zhǎng") },
      ...practised("12", 2000),
      "learning_words/ada | 长": { simplified: "长", userWordLevel: 1, user_id: "ada" },
    },
  });
  await learner.ready;
  const met = learner.use(metWords);
  await met.fetchAhead({ briefDetails: async (words) => (words.includes("长") ? [long] : []) });
  // From here on only what fetchAhead left on the phone can tell that the lesson read it as zhǎng.
  cloud.reachable = false;
  expect((await met.asMet(long)).primary.english).toBe("to grow");
  await learner.close();
});

test("an own article comes ahead once, however many of its words come back", async () => {
  // The words come last so that they replace the single one from aLesson.
  const own = { text_id: "own", ...aLesson("zhǎng"), creator: "ada", stable: true, words: ["长", "行"] };
  const { learner, cloud } = aLearner({
    documents: {
      "cn_articles_private/own": own,
      "cn_articles_user_progress/ada_own": { text_id: "own", level: 1, words: ["长", "行"], user_id: "ada" },
      "learning_words/ada | 长": { simplified: "长", userWordLevel: 1, user_id: "ada" },
      "learning_words/ada | 行": { simplified: "行", userWordLevel: 1, user_id: "ada" },
    },
  });
  await learner.ready;
  // Watched only after the learner is ready, so that reads at the start don't count.
  const read = vi.spyOn(cloud, "read");
  await learner.use(metWords).fetchAhead({ briefDetails: async () => [long, { ...long, word: "行" }] });
  // Two words come back from the same article, yet it is read a single time.
  expect(read.mock.calls).toEqual([["cn_articles_private/own"]]);
  await learner.close();
});
