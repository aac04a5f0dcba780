/** Which words a training practises. Six at a time, those that need it first. */

import { type Chance, shuffled } from "../../../rules/chance.ts";
import { isDue, isStudied, type WordProgress } from "../../../rules/words/wordProgress.ts";
import { isShort } from "./answerMeanings.ts";

export const WORDS_IN_SESSION = 6;

export type ProgressOf = (word: string) => WordProgress | undefined;

const byDueTime = (one: WordProgress, other: WordProgress) => one.nextTraining - other.nextTraining;

const wasPractised = ({ exercisesCorrect, exercisesIncorrect }: WordProgress) =>
  Object.keys(exercisesCorrect).length + Object.keys(exercisesIncorrect).length > 0;

const isWithin = ({ hskLevel }: WordProgress, highest: number) => hskLevel > 0 && hskLevel <= highest;

/**
 * Words above the learner's level wait until they are back there. Those without one are practised with their text: its
 * author may have corrected a mistake that made them. What stands on the learner's own list always comes.
 */
const isAsked = (word: WordProgress, hskLevel: number) =>
  isShort(word.simplified) && (word.saved || (isWithin(word, hskLevel) && wasPractised(word)));

/** Of the words whose time has come, how many a training asks for. */
export const countDue = (due: Iterable<string>, progressOf: ProgressOf, hskLevel: number) =>
  [...due].filter((word) => {
    const record = progressOf(word);
    return record !== undefined && isAsked(record, hskLevel);
  }).length;

/** New words of the level as long as few are due, those met in a text before others; then what was practised, the longest waiting first. */
export function dueAndNewWords(
  records: ReadonlyMap<string, WordProgress>,
  levelWords: readonly string[],
  level: number,
  now: number,
): string[] {
  const all = [...records.values()];
  const practised = all.filter((word) => isAsked(word, level));
  const due = practised.filter((word) => isDue(word, now)).length;
  const isNew = (word: string) => {
    const record = records.get(word);
    return isShort(word) && (!record || (!isStudied(record) && !record.saved));
  };
  const isUnmet = (word: string) => Number(!records.has(word));
  const fresh = levelWords
    .filter(isNew)
    .toSorted((one, other) => isUnmet(one) - isUnmet(other))
    .slice(0, Math.max(0, WORDS_IN_SESSION - due));
  const candidates = (practised.length > 0 ? practised : all)
    .toSorted(byDueTime)
    .map((word) => word.simplified);
  return [...new Set([...fresh, ...candidates.filter(isShort)])];
}

/** Words that are due come first, then those that are less known or that the learner has not yet got right. */
export const compareForTraining = (now: number) => (one: WordProgress, other: WordProgress) =>
  Number(other.nextTraining < now) - Number(one.nextTraining < now) ||
  Math.max(one.userWordLevel, 1) - Math.max(other.userWordLevel, 1) ||
  Number(one.studyFulfilled) - Number(other.studyFulfilled) ||
  byDueTime(one, other);

interface ListOrder {
  readonly now: number;
  /** The learner's own list: the longest waiting come first, whatever else is known of them. */
  readonly own?: boolean;
}

/** The words of a list as trainings take them: those never practised first. */
export function wordsOfList(
  words: readonly string[],
  progressOf: ProgressOf,
  { now, own = false }: ListOrder,
): string[] {
  if (own) return wordsByDueTime(words.flatMap((word) => progressOf(word) ?? []));
  const short = [...new Set(words)].filter(isShort);
  const seen = short.flatMap((word) => progressOf(word) ?? []).toSorted(compareForTraining(now));
  return [...short.filter((word) => !progressOf(word)), ...seen.map((word) => word.simplified)];
}

/** Is there anything in a list that practising it once more would bring? */
export const hasDueOrNew = (
  words: readonly string[],
  records: Pick<ReadonlyMap<string, WordProgress>, "get">,
  now: number,
) => words.some((word) => (records.get(word)?.nextTraining ?? 0) < now);

export const wordsByDueTime = (records: readonly WordProgress[]) =>
  records
    .toSorted(byDueTime)
    .map((word) => word.simplified)
    .filter(isShort);

/** For a training that should go on although nothing was chosen. */
export const anyWords = (levelWords: readonly string[], chance: Chance) =>
  shuffled(new Set(levelWords.filter(isShort)), chance).slice(0, WORDS_IN_SESSION);
