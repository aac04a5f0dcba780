import { expect, test } from "vitest";
import type { ExerciseType } from "../records/codes.ts";
import { MINUTE, HOUR, DAY } from "../time.ts";
import { newWordProgress, type WordProgress } from "./wordProgress.ts";
import { answerWord } from "./wordSchedule.ts";

const NOW = 1000 * DAY;

const answer = (word: WordProgress | undefined, isCorrect: boolean, exercise: ExerciseType = "flashCard") =>
  answerWord(word, { word: "吃", hskLevel: 1, exercise, isCorrect }, NOW);

/** A word that reached its level so many days ago. */
const onLevel = (userWordLevel: number, daysAgo: number, more: Partial<WordProgress> = {}): WordProgress => {
  const levels = Array.from({ length: userWordLevel + 1 }, () => 3);
  return {
    ...newWordProgress("吃", 1, NOW - 300 * DAY, userWordLevel),
    correctAtLevel: levels,
    inCorrectAtLevel: levels.map(() => 0),
    levelReachedDate: levels.map(() => NOW - daysAgo * DAY),
    nextTraining: NOW - HOUR,
    ...more,
  };
};

test("the first right answer starts a word, a wrong one doesn't", () => {
  expect(answer(undefined, true)).toMatchObject({
    userWordLevel: 0,
    correctAtLevel: [1],
    inCorrectAtLevel: [0],
    levelReachedDate: [NOW],
    qualifyingCorrect: 0,
    nextTraining: NOW + 10 * MINUTE,
  });
  expect(answer(undefined, false)).toMatchObject({
    userWordLevel: -2,
    exercisesIncorrect: { flashCard: 1 },
    lastExercise: ["flashCard"],
    nextTraining: NOW + 10 * MINUTE,
  });
});

test("only the last two exercises are remembered, and matching is none of them", () => {
  const word = ["flashCard", "selectCharWithIcon", "matchCharsWithPinyin", "selectCharWithAudio"].reduce(
    (before: WordProgress | undefined, exercise) => answer(before, true, exercise as ExerciseType),
    undefined,
  );
  expect(word?.lastExercise).toEqual(["selectCharWithIcon", "selectCharWithAudio"]);
  expect(word?.exercisesCorrect).toMatchObject({ matchCharsWithPinyin: 1 });
});

test("a word rises after its wait, with two right answers and few mistakes", () => {
  const ready = onLevel(2, 5, {
    qualifyingCorrect: 1,
    correctAtLevel: [3, 3, 16],
    inCorrectAtLevel: [0, 0, 3],
  });
  expect(answer(ready, true)).toMatchObject({
    userWordLevel: 3,
    correctAtLevel: [3, 3, 17, 0],
    nextTraining: NOW + 8 * DAY,
    qualifyingCorrect: 0,
  });
  expect(answer({ ...ready, qualifyingCorrect: 0 }, true)).toMatchObject({
    userWordLevel: 2,
    nextTraining: NOW + 6 * HOUR,
  });
  expect(answer(ready, false)).toMatchObject({ userWordLevel: 2, nextTraining: NOW + 2 * HOUR });
});

test("after its wait and two right answers a word with many mistakes begins its level again", () => {
  const shaky = onLevel(2, 5, {
    qualifyingCorrect: 1,
    correctAtLevel: [3, 3, 5],
    inCorrectAtLevel: [0, 0, 9],
  });
  expect(answer({ ...shaky, studyFulfilled: true }, true)).toMatchObject({
    userWordLevel: 2,
    correctAtLevel: [3, 3, 0],
    inCorrectAtLevel: [0, 0, 0],
    levelReachedDate: [expect.any(Number), expect.any(Number), NOW],
    qualifyingCorrect: 0,
    nextTraining: NOW + 4 * DAY,
    studyFulfilled: true,
  });
  expect(answer(shaky, false)).toMatchObject({ userWordLevel: 2, inCorrectAtLevel: [0, 0, 10] });
});

test("a word that knows its level waits for the end of the wait", () => {
  expect(answer(onLevel(2, 1), true).nextTraining).toBe(NOW + 3 * DAY);
});

test("a wrongly written character counts as no mistake of its level", () => {
  const word = answer(onLevel(2, 1), false, "writeCharWithPinyinAndEnglish");
  expect(word).toMatchObject({
    inCorrectAtLevel: [0, 0, 0],
    exercisesIncorrect: { writeCharWithPinyinAndEnglish: 1 },
  });
});

test("after a fall from the upper levels the old dates are not read again", () => {
  const fallen = answer(onLevel(6, 70, { qualifyingCorrect: 1 }), false);
  expect(fallen).toMatchObject({
    userWordLevel: 4,
    qualifyingCorrect: 0,
    correctAtLevel: [3, 3, 3, 3, 0],
    nextTraining: NOW + 2 * HOUR,
  });
  expect(fallen.levelReachedDate).toHaveLength(5);
  expect(fallen.levelReachedDate[4]).toBe(NOW);

  // A record from before this was so: lists that are longer than its level.
  const old = { ...onLevel(6, 70), userWordLevel: 4, levelReachedDate: Array(7).fill(NOW - 17 * DAY) };
  const risen = answer({ ...old, qualifyingCorrect: 1 }, true);
  expect(risen).toMatchObject({ userWordLevel: 5, correctAtLevel: [3, 3, 3, 3, 4, 0] });
  expect(risen.levelReachedDate[5]).toBe(NOW);
});

test("the top level stays and comes back after 128 days", () => {
  expect(answer(onLevel(7, 129), true)).toMatchObject({ userWordLevel: 7, nextTraining: NOW + 128 * DAY });
});

test.each([NOW + 29 * DAY, NOW - HOUR])(
  "a word of the upper levels that was asked early, or got a star, is done until its wait ends",
  (nextTraining) =>
    expect(answer(onLevel(5, 3, { nextTraining }), true)).toMatchObject({
      userWordLevel: 5,
      nextTraining: NOW + 29 * DAY,
    }),
);
