/** What the cloud sums up of a learner's study. */
import { day, flag, type Kind, list, mapOf, moment, type Of, text, whole } from "../records/kinds.ts";
import { countsByDay } from "./dayProgress.ts";
import { sum } from "../lists.ts";
import type { AwardLevelProgress } from "../people/profiles.ts";
import { field, optional, record, recordAt, required } from "../records/record.ts";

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

/** Lessons of a section of the learning path, stored as [studied, missing]. */
const sectionProgress: Kind<AwardLevelProgress> = {
  read(stored, form, report) {
    const [studied, missing] = list(whole).read(stored, form, report) ?? [];
    return studied === undefined || missing === undefined ? undefined : { studied, missing };
  },
  write: ({ studied, missing }) => [studied, missing],
};

/** The keys of levels are "hsk1" to "hsk7", and "hsk0" for words without a level. */
export const userStatistics = recordAt("users/{uid}/private/data_summary", "UserStatistics", {
  /** For each level the number of words at word level 0, 1, 2, 3, and 4 or above. */
  wordsStudied: optional("words_studied", mapOf(list(whole))),
  /** By week: "2027-5". */
  exerciseSessionsCompleted: optional("exercise_sessions_completed", mapOf(whole)),
  articlesCompleted: optional("articles_completed", mapOf(whole)),
  articlesCountByCategory: optional("articles_count_by_category", mapOf(whole)),
  /** By week, level and section, numbered from 1: "2027_5", "hsk3", "2". */
  learningPathProgress: optional("learning_path_progress", mapOf(mapOf(mapOf(sectionProgress)))),
  daysUsed: optional("days_used", list(day)),
  updated: optional("updated", moment),
  streak: optional("streak", streakSnapshot),
});
export interface UserStatistics extends Of<typeof userStatistics> {}

export const sumCounts = (counts: Readonly<Record<string, number>> = {}) => sum(Object.values(counts));

/** All words that were practised, at whatever level. */
export const sumWords = (wordsStudied: Readonly<Record<string, readonly number[]>> = {}) =>
  sum(Object.values(wordsStudied).flat());

/** Sections of the learning path, "3_2" for the second of HSK 3, each in the week in which it was furthest. */
export function sectionsOfPath({ learningPathProgress = {} }: UserStatistics) {
  const sections = new Map<string, AwardLevelProgress>();
  for (const levels of Object.values(learningPathProgress)) {
    for (const [level, bySection] of Object.entries(levels)) {
      for (const [number, progress] of Object.entries(bySection)) {
        const key = `${level.replace("hsk", "")}_${number}`;
        const best = sections.get(key);
        if (!best || isFurther(progress, best)) sections.set(key, progress);
      }
    }
  }
  return sections;
}

const share = ({ studied, missing }: AwardLevelProgress) => studied / Math.max(1, studied + missing);
const isFurther = (one: AwardLevelProgress, other: AwardLevelProgress) => share(one) > share(other);

/** Where and how long somebody uses the app. */
export const usageSummary = recordAt("athena/{uid}", "UsageSummary", {
  /** Its English name. */
  country: optional("country", text),
  timezone: optional("timezone", text),
  /** Seconds, by half hours: "2027-01-31T10:00:00". */
  usage: field("usage", mapOf(whole), {}),
});
export interface UsageSummary extends Of<typeof usageSummary> {}

/** What else stands there, for support and reminders. */
export const latestActivity = recordAt(usageSummary.address, "LatestActivity", {
  streak: optional("streak", whole),
  /** As in `dayProgress`. */
  counts: optional("day_progress", countsByDay),
  /** The text that was opened last. */
  textId: optional("most_recent_article", text),
  lastOnline: optional("last_online", moment),
  updated: optional("updated", moment),
});
