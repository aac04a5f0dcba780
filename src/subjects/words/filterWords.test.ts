import { expect, test } from "vitest";
import { newWordProgress } from "../../rules/words/wordProgress.ts";
import {
  inLevelOrder,
  EVERYTHING,
  ownWords,
  passesFilter,
  type ListedWord,
  type WordFilter,
} from "./filterWords.ts";

const aWord = (word: string, level: number, userWordLevel?: number, saved = false): ListedWord => ({
  word,
  hskLevel: level,
  ...(userWordLevel !== undefined && {
    progress: { ...newWordProgress(word, level, 0, userWordLevel), saved },
  }),
});
const words = [
  aWord("new", 1),
  aWord("read", 1, -1),
  aWord("saved", 0, -2, true),
  aWord("first", 2, 0),
  aWord("fifth", 2, 4),
  aWord("eighth", 7, 7, true),
];
const only = (position: number, of: number) => Array.from({ length: of }, (_, index) => index === position);

test.each<[string, Partial<WordFilter>, string[]]>([
  ["everything", {}, ["new", "read", "saved", "first", "fifth", "eighth"]],
  ["not studied yet", { wordLevels: only(0, 6) }, ["new", "read", "saved"]],
  ["the highest levels together", { wordLevels: only(5, 6) }, ["fifth", "eighth"]],
  ["words without an HSK level", { hskLevels: only(7, 8) }, ["saved"]],
  ["saved ones", { savedOnly: true }, ["saved", "eighth"]],
])("filters %s", (_, filter, expected) => {
  const found = words.filter((word) => passesFilter(word, { ...EVERYTHING, ...filter }));
  expect(found.map(({ word }) => word)).toEqual(expected);
});

test("own words stand by the time they were taken up, others by level", () => {
  const records = [1, 3, 2].map((start) => ({
    ...newWordProgress(`w${start}`, 1, 0),
    currentLearningStart: start,
  }));
  expect(ownWords(records).map(({ word }) => word)).toEqual(["w3", "w2", "w1"]);
  const starred = ownWords(records, new Map([["w3", 0]]));
  expect(
    starred.map(({ word }) => word),
    "another tap finds its star again",
  ).toEqual(["w2", "w1", "w3"]);
  expect(inLevelOrder(words).map(({ word }) => word)).toEqual([
    "new",
    "read",
    "first",
    "fifth",
    "eighth",
    "saved",
  ]);
});
