import { expect, test } from "vitest";
import { isDue, newWordProgress, wordProgress, wordProgressFromDocument } from "./wordProgress.ts";

const none = () => expect.unreachable();
const NOW = 1_000_000;
const read = (document: object) => wordProgressFromDocument({ simplified: "吃", ...document }, NOW, none);

test("a document keeps everything, also an empty place among the dates", () => {
  const word = {
    ...newWordProgress("吃", 1, NOW),
    levelReachedDate: [5, null, 7],
    exercisesCorrect: { flashCard: 2 },
    lastExercise: ["flashCard", "completed"],
  } as const;
  expect(wordProgress.toCloud(word)).toMatchObject({ exercisesCorrect: { flashCard: 2 } });
  expect(wordProgress.fromCloud(wordProgress.toCloud(word), none)).toEqual(word);
});

test("a bare document is a word that is due now and on no level", () => {
  expect(read({})).toMatchObject({ nextTraining: NOW, userWordLevel: -1, correctAtLevel: [], saved: false });
  expect(read({ userWordLevel: "3", lastExercise: "flashCard", lastExerciseIsCorrect: true })).toMatchObject({
    userWordLevel: 3,
    lastExercise: ["flashCard"],
    lastExerciseIsCorrect: [true],
  });
});

test.each([
  [12, 4, 4, [3, 3, 3, 3, 0], [2, 0, 0, 0, 0]],
  [21, 1, 4, [3, 3, 3, 3, 3], [0, 0, 0, 0, 0]],
  [5, 5, 0, [5], [5]],
  [0, 0, 0, [0], [0]],
])("the old counters %i right and %i wrong give word level %i", (right, wrong, level, correct, incorrect) => {
  expect(read({ timesCorrect: right, timesIncorrect: wrong })).toMatchObject({
    userWordLevel: level,
    correctAtLevel: correct,
    inCorrectAtLevel: incorrect,
    levelReachedDate: correct.map(() => NOW),
  });
});

test.each([
  ["studied", { userWordLevel: 0 }, true],
  ["only met while reading", { userWordLevel: -1 }, false],
  ["saved and never practised", { saved: true }, true],
  ["studied, without a level, no longer saved", { userWordLevel: 2, hskLevel: 0 }, false],
  ["studied, with time left", { userWordLevel: 2, nextTraining: NOW + 9 }, false],
])("due or not: a word %s", (_, change, due) => {
  expect(isDue({ ...newWordProgress("吃", 1, NOW), ...change }, NOW + 1)).toBe(due);
});
