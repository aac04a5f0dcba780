import type { Choice, IconName, SettingsControl } from "../../controls/index.ts";
import { EXERCISE_SWITCHES, type UserSettings } from "../../rules/people/settings.ts";
import type {
  CharSelection,
  DarkMode,
  ExerciseWritingStyle,
  FontSelection,
} from "../../rules/records/codes.ts";
import { LEVEL_CHOICES } from "../../rules/words/hskLevels.ts";

type ChangeSettings = (changes: Partial<UserSettings>) => void;

/** A row of the settings screen: what it is called, and how it reads and changes the settings. */
export interface SettingRow {
  readonly title: string;
  readonly note?: string;
  /** Says why what is switched on does nothing now; stands in place of the note. */
  readonly rests?: (settings: UserSettings) => string | false;
  /** A row without one belongs to the row above it. */
  readonly icon?: IconName;
  readonly isShown?: (settings: UserSettings) => boolean;
  /** Out of reach rows keep their value. */
  readonly active?: (settings: UserSettings) => boolean;
  /** Out of reach where the browser can't turn speech into text. */
  readonly needsSpeech?: boolean;
  readonly control: (settings: UserSettings, change: ChangeSettings) => SettingsControl;
}

/** The fields of the settings that hold a value of this type. */
type FieldOf<Value> = {
  [Field in keyof UserSettings]-?: UserSettings[Field] extends Value | undefined ? Field : never;
}[keyof UserSettings];

const onOff =
  (field: FieldOf<boolean>): SettingRow["control"] =>
  (settings, change) => ({
    kind: "onOffSwitch",
    value: settings[field],
    onChange: (value) => change({ [field]: value }),
  });

const choice =
  <Value extends string | number>(
    field: FieldOf<Value> & keyof UserSettings,
    choices: readonly Choice<Value>[],
  ): SettingRow["control"] =>
  (settings, change) => ({
    kind: "dropdown",
    value: settings[field] as Value,
    choices,
    onChange: (value) => change({ [field]: value }),
  });

const exercises =
  (kind: keyof typeof EXERCISE_SWITCHES): SettingRow["control"] =>
  ({ exerciseSettings }, change) => {
    const index = EXERCISE_SWITCHES[kind];
    return {
      kind: "onOffSwitch",
      value: exerciseSettings[index] ?? true,
      onChange: (value) => change({ exerciseSettings: exerciseSettings.with(index, value) }),
    };
  };

const ON_THIS_PHONE = { icon: "device-mobile", label: "On this phone" } as const;
const BY_EMAIL = { icon: "envelope", label: "By email" } as const;

const phoneAndEmail =
  (field: "sendAnnouncements" | "sendReminders"): SettingRow["control"] =>
  (settings, change) => ({
    kind: "dualOnOffSwitch",
    value: settings[field],
    toggles: [ON_THIS_PHONE, BY_EMAIL],
    onChange: (value) => change({ [field]: value }),
  });

const writesCharacters = ({ exerciseSettings }: UserSettings) =>
  exerciseSettings[EXERCISE_SWITCHES.characterWriting] ?? true;
const isReminded = ({ dailyReminder }: UserSettings) => dailyReminder;
const isBetaTester = ({ betaTester }: UserSettings) => betaTester;

export const GENERAL: readonly SettingRow[] = [
  {
    title: "HSK level",
    note: "Select your HSK level, for article difficulty",
    icon: "graduation-cap",
    control: choice<number>("hsk", LEVEL_CHOICES),
  },
  {
    title: "Dark Mode",
    note: "Darker visuals for comfort in low-light environments",
    icon: "moon",
    control: choice<DarkMode>("darkMode", [
      { value: "system", label: "System" },
      { value: "on", label: "On" },
      { value: "off", label: "Off" },
    ]),
  },
  {
    title: "Characters",
    note: "Show either simplified or traditional characters",
    icon: "translate",
    control: choice<CharSelection>("charSelection", [
      { value: "simplified", label: "Simplified" },
      { value: "traditional", label: "Traditional" },
    ]),
  },
  {
    title: "Font selection",
    note: "Show characters in either Kaiti or Heiti font",
    icon: "text-t",
    control: choice<FontSelection>("fontSelection", [
      { value: "kaiti", label: "Kaiti" },
      { value: "heiti", label: "Heiti" },
    ]),
  },
  {
    title: "English titles",
    note: "Show lesson & article titles in English",
    icon: "text-aa",
    control: onOff("englishTitle"),
  },
  {
    title: "Application guides",
    note: "Show screen guides on how to use the application",
    icon: "compass",
    control: onOff("showScreenGuides"),
  },
];

