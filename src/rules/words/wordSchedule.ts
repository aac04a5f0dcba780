/**
 * Spaced repetition: when a word comes back. A word climbs from level 0 to 7 and waits longer on each; right answers
 * count towards the next level only after the wait. A mistake on the upper levels brings it back to level 4.
 */

import { sum } from "../lists.ts";
import type { ExerciseType } from "../records/codes.ts";
import { MINUTE, HOUR, DAY } from "../time.ts";
import { involves } from "./exercises.ts";
import { newWordProgress, type WordProgress } from "./wordProgress.ts";

/** What it takes to leave each level: the wait, the share of right answers, and how many after the wait. */
export const WORD_LEVELS = [
  { days: 1, accuracy: 0.7, answers: 2 },
  { days: 2, accuracy: 0.7, answers: 2 },
  { days: 4, accuracy: 0.8, answers: 2 },
  { days: 8, accuracy: 0.8, answers: 2 },
  { days: 16, accuracy: 0.8, answers: 2 },
  { days: 32, accuracy: 0.9, answers: 1 },
  { days: 64, accuracy: 0.9, answers: 1 },
  { days: 128, accuracy: 0.9, answers: 1 },
] as const;
const TOP = WORD_LEVELS.length - 1;
/** Until a word that is being learned comes again. */
const FIRST_WAIT = 10 * MINUTE;
/** Until one does that was studied well enough, by the last answer to it. `LONG_REST` of texts lies between the two. */
const [WAIT_AFTER_RIGHT, WAIT_AFTER_MISTAKE] = [6 * HOUR, 2 * HOUR];
/** The highest level that people see; above it a word only rests longer. */
export const TOP_SHOWN_LEVEL = 4;
export const SHOWN_LEVELS = Array.from({ length: TOP_SHOWN_LEVEL + 1 }, (_, level) => level);
/** Below 0 for a word that isn't studied yet. */
export const shownLevel = (word: Pick<WordProgress, "userWordLevel"> | undefined) =>
  Math.min(word?.userWordLevel ?? -1, TOP_SHOWN_LEVEL);
/** From the level above this one on, a single right answer raises a word and a single mistake brings it back here. */
const SAFE = 4;

const rulesOf = (level: number) => WORD_LEVELS[Math.min(level, TOP)] ?? WORD_LEVELS[0];
const waitOf = (level: number) => rulesOf(level).days * DAY;

interface Answer {
  readonly word: string;
  readonly hskLevel: number;
  readonly exercise: ExerciseType;
  readonly isCorrect: boolean;
}

/** Studied well enough for the text or the day that the word belongs to. */
function isStudyFulfilled({ correctAtLevel, inCorrectAtLevel }: WordProgress) {
  const right = sum(correctAtLevel);
  const share = right / (right + sum(inCorrectAtLevel));
  return (right >= 2 && share >= 0.7) || (right >= 6 && share >= 0.55) || right >= 10;
}

/** Enough answers were right on the level where the word is. */
export function isAccurate({ correctAtLevel, inCorrectAtLevel, userWordLevel }: WordProgress) {
  const right = correctAtLevel[userWordLevel] ?? 0;
  const all = right + (inCorrectAtLevel[userWordLevel] ?? 0);
  return all > 0 && right / all >= rulesOf(userWordLevel).accuracy;
}

/** The moment from which right answers count towards the next level. */
export const waitEnds = ({ levelReachedDate, learningStart, userWordLevel }: WordProgress) =>
  (levelReachedDate[userWordLevel] ?? learningStart) + waitOf(userWordLevel);

/** Cuts a list to the levels that a word has reached, and fills gaps. */
const upTo = <T>(level: number, list: readonly T[], missing: T) =>
  Array.from({ length: level + 1 }, (_, index) => list[index] ?? missing);

/** Puts a word on a level as if it had just arrived there. What older records hold beyond it is forgotten. */
function arrive(word: WordProgress, level: number, now: number): WordProgress {
  return {
    ...word,
    userWordLevel: level,
    qualifyingCorrect: 0,
    correctAtLevel: [...upTo(level, word.correctAtLevel, 0).slice(0, level), 0],
    inCorrectAtLevel: [...upTo(level, word.inCorrectAtLevel, 0).slice(0, level), 0],
    levelReachedDate: [...upTo(level, word.levelReachedDate, null).slice(0, level), now],
  };
}

