import { dayOf, dayText } from "../../../rules/calendar.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import {
  isAccurate,
  shownLevel,
  TOP_SHOWN_LEVEL,
  waitEnds,
  WORD_LEVELS,
} from "../../../rules/words/wordSchedule.ts";

/** "now" for what is due, "today", otherwise the day: "31 Jan". */
export function relativeDayText(moment: number, now: number): string {
  if (moment < now) return "now";
  return dayOf(moment) === dayOf(now) ? "today" : dayText(moment, "d MMM");
}

interface Requirement {
  readonly text: string;
  readonly met: boolean;
}

/** The levels to show: the one a word is on, and the next as soon as enough answers were right. */
export function levelsAhead(word: WordProgress): number[] {
  const level = shownLevel(word);
  return level < TOP_SHOWN_LEVEL && isAccurate(word) ? [level, level + 1] : [level];
}

/** What a word still needs for its next level; nothing on the highest one. */
export function requirements(word: WordProgress, now: number): Requirement[] {
  const rules = WORD_LEVELS[word.userWordLevel];
  if (!rules || word.userWordLevel >= TOP_SHOWN_LEVEL) return [];
  const reached = waitEnds(word);
  return [
    {
      text: `${Math.round(rules.accuracy * 100)}% or more correct exercises at current word level`,
      met: isAccurate(word),
    },
    {
      text: `Spaced repetition next level date reached${reached > now ? ` (${relativeDayText(reached, now)})` : ""}`,
      met: reached <= now,
    },
    {
      text: `${rules.answers} or more correct exercises after spaced repetition date reached`,
      met: word.qualifyingCorrect >= rules.answers,
    },
  ];
}

/** `name` is the word as its reader sees it. */
export function progressText(word: WordProgress, name: string, now: number): string {
  const next = relativeDayText(word.nextTraining, now);
  return word.userWordLevel < TOP_SHOWN_LEVEL
    ? `Your progress made on the word "${name}" is at level ${word.userWordLevel + 1}, and the next planned review training is ${next}. Reach the next level by completing the requirements below.`
    : `Congratulations! You have achieved the highest mastery level for the word "${name}".\n\nTo ensure you maintain proficiency, we've scheduled periodic review sessions for you. Your next review is set for ${next}.`;
}