/** Comes last in "General", after what the screen adds to the guides. */
export const BETA: SettingRow = {
  title: "Beta features",
  note: "Try out our newest beta features before release",
  icon: "flask",
  control: onOff("betaTester"),
};

export const DICTIONARY: readonly SettingRow[] = [
  {
    title: "Auto play stroke order",
    note: "Automatically play stroke order for single characters",
    icon: "pencil-simple",
    control: onOff("autoPlayStrokes"),
  },
  {
    title: "Simplified & traditional",
    note: "Show both simplified and traditional characters in dictionary",
    icon: "translate",
    control: onOff("showBoth"),
  },
  {
    title: "Sensitive words",
    note: "Show sensitive words in dictionary",
    icon: "eye",
    control: onOff("sensitiveWords"),
  },
  {
    title: "Historical word variants",
    note: "Show old, ancient, and archaic variants of words",
    icon: "scroll",
    control: onOff("historicalVariants"),
  },
];

export const EXERCISE_ROWS: readonly SettingRow[] = [
  {
    title: "Character exercises",
    note: "Include character writing exercises in training",
    icon: "pencil-simple",
    control: exercises("characterWriting"),
  },
  {
    title: "Character writing style in training",
    active: writesCharacters,
    control: choice<ExerciseWritingStyle>("exerciseWritingStyle", [
      { value: "base", label: "Base" },
      { value: "overlay", label: "Overlay" },
      { value: "you", label: "You" },
    ]),
  },
  {
    title: "Listening exercises",
    note: "Select pinyin, characters, and sentences from audio",
    icon: "headphones",
    control: exercises("listening"),
  },
  {
    title: "Pinyin exercises",
    note: "Match pinyin to characters, audio and sentences",
    icon: "text-aa",
    control: exercises("pinyin"),
  },
  {
    title: "Open sentence writing exercises",
    note: "Write sentences with given words",
    icon: "note-pencil",
    control: exercises("sentenceWriting"),
  },
  {
    title: "Image matching exercises",
    note: "Match an image to the correct word",
    icon: "image",
    control: exercises("imageMatching"),
  },
  {
    title: "Word matching exercises",
    note: "Match several words to translations or pinyin",
    icon: "cards",
    control: exercises("wordMatching"),
  },
  {
    title: "Speaking exercises",
    note: "Practice speaking exercises with voice recognition",
    icon: "microphone",
    isShown: isBetaTester,
    needsSpeech: true,
    control: exercises("speaking"),
  },
  {
    title: "Word audio playback",
    note: "Allow audio playback for words in exercises",
    icon: "speaker-high",
    control: onOff("audioPlayback"),
  },
  {
    title: "Sound effects",
    note: "Play sound effects in exercises - device needs to be unmuted",
    icon: "bell-ringing",
    control: onOff("soundEffects"),
  },
];

export const NOTIFICATIONS: readonly SettingRow[] = [
  {
    title: "Announcements",
    note: "Updates on new features, updates & promotions",
    icon: "megaphone",
    control: phoneAndEmail("sendAnnouncements"),
  },
  {
    title: "Reminders",
    note: "Streak and practice reminders",
    icon: "bell",
    control: phoneAndEmail("sendReminders"),
  },
  {
    title: "Daily reminder",
    note: "Receive a reminder at a specific time to study each day",
    rests: ({ dailyReminder, sendReminders }) =>
      dailyReminder && !sendReminders.includes(true) && "Rests as long as reminders are off",
    icon: "clock",
    control: onOff("dailyReminder"),
  },
  {
    title: "Daily reminder time",
    active: isReminded,
    control: ({ dailyReminderTime }, change) => ({
      kind: "timePicker",
      value: dailyReminderTime,
      onChange: (time) => change({ dailyReminderTime: time }),
    }),
  },
  {
    title: "Send daily reminder only if streak not achieved",
    active: isReminded,
    control: onOff("sendIfNoStreak"),
  },
  {
    title: "Study reports",
    note: "Reports on your study progress",
    icon: "chart-bar",
    isShown: isBetaTester,
    control: ({ sendStudyReport }, change) => ({
      kind: "dualOnOffSwitch",
      value: [false, sendStudyReport],
      toggles: [{ ...ON_THIS_PHONE, disabled: true }, BY_EMAIL],
      onChange: ([, byEmail]) => change({ sendStudyReport: byEmail }),
    }),
  },
];
