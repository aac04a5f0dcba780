/**
 * Closed sets of names that records store. Where a form stores codes, the kind beside the names has them;
 * unknown codes never fail, they read as the harmless name.
 */

import { oneOf } from "./kinds.ts";

const PLACES = ["0", "1", "2", "3", "4"];

export const LEARNING_TEXT_TYPES = ["lesson", "shared", "private", "intro", "review"] as const;
export type LearningTextType = (typeof LEARNING_TEXT_TYPES)[number];
export const learningTextType = oneOf(LEARNING_TEXT_TYPES, {
  cloud: PLACES,
  phone: PLACES,
  unknown: "lesson",
});

export const ARTICLE_VISIBILITIES = ["private", "privateShared", "shared", "public"] as const;
export type ArticleVisibility = (typeof ARTICLE_VISIBILITIES)[number];
export const articleVisibility = oneOf(ARTICLE_VISIBILITIES, { unknown: "private" });
/** As the rows of article lists hold it. */
export const visibilityCode = oneOf(ARTICLE_VISIBILITIES, {
  cloud: PLACES,
  phone: PLACES,
  unknown: "private",
});

export const articleFeatures = oneOf(["basic", "premium", "complete"], {
  cloud: PLACES,
  phone: PLACES,
  unknown: "basic",
});

/** Each kind of exercise, with the code that the phone stores for it. */
const EXERCISE_CODES = {
  selectPinyinWithAudio: "d3d",
  selectCharWithPinyin: "3nd",
  selectPinyinWithChar: "v3d",
  selectEnglishWithChar: "xv3",
  selectCharWithIcon: "g8d",
  flashCard: "cv3",
  matchCharsWithPinyin: "b03",
  matchCharsWithTranslation: "m6v",
  selectCharWithEnglish: "d93",
  selectCharWithAudio: "f1c",
  arrangeSentencesWithEnglish: "d3c",
  arrangeSentencesWithAudio: "c9f",
  speakingWithWordCharPinyin: "c62",
  speakingWithSentenceCharPinyin: "7q2",
  writeCharWithPinyinAndEnglish: "v72",
  writeAnswerToOpenQuestion: "vt4",
} as const;
export type ExerciseType = keyof typeof EXERCISE_CODES;
export const EXERCISE_TYPES = Object.keys(EXERCISE_CODES) as readonly ExerciseType[];

/** With those that only older records hold. */
const STORED_EXERCISE_CODES = {
  ...EXERCISE_CODES,
  selectMultipleChoiceWithSentence: "1di",
  none: "8v7",
  completed: "8de",
} as const;
export const exerciseType = oneOf(
  Object.keys(STORED_EXERCISE_CODES) as readonly (keyof typeof STORED_EXERCISE_CODES)[],
  { phone: Object.values(STORED_EXERCISE_CODES), unknown: "none" },
);

export const CHAR_SELECTIONS = ["simplified", "traditional"] as const;
export type CharSelection = (typeof CHAR_SELECTIONS)[number];

export const FONT_SELECTIONS = ["kaiti", "heiti"] as const;
export type FontSelection = (typeof FONT_SELECTIONS)[number];

export const DARK_MODES = ["system", "on", "off"] as const;
export type DarkMode = (typeof DARK_MODES)[number];

export const EXERCISE_WRITING_STYLES = ["you", "overlay", "base"] as const;
export type ExerciseWritingStyle = (typeof EXERCISE_WRITING_STYLES)[number];

export const TRAINING_SKILLS = ["reading", "listening", "writing", "speaking"] as const;
export type TrainingSkill = (typeof TRAINING_SKILLS)[number];

export const USER_ROLES = ["user", "teacher", "admin", "editor", "developer"] as const;
export type UserRole = (typeof USER_ROLES)[number];
/** They write and correct what all learners read: lessons and words. */
export const isEditor = (role: UserRole) => role === "editor" || role === "admin";
/** Lessons are corrected by editors, all other texts by their author; administrators may help with each. */
export const mayEditText = (role: UserRole, text: { readonly isLesson: boolean; readonly isOwn: boolean }) =>
  text.isLesson ? isEditor(role) : text.isOwn || role === "admin";

export const TIME_FILTERS = ["today", "currentWeek", "lastWeek"] as const;
export type TimeFilter = (typeof TIME_FILTERS)[number];

/** Stored by its place in the list. */
export const ACHIEVED_STATUSES = ["notAchieved", "almostAchieved", "achieved"] as const;
export type AchievedStatus = (typeof ACHIEVED_STATUSES)[number];

export const FEEDBACK_TYPES = [
  "bug",
  "featureIdea",
  "improvement",
  "betaFeatureFeedback",
  "feedback",
  "quickFeedback",
] as const;
export type FeedbackType = (typeof FEEDBACK_TYPES)[number];

export const STATS_REGIONS = [
  "global",
  "pacific",
  "america",
  "atlantic",
  "africa",
  "europe",
  "asia",
  "indian",
  "antarctica",
  "australia",
  "denmark",
  "spain",
] as const;
export type StatsRegion = (typeof STATS_REGIONS)[number];
