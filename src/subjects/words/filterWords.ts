import { HSK_LEVELS, HSK_NAMES } from "../../rules/words/hskLevels.ts";
import type { WordProgress } from "../../rules/words/wordProgress.ts";
import { SHOWN_LEVELS, TOP_SHOWN_LEVEL } from "../../rules/words/wordSchedule.ts";

export interface WordFilter {
  /** HSK 1 to 6, the band 7-9, and words without a level. */
  readonly hskLevels: readonly boolean[];
  /** Not studied yet, then word level 1 to 5 and above, as learners count them. */
  readonly wordLevels: readonly boolean[];
  readonly savedOnly: boolean;
}

export const EVERYTHING: WordFilter = {
  hskLevels: HSK_NAMES.map(() => true),
  wordLevels: [true, ...SHOWN_LEVELS.map(() => true)],
  savedOnly: false,
};

export interface ListedWord {
  readonly word: string;
  /** 0 for none. */
  readonly hskLevel: number;
  readonly progress?: WordProgress | undefined;
}

/** The place of a word in `stages`: words only met while reading stand with those never met. */
const indexOfWordLevel = ({ progress }: ListedWord) =>
  Math.min(Math.max(progress?.userWordLevel ?? -1, -1), TOP_SHOWN_LEVEL) + 1;
const indexOfHskLevel = (level: number) => (level === 0 ? HSK_LEVELS.length : level - 1);

export const passesFilter = (word: ListedWord, { hskLevels, wordLevels, savedOnly }: WordFilter) =>
  (!savedOnly || word.progress?.saved === true) &&
  hskLevels[indexOfHskLevel(word.hskLevel)] === true &&
  wordLevels[indexOfWordLevel(word)] === true;

/** The learner's own words, the latest first. `heldStarts`: the start by which a word keeps its place for now. */
export function ownWords(
  records: Iterable<WordProgress>,
  heldStarts?: ReadonlyMap<string, number>,
): ListedWord[] {
  const start = (word: WordProgress) => heldStarts?.get(word.simplified) ?? word.currentLearningStart;
  return [...records]
    .toSorted((one, other) => start(other) - start(one))
    .map((progress) => ({ word: progress.simplified, hskLevel: progress.hskLevel, progress }));
}

/** Words from elsewhere, by their HSK level; those without one come last. */
export const inLevelOrder = (words: readonly ListedWord[]) =>
  words.toSorted((one, other) => (one.hskLevel || 8) - (other.hskLevel || 8));
