/** What the cloud sums up of a learner's study. */
import { anything, day, flag, list, mapOf, moment, type Of, whole } from "./kinds.ts";
import { optional, record, required } from "./record.ts";

const streakSnapshot = record("StreakSnapshot", {
  /** Ten or more words today. */
  todayAchieved: required("today_achieved", flag),
  /** One code for each day, today first. */
  flameStates: required("flame_states", list(whole)),
  /** The day of the first flame. */
  flameStatesStart: required("flame_states_start", day),
  streak: required("streak", whole),
  /** When it was counted. */
  streakDate: required("streak_date", moment),
});
export interface StreakSnapshot extends Of<typeof streakSnapshot> {}

/** The keys of levels are "hsk1" to "hsk7", and "hsk0" for words without a level. */
export const userStatistics = record("UserStatistics", {
  /** For each level the number of words at word level 0, 1, 2, 3, and 4 or above. */
  wordsStudied: optional("words_studied", mapOf(list(whole))),
  /** By week: "2027-5". */
  exerciseSessionsCompleted: optional("exercise_sessions_completed", mapOf(whole)),
  articlesCompleted: optional("articles_completed", mapOf(whole)),
  articlesCountByCategory: optional("articles_count_by_category", mapOf(whole)),
  learningPathProgress: optional("learning_path_progress", mapOf(anything)),
  daysUsed: optional("days_used", list(day)),
  yearlyReportScheduled: optional("yearly_report_scheduled", flag),
  updated: optional("updated", moment),
  streak: optional("streak", streakSnapshot),
});
export interface UserStatistics extends Of<typeof userStatistics> {}

export const sumCounts = (counts: Readonly<Record<string, number>> = {}) =>
  Object.values(counts).reduce((sum, count) => sum + count, 0);

/** All words that were practised, at whatever level. */
export const sumWords = (wordsStudied: Readonly<Record<string, readonly number[]>> = {}) =>
  Object.values(wordsStudied)
    .flat()
    .reduce((sum, count) => sum + count, 0);
