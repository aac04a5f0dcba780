/** The words of a text: which of them count, which come next, and how much of the text is done. */
import type { TextProgress } from "../../../content/textProgress.ts";
import { HOUR, DAY } from "../../../content/time.ts";
import { isStudied, type WordProgress } from "../../../content/wordProgress.ts";
import { compareForTraining, type ProgressOf, wordsByDueTime } from "./chooseWords.ts";
import { isShort } from "./meanings.ts";

/** A text keeps at least so many words to practise. */
const FEWEST = 12;
const NEW_WORDS = 3;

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
  return without(unknown, (word) => word.studyFulfilled && word.nextTraining > now + 5 * HOUR);
}

interface TextWords {
  readonly words: readonly string[];
  /** HSK level of each word; words without one are left out. */
  readonly levels: ReadonlyMap<string, number>;
}

/** Words of the learner's level, and those of the level below that are still shaky. */
const suitsLearner = (word: WordProgress, level: number) =>
  word.saved || word.hskLevel === level || (word.hskLevel === level - 1 && word.userWordLevel <= 1);

/** The words to practise with a text, and all of its words that can count. */
export function wordsOfText(
  text: TextWords,
  progress: TextProgress,
  level: number,
  progressOf: ProgressOf,
  now: number,
): { words: string[]; countable: ReadonlySet<string> } {
  const short = [...new Set(text.words)].filter(isShort);
  const recordOf = (word: string) => {
    const record = progressOf(word);
    return record && isStudied(record) ? record : undefined;
  };
  const suitable = short.filter((word) => {
    const record = progressOf(word);
    const isKnown = record !== undefined && (isStudied(record) || record.saved);
    return isKnown ? suitsLearner(record, level) : text.levels.get(word) === level;
  });
  // An easy or a hard text has no words of the learner's level: then all of them are practised.
  const countable = new Set(suitable.length > 0 ? suitable : short);
  const practised = [...countable].flatMap((word) => recordOf(word) ?? []).toSorted(compareForTraining);
  if (progress.completion === 1) return { words: wordsByDueTime(practised), countable };

  const fresh = [...countable].filter((word) => !recordOf(word));
  const studied = new Set(progress.words);
  const counting = countingWords(countable, studied, progressOf, now);
  // With few new words left, those come first that still keep the text from being complete.
  const open = practised.filter(({ simplified }) => counting.has(simplified) && !studied.has(simplified));
  const next = open.slice(0, Math.max(0, NEW_WORDS - fresh.length)).map((word) => word.simplified);
  return { words: [...new Set([...fresh, ...next, ...practised.map((word) => word.simplified)])], countable };
}

/** The words that still keep a text from being complete. */
export function wordsLeft(...of: Parameters<typeof wordsOfText>): readonly string[] {
  const [, progress, , progressOf, now] = of;
  const studied = new Set(progress.words);
  const counting = countingWords(wordsOfText(...of).countable, studied, progressOf, now);
  return [...counting].filter((word) => !studied.has(word));
}

/** The share of the counted words that are done, with two decimals. */
export const completionRatio = (remaining: number, counted: number) =>
  counted === 0 ? 1 : Math.round((1 - remaining / counted) * 100) / 100;

/** The progress on a text after a session that asked for the words `trained`. */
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
  return {
    ...progress,
    words: [...studied],
    nextTraining: now + DAY,
    completion: completionRatio(remaining, counting.size),
    completedDate: progress.completedDate ?? (remaining === 0 ? now : undefined),
  };
}