/** On the next level, or on the same one again: the word waits as long as the level says. */
const begin = (word: WordProgress, level: number, now: number): WordProgress => ({
  ...arrive(word, level, now),
  nextTraining: now + waitOf(level),
});

function fall(word: WordProgress, now: number): WordProgress {
  const fallen = arrive(word, SAFE, now);
  // The mistakes of that level stay: the word has to make good for them.
  const inCorrectAtLevel = upTo(SAFE, word.inCorrectAtLevel, 0);
  return withNextTraining({ ...fallen, inCorrectAtLevel }, false, now);
}

function withNextTraining(word: WordProgress, isCorrect: boolean, now: number): WordProgress {
  const nextTraining = () => {
    const isWaiting = (word.correctAtLevel[word.userWordLevel] ?? 0) >= 3 && waitEnds(word) >= now;
    if (isCorrect && isWaiting && isAccurate(word)) return Math.max(waitEnds(word), word.nextTraining + DAY);
    if (isStudyFulfilled(word)) return now + (isCorrect ? WAIT_AFTER_RIGHT : WAIT_AFTER_MISTAKE);
    return now + FIRST_WAIT;
  };
  return { ...word, nextTraining: nextTraining() };
}

const addTo = (counts: readonly number[], index: number) => counts.with(index, (counts[index] ?? 0) + 1);

/** The answer to a word that stands on a level. */
function answerOnLevel(before: WordProgress, { isCorrect, exercise }: Answer, now: number): WordProgress {
  const level = Math.min(before.userWordLevel, TOP);
  const right = upTo(level, before.correctAtLevel, 0);
  const wrong = upTo(level, before.inCorrectAtLevel, 0);
  // Anyone who writes a character wrong still knows the word.
  const countsAsWrong = !isCorrect && !involves(exercise, "writing");
  const hasWaited = waitEnds(before) < now;
  const word: WordProgress = {
    ...before,
    userWordLevel: level,
    correctAtLevel: isCorrect ? addTo(right, level) : right,
    inCorrectAtLevel: countsAsWrong ? addTo(wrong, level) : wrong,
    qualifyingCorrect: before.qualifyingCorrect + (isCorrect && hasWaited ? 1 : 0),
  };
  const isReady = isCorrect && hasWaited && word.qualifyingCorrect >= rulesOf(level).answers;
  const mayRise = isReady && isAccurate(word);
  if (level <= SAFE) {
    if (!isReady) return withNextTraining(word, isCorrect, now);
    // To make good for every mistake would take so many answers that no time is left for new words.
    return begin(word, mayRise ? level + 1 : level, now);
  }
  if (!isCorrect) return fall(word, now);
  // Asked before its time: who gives a word a star has it at once, and then again when its wait is over.
  if (!mayRise) return { ...word, nextTraining: Math.max(word.nextTraining, waitEnds(word)) };
  return level === TOP ? { ...word, nextTraining: now + waitOf(TOP) } : begin(word, level + 1, now);
}

function countAnswer(word: WordProgress, { exercise, isCorrect }: Answer): WordProgress {
  const counter = isCorrect ? "exercisesCorrect" : "exercisesIncorrect";
  const counted = {
    ...word,
    [counter]: { ...word[counter], [exercise]: (word[counter][exercise] ?? 0) + 1 },
  };
  // Matching shows many words at once and says little about the kind that suits one of them.
  if (involves(exercise, "pairs")) return counted;
  return {
    ...counted,
    lastExercise: [...word.lastExercise, exercise].slice(-2),
    lastExerciseIsCorrect: [...word.lastExerciseIsCorrect, isCorrect].slice(-2),
  };
}

/** The record of a word after an answer. A word's first right answer brings it to level 0. */
export function answerWord(before: WordProgress | undefined, answer: Answer, now: number): WordProgress {
  const word = countAnswer(before ?? newWordProgress(answer.word, answer.hskLevel, now), answer);
  const isStarted = word.userWordLevel >= 0;
  if (!isStarted && !answer.isCorrect) return { ...word, nextTraining: now + FIRST_WAIT };
  const answered = answerOnLevel(isStarted ? word : arrive(word, 0, now), answer, now);
  // Beginning a level again forgets its answers, but no right answer takes back what was fulfilled.
  const wasFulfilled = answer.isCorrect && word.studyFulfilled;
  return { ...answered, studyFulfilled: wasFulfilled || isStudyFulfilled(answered) };
}
