/** The words of a text: which of them count, which come next, and how much of the text is done. */

import type { TextProgress } from "../../../rules/texts/textProgress.ts";
import { HOUR, DAY } from "../../../rules/time.ts";
import { isDue, isStudied, type WordProgress } from "../../../rules/words/wordProgress.ts";
import { isShort } from "./answerMeanings.ts";
import { compareForTraining, type ProgressOf, wordsByDueTime } from "./chooseWords.ts";

/** A text keeps at least so many words to practise. */
const FEWEST = 12;
const NEW_WORDS = 3;
/** What rests for so long the learner knows by now. After a mistake a word comes back sooner. */
const LONG_REST = 5 * HOUR;

/**
 * The words that the completion is counted from. In a long text those leave that the learner knew before, as
 * long as enough stay. `studied` are the words that were practised with this text: they always count.
 */
export function countingWords(
  words: ReadonlySet<string>,
  studied: ReadonlySet<string>,
  progressOf: ProgressOf,
  now: number,
): ReadonlySet<string> {
  const without = (from: ReadonlySet<string>, isDone: (word: WordProgress) => boolean) => {
    const left = [...from].filter((word) => {
      const record = progressOf(word);
      return !record || studied.has(word) || !isDone(record);
    });
    return left.length < FEWEST ? words : new Set(left);
  };
  if (words.size <= FEWEST) return words;
  const unknown = without(words, (word) => word.userWordLevel >= 2);
  if (unknown.size <= FEWEST) return unknown;
  return without(unknown, (word) => word.studyFulfilled && word.nextTraining > now + LONG_REST);
}

interface TextWords {
  /** Those that exercises can ask: no other word ever holds a text back. */
  readonly words: readonly string[];
  /** HSK level of each word; words without one are left out. */
  readonly levels: ReadonlyMap<string, number>;
}

/** What a text's words are to the learner now. */
export interface TextPlan {
  /** All words that can count for its completion. */
  readonly countable: ReadonlySet<string>;
  /** In the order in which trainings take them. */
  readonly toPractise: readonly string[];
  /**
   * What keeps it from being complete: words still to learn, and those learned elsewhere that are due again. In a
   * complete text those that its author has added since, and the due ones.
   */
  readonly toLearn: readonly string[];
  readonly toReview: readonly string[];
}

/** Words of the learner's level, and those of the level below that are still shaky. */
const suitsLearner = (word: WordProgress, level: number) =>
  word.saved || word.hskLevel === level || (word.hskLevel === level - 1 && word.userWordLevel <= 1);

export function planText(
  text: TextWords,
  progress: TextProgress,
  level: number,
  progressOf: ProgressOf,
  now: number,
): TextPlan {
  const all = [...new Set(text.words)].filter(isShort);
  const recordOf = (word: string) => {
    const record = progressOf(word);
    return record && isStudied(record) ? record : undefined;
  };
  const suitable = all.filter((word) => {
    const record = progressOf(word);
    const isKnown = record !== undefined && (isStudied(record) || record.saved);
    return isKnown ? suitsLearner(record, level) : text.levels.get(word) === level;
  });
  // An easy or a hard text has no words of the learner's level: then all of them are practised, to the last one.
  const isForLevel = suitable.some((word) => text.levels.get(word) === level);
  const countable = new Set(isForLevel ? suitable : all);
  if (progress.completion === 1) {
    // Its words stay its words, whatever the learner's level is by now.
    const metWords = all.filter((word) => recordOf(word) ?? progressOf(word)?.saved);
    const metByDueTime = wordsByDueTime(metWords.flatMap((word) => progressOf(word) ?? []));
    const isWaiting = (word: string) => {
      const record = progressOf(word);
      return record !== undefined && isDue(record, now);
    };
    const toReview = metByDueTime.filter(isWaiting);
    const toLearn = addedWords(
      text,
      all.filter((word) => !metWords.includes(word)),
      progress.words,
    );
    const toPractise = metWords.length > 0 ? [...new Set([...toLearn, ...toReview, ...metByDueTime])] : all;
    return { countable, toPractise, toLearn, toReview };
  }

  const practised = [...countable].flatMap((word) => recordOf(word) ?? []).toSorted(compareForTraining(now));
  const fresh = [...countable].filter((word) => !recordOf(word));
  const studied = new Set(progress.words);
  const counting = countingWords(countable, studied, progressOf, now);
  const left = [...counting].filter((word) => !studied.has(word));
  const isLearned = (word: string) => progressOf(word)?.studyFulfilled === true;
  // With few new words left, those come first that still keep the text from being complete.
  const open = practised.map((word) => word.simplified).filter((word) => left.includes(word));
  const next = open.slice(0, Math.max(0, NEW_WORDS - fresh.length));
  return {
    countable,
    toPractise: [...new Set([...fresh, ...next, ...practised.map((word) => word.simplified)])],
    toLearn: left.filter((word) => !isLearned(word)),
    toReview: left.filter(isLearned),
  };
}

/**
 * Words that came into a text after the learner had completed it: its author has changed it. Others are new because the
 * learner has moved up since; of their level hardly any was practised with this text.
 */
function addedWords({ levels }: TextWords, unknown: readonly string[], practised: readonly string[]) {
  const ofLevel = (words: readonly string[], level: number | undefined) =>
    words.filter((word) => levels.get(word) === level).length;
  return unknown.filter((word) => {
    const level = levels.get(word);
    return ofLevel(practised, level) > Math.min(2, ofLevel(unknown, level));
  });
}

/** Words of the level below count once they are practised, and with the training that does so. */
export function countableAfter(
  { countable, words = [] }: { readonly countable: ReadonlySet<string>; readonly words?: readonly string[] },
  trained: ReadonlySet<string>,
  level: number,
  progressOf: ProgressOf,
): ReadonlySet<string> {
  const joined = words.filter((word) => {
    const record = trained.has(word) && progressOf(word);
    return record && suitsLearner(record, level);
  });
  return new Set([...countable, ...joined]);
}

/** The share of the counted words that are done, with two decimals; 1 only when none remains. */
export const completionRatio = (remaining: number, counted: number) =>
  remaining === 0 ? 1 : Math.min(0.99, Math.round((1 - remaining / counted) * 100) / 100);

/**
 * The progress on a text after a session that asked for the words `trained`. It only goes forward: words that come
 * to count later, because they are due again, have a star or suit another level, take nothing back.
 */
export function afterTraining(
  progress: TextProgress,
  countable: ReadonlySet<string>,
  trained: ReadonlySet<string>,
  progressOf: ProgressOf,
  now: number,
): TextProgress {
  const passed = [...countable].filter((word) => trained.has(word) && progressOf(word)?.studyFulfilled);
  const studied = new Set([...progress.words, ...passed]);
  const counting = countingWords(countable, studied, progressOf, now);
  const remaining = [...counting].filter((word) => !studied.has(word)).length;
  const completion = Math.max(progress.completion, completionRatio(remaining, counting.size));
  return {
    ...progress,
    words: [...studied],
    nextTraining: now + DAY,
    completion,
    completedDate: progress.completedDate ?? (completion === 1 ? now : undefined),
  };
}
