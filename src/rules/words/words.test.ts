import { expect, test } from "vitest";
import { sentencesFor, wordDetails } from "./words.ts";

const eat = {
  simplified: "吃",
  traditional: "吃",
  rank: 40,
  hsk: 1,
  primary: { english: "to eat", pinyin: "chī" },
  pinyin: { chī: { pinyin: "chī", traditional: [null], entries: [{ english: "to eat" }] } },
  lead: { translations: { bite: 3, meal: 5, eat: 5 }, pos_tag: "v" },
  word_components: [{ word: "口", pinyin: "kǒu", def: ["mouth", "opening"] }],
  sentences: {
    hsk1: {
      a: { sentence_id: "a", simplified: ["吃", "吧"], pinyin: ["chī", "ba"], english: "Eat!", hsk: 1 },
    },
    hsk2: { b: { sentence_id: "b", simplified: ["吃"], pinyin: ["chī"], hsk: 2 }, c: { hsk: 2 } },
  },
};

test("a word's document reads in full and keeps well on the phone", () => {
  const faults: string[] = [];
  const word = wordDetails.fromCloud(eat, (fault) => faults.push(fault));
  if (!word) throw new Error("The word was not read");
  expect(word.lead).toEqual({ english: "eat", tag: "v", word: "吃" });
  expect(word.components?.[0]?.definition).toBe("mouth. opening");
  expect(sentencesFor(word, 2).map(({ sentenceId }) => sentenceId)).toEqual(["a"]);
  // One spoiled sentence and one empty traditional form were left out, nothing else.
  expect(faults.filter((fault) => fault.includes("entry"))).toHaveLength(2);

  const none = () => expect.unreachable();
  expect(wordDetails.fromPhone(wordDetails.toPhone(word), none)).toEqual(word);
  expect(wordDetails.fromCloud(wordDetails.toCloud(word), none)).toEqual(word);
});

test("a word without its main sense is no word", () => {
  const { primary: _, ...broken } = eat;
  expect(wordDetails.fromCloud(broken, () => {})).toBeUndefined();
});

test("a bare word takes five fields on the phone", () => {
  const bare = {
    word: "一",
    traditional: "一",
    primary: {},
    readings: {},
    rank: 1,
    hskLevel: 0,
    isComplete: false,
  };
  expect(Object.keys(wordDetails.toPhone(bare))).toEqual(["0", "1", "2", "4", "5"]);
});
