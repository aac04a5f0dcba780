import { expect, test, vi } from "vitest";
import { aLearner } from "../testing/index.ts";
import { PreferencesStore } from "./preferencesStore.ts";
import { SettingsStore } from "./settingsStore.ts";

const path = "users/ada/private/data";

test("older forms of settings are understood, and nonsense costs only its own field", async () => {
  const stored = {
    hsk: 3,
    dark_brightness: "on",
    font_selection: "Kaiti",
    daily_reminder_time: "7:5",
    send_reminders: false,
    exercise_settings: [false, true],
    english_title: "perhaps",
  };
  const { learner, reported } = aLearner({ documents: { [path]: stored } });
  const settings = new SettingsStore(learner.surroundings);
  await settings.ready;
  expect(settings.value).toMatchObject({
    hsk: 3,
    darkMode: "on",
    fontSelection: "kaiti",
    dailyReminderTime: "07:05",
    sendReminders: [false, false],
    exerciseSettings: [false, true, true, true, true, true, true, true],
    englishTitle: true,
  });
  expect(JSON.stringify(reported)).not.toContain("perhaps");
});

test("settings that nobody could read are not taken for unset, nor written over the cloud", async () => {
  vi.useFakeTimers();
  const { learner, cloud } = aLearner({ documents: { [path]: { hsk: 5, birthday: 1 } } });
  cloud.reachable = false;
  const settings = new SettingsStore(learner.surroundings);
  await vi.advanceTimersByTimeAsync(20_000);
  await settings.ready;
  expect(settings.knowledge).toBe("unreachable");

  settings.change({ darkMode: "on" });
  cloud.reachable = true;
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  expect(settings.knowledge).toBe("known");
  expect(cloud.documents.get(path)).toMatchObject({ hsk: 5, birthday: 1, dark_brightness: "on" });
  expect(settings.hskLevel).toBe(5);
  expect(cloud.documents.get("athena/ada")).toMatchObject({ dark_brightness: "on", user_id: "ada" });
});

test("preferences come from the cloud once, then stay with this phone", async () => {
  const background = "users/ada/private/data_background";
  const documents = {
    [background]: { reading_speed: "1.0", article_settings: [false], audio_exercises: { 20270131: 7 } },
  };
  const { learner, cloud } = aLearner({ documents, today: "2027-01-31" });
  const preferences = new PreferencesStore(learner.surroundings, learner.clock);
  await preferences.ready;
  expect(preferences.value).toMatchObject({
    readingSpeed: "1.0",
    articleSettings: [false, true, 1, true, true],
  });

  cloud.write({ do: "merge", path: background, data: { reading_speed: "0.6" } });
  await preferences.addSpoken(3.4).kept;
  expect(preferences.value.readingSpeed).toBe("1.0");
  expect(preferences.spokenToday).toBe(10);
  // Another phone has played a tour, too: it isn't played here any more.
  cloud.write({ do: "merge", path: background, data: { played_showcase: { byc3: true } } });
  preferences.markTourPlayed("ljo8");
  expect(preferences.value.playedShowcase).toEqual({ byc3: true, ljo8: true });
  expect(cloud.documents.get(background)).toMatchObject({ played_showcase: { byc3: true, ljo8: true } });
  // What another phone has switched meanwhile stays switched.
  cloud.write({ do: "merge", path: background, data: { article_settings: [false, false, 1, true, true] } });
  preferences.change({ articleSettings: [false, true, 1, false, true] });
  expect(cloud.documents.get(background)).toMatchObject({ article_settings: [false, false, 1, false, true] });
  preferences.change({ lessonsSection: "b94s" });
  expect(cloud.documents.get(background)).toMatchObject({ reading_speed: "0.6", home_screen: "b94s" });

  // At the next start each phone opens on what was last in view there.
  cloud.write({ do: "merge", path: background, data: { home_screen: "gk2d", user_screen: "cm3f" } });
  const restarted = new PreferencesStore(learner.surroundings, learner.clock);
  await restarted.ready;
  expect(restarted.value).toMatchObject({ lessonsSection: "b94s", userSection: "cm3f" });
});
