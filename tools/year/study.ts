/** Lets an invented learner study for a year with the real rules. The same seed gives the same year. */

import type { Chance } from "../../src/rules/chance.ts";
import { aWord, seededChance } from "../../src/rules/testing/index.ts";
import { SECOND, HOUR, DAY } from "../../src/rules/time.ts";
import { isDue, type WordProgress } from "../../src/rules/words/wordProgress.ts";
import { answerWord } from "../../src/rules/words/wordSchedule.ts";
import { dueAndNewWords, WORDS_IN_SESSION } from "../../src/subjects/exercises/engine/chooseWords.ts";
import {
  continueSession,
  noteAnswer,
  startSession,
  type Moment,
} from "../../src/subjects/exercises/engine/trainingSession.ts";

/** How many words each HSK level has. */
const LEVELS = [300, 197, 491, 990, 1579, 1777, 5562];
const WORDS = LEVELS.map((count, level) =>
  Array.from({ length: count }, (_, index) => {
    const name = `${level + 1}${index.toString(36).padStart(3, "_")}`;
    return aWord(name, `p${name}`, `meaning of ${name}`, { hskLevel: level + 1 });
  }),
);
const BY_NAME = new Map(WORDS.flat().map((word) => [word.word, word]));

interface Habits {
  readonly seed: number;
  readonly days: number;
  /** Share of right answers. */
  readonly right: number;
  readonly minutes: number;
  readonly secondsPerExercise: number;
  /** Days of the week without study, Monday is 0. */
  readonly daysOff: readonly number[];
}

interface StudyDay {
  readonly day: number;
  readonly exercises: number;
  readonly words: number;
  readonly fresh: number;
  readonly level: number;
  /** Studied words in all, and those at word level 4 and above. */
  readonly studied: number;
  readonly known: number;
  /** Words still due in the evening, and for how many days the oldest of them has been. */
  readonly due: number;
  readonly longestWait: number;
}

function studyFor(
  start: number,
  level: number,
  records: Map<string, WordProgress>,
  habits: Habits,
  chance: Chance,
) {
  let now = start;
  let exercises = 0;
  const words = new Set<string>();
  const end = start + habits.minutes * 60 * SECOND;
  const levelWords = WORDS[level - 1] ?? [];
  const moment = (): Moment => ({
    learner: { hskLevel: level, exerciseSettings: [], spokenToday: 0, speakingPausedUntil: 0 },
    progressOf: (word) => records.get(word),
    now,
    chance,
  });
  while (now < end) {
    const names = levelWords.map(({ word }) => word);
    const chosen = dueAndNewWords(records, names, level, now).slice(0, WORDS_IN_SESSION);
    const details = chosen.flatMap((word) => BY_NAME.get(word) ?? []);
    let session = startSession(
      { words: details, pool: levelWords.slice(0, 25), recent: [], plan: {} },
      moment(),
    );
    if (!session.exercise) throw new Error("A session had nothing to practise");
    while (session.exercise && now < end) {
      const { word, type } = session.exercise;
      const isCorrect = chance() < habits.right;
      now += habits.secondsPerExercise * SECOND;
      exercises++;
      words.add(word.word);
      const before = records.get(word.word);
      const after = answerWord(
        before,
        { word: word.word, hskLevel: word.hskLevel, exercise: type, isCorrect },
        now,
      );
      records.set(word.word, after);
      session = continueSession(noteAnswer(session, before, after, isCorrect), moment());
    }
  }
  return { now, exercises, words: words.size };
}

export function studyYear(habits: Habits): { days: StudyDay[]; records: Map<string, WordProgress> } {
  const chance = seededChance(habits.seed);
  const records = new Map<string, WordProgress>();
  const days: StudyDay[] = [];
  let level = 1;
  for (let day = 0; day < habits.days; day++) {
    const evening = (day + 1) * DAY - 4 * HOUR + chance() * HOUR;
    const before = records.size;
    const isOff = habits.daysOff.includes(day % 7);
    const done = isOff
      ? { now: evening, exercises: 0, words: 0 }
      : studyFor(evening, level, records, habits, chance);
    const all = [...records.values()];
    const due = all.filter((word) => isDue(word, done.now));
    days.push({
      day,
      exercises: done.exercises,
      words: done.words,
      fresh: records.size - before,
      level,
      studied: all.filter((word) => word.userWordLevel >= 0).length,
      known: all.filter((word) => word.userWordLevel >= 4).length,
      due: due.length,
      longestWait: Math.max(0, ...due.map((word) => (done.now - word.nextTraining) / DAY)),
    });
    // Who has met all words of a level goes on to the next.
    if (WORDS[level - 1]?.every(({ word }) => (records.get(word)?.userWordLevel ?? -1) >= 0)) level++;
  }
  return { days, records };
}
