import { expect, test } from "vitest";
import { localPreferences, TOPICS } from "./preferences.ts";
import { userSettings } from "./settings.ts";

const none = () => expect.unreachable();

test("a document holds all settings, also those that nobody has changed", () => {
  const usual = userSettings.fromCloud({});
  const stored = userSettings.toCloud(usual);
  expect(stored).toMatchObject({ english_title: true, show_both: false, daily_reminder_time: "09:00" });
  expect(userSettings.fromCloud(stored, none)).toEqual(usual);
});

test("older and spoiled settings", () => {
  const faults: string[] = [];
  const stored = {
    exercise_settings: [true, false],
    send_reminders: false,
    send_announcements: "yes",
    daily_reminder_time: "7:5",
    dark_brightness: "dim",
    hsk: 3,
  };
  expect(userSettings.fromCloud(stored, (fault) => faults.push(fault))).toMatchObject({
    exerciseSettings: [true, false, true, true, true, true, true, true],
    sendReminders: [false, false],
    sendAnnouncements: [true, true],
    dailyReminderTime: "07:05",
    darkMode: "system",
    hsk: 3,
  });
  expect(faults).toEqual(["UserSettings.darkMode", "UserSettings.sendAnnouncements"]);
});

test("preferences fall back one by one", () => {
  expect(TOPICS).toHaveLength(22);
  const stored = { article_settings: [false], unread_articles: "none", home_screen: "b94s" };
  const read = localPreferences.fromCloud(stored, () => {});
  expect(read).toEqual({
    ...localPreferences.fromCloud({}),
    articleSettings: [false, true, 1, true, true],
    lessonsSection: "b94s",
  });
});
