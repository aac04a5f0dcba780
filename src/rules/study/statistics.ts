/** What the cloud sums up of a learner's study. */

import { sum } from "../lists.ts";
import type { AwardLevelProgress } from "../people/profiles.ts";
import {
  day,
  flag,
  type Kind,
  list,
  mapOf,
  moment,
  type Of,
  text,
  timeZone,
  whole,
  like,
  mapFrom,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, required, byServer } from "../records/record.ts";
import { TEN_YEARS } from "../records/shape.ts";
import { byLevel, HSK_LEVELS } from "../words/hskLevels.ts";
import { countsByDay } from "./dayProgress.ts";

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
  shape: list(whole, 2).shape,
  read(stored, form, report) {
    const [studied, missing] = list(whole).read(stored, form, report) ?? [];
    return studied === undefined || missing === undefined ? undefined : { studied, missing };
  },
  write: ({ studied, missing }) => [studied, missing],
};

export const userStatistics = recordAt("users/{uid}/private/data_summary", "UserStatistics", {
  /** By week: "2027-5". */
  exerciseSessionsCompleted: optional(
    "exercise_sessions_completed",
    mapFrom(like("2027-12"), whole, TEN_YEARS.weeks),
  ),
  daysUsed: optional("days_used", list(day, TEN_YEARS.days)),
  updated: optional("updated", moment),
  ...byServer({
    /** For each level the number of words at word level 0, 1, 2, 3, and 4 or above. */
    wordsStudied: optional("words_studied", byLevel(list(whole))),
    articlesCompleted: optional("articles_completed", mapOf(whole)),
    articlesCountByCategory: optional("articles_count_by_category", mapOf(whole)),
    /** By week, level and section, numbered from 1: "2027_5", "hsk3", "2". */
    learningPathProgress: optional("learning_path_progress", mapOf(byLevel(mapOf(sectionProgress)))),
    streak: optional("streak", streakSnapshot),
  }),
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
  ...byServer({
    /** Its English name. */
    country: optional("country", text),
    timezone: optional("timezone", timeZone),
  }),
  /** Seconds, by half hours: "2027-01-31T10:00:00". */
  usage: field("usage", mapFrom(like("2027-01-31T10:00:00"), whole, TEN_YEARS.halfHours), {}),
});
export interface UsageSummary extends Of<typeof usageSummary> {}

/** How many lessons of each level's path were begun, and how many beside it: "learning_path_3", "extra_articles_3". */
export const pathCounts = recordAt(
  usageSummary.address,
  "PathCounts",
  Object.fromEntries(
    HSK_LEVELS.flatMap((level) =>
      [`learning_path_${level}`, `extra_articles_${level}`].map((name) => [name, optional(name, whole)]),
    ),
  ),
);

/** What else stands there, for support and reminders. */
export const latestActivity = recordAt(usageSummary.address, "LatestActivity", {
  ...byServer({
    streak: optional("streak", whole),
    /** As in `dayProgress`. */
    counts: optional("day_progress", countsByDay),
  }),
  /** The text that was opened last. */
  textId: optional("most_recent_article", text),
  lastOnline: optional("last_online", moment),
  updated: optional("updated", moment),
});
