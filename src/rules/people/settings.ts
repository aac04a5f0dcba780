/** What a learner has set, the same on every device. */

import { CHAR_SELECTIONS, DARK_MODES, EXERCISE_WRITING_STYLES, FONT_SELECTIONS } from "../records/codes.ts";
import {
  day,
  flag,
  type Kind,
  list,
  moment,
  type Of,
  oneOf,
  switches,
  text,
  whole,
  like,
} from "../records/kinds.ts";
import { field, optional, recordAt, byServer } from "../records/record.ts";

/** Older documents hold one switch for both ways. */
const deviceAndMail: Kind<readonly [device: boolean, mail: boolean]> = {
  shape: { is: "places", of: [flag.shape, flag.shape] },
  read(stored) {
    const [device, mail]: unknown[] = Array.isArray(stored) ? stored : [stored, stored];
    return typeof device === "boolean" && typeof mail === "boolean" ? [device, mail] : undefined;
  },
  write: (value) => value,
};

/** "09:00" */
const timeOfDay: Kind<string> = {
  shape: like("09:00").shape,
  read(stored) {
    const [, hour = "", minute = ""] = (typeof stored === "string" && /^(\d\d?):(\d\d?)$/.exec(stored)) || [];
    const isTime = hour !== "" && Number(hour) < 24 && Number(minute) < 60;
    return isTime ? `${hour.padStart(2, "0")}:${minute.padStart(2, "0")}` : undefined;
  },
  write: (value) => value,
};

/** Places in `exerciseSettings`. The fourth has no switch of its own. */
export const EXERCISE_SWITCHES = {
  characterWriting: 0,
  listening: 1,
  pinyin: 2,
  sentenceWriting: 4,
  imageMatching: 5,
  wordMatching: 6,
  speaking: 7,
} as const;
export type ExerciseSwitch = keyof typeof EXERCISE_SWITCHES;

const ALL_ON = [true, true, true, true, true, true, true, true];

export const LEVEL_OF_NEWCOMERS = 1;

export const userSettings = recordAt("users/{uid}/private/data", "UserSettings", {
  /** The learner's level, 7 for the band 7-9. */
  hsk: field("hsk", whole, LEVEL_OF_NEWCOMERS),
  darkMode: field("dark_brightness", oneOf(DARK_MODES), "system"),
  charSelection: field("char_selection", oneOf(CHAR_SELECTIONS), "simplified"),
  fontSelection: field("font_selection", oneOf(FONT_SELECTIONS), "kaiti"),
  exerciseWritingStyle: field("exercise_writing_style", oneOf(EXERCISE_WRITING_STYLES), "base"),
  exerciseSettings: field("exercise_settings", switches(ALL_ON.length), ALL_ON),
  englishTitle: field("english_title", flag, true),
  autoPlayStrokes: field("auto_play_strokes", flag, true),
  historicalVariants: field("historical_variants", flag, false),
  sensitiveWords: field("sensitive_words", flag, false),
  /** Both scripts in the dictionary. */
  showBoth: field("show_both", flag, false),
  showScreenGuides: field("show_screen_guides", flag, false),
  soundEffects: field("sound_effects", flag, true),
  /** Words sound in exercises. */
  audioPlayback: field("audio_playback", flag, true),
  dailyReminder: field("daily_reminder", flag, true),
  dailyReminderTime: field("daily_reminder_time", timeOfDay, "09:00"),
  sendIfNoStreak: field("send_if_no_streak", flag, false),
  sendStudyReport: field("send_study_report", flag, true),
  sendAnnouncements: field("send_announcements", deviceAndMail, [true, true]),
  sendReminders: field("send_reminders", deviceAndMail, [true, true]),
  /** Whether the device lets the app show notices, in its own words. */
  notifications: field("notifications", text, "not_determined"),
  onboardingCompleted: field("onboarding_completed", flag, false),
  verificationCompleted: field("verification_completed", flag, false),
  contactedSupport: field("contacted_support", flag, false),
  ...byServer({ configuredFor: optional("configured_for", whole) }),
  birthday: optional("birthday", day),
  /** The last visit to the feedback board. */
  fpLastEntered: optional("fp_last_entered", moment),
  favoriteCategories: optional("favorite_categories", list(text)),
  /** Anyone who never chose sees what is new: it comes with switches of its own. */
  betaTester: field("beta_tester", flag, true),
});
export interface UserSettings extends Of<typeof userSettings> {}

/** With the beta features go those that came with them, and their own switches. */
export const activeExercises = ({ betaTester, exerciseSettings }: UserSettings): readonly boolean[] =>
  betaTester ? exerciseSettings : exerciseSettings.with(EXERCISE_SWITCHES.speaking, false);
export const wantsStudyReports = ({ betaTester, sendStudyReport }: UserSettings) =>
  betaTester && sendStudyReport;
