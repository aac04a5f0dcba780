import { expect, test } from "vitest";
import { userSettings, type UserSettings } from "../../rules/people/settings.ts";
import { BETA, DICTIONARY, EXERCISE_ROWS, GENERAL, NOTIFICATIONS, type SettingRow } from "./settingRows.ts";

const USUAL = userSettings.fromCloud({});

const ALL = [...GENERAL, BETA, ...DICTIONARY, ...EXERCISE_ROWS, ...NOTIFICATIONS];

/** What the row shows after another value was chosen, and the settings that this left. */
function changed(row: SettingRow, settings: UserSettings) {
  let after = settings;
  const control = row.control(settings, (changes) => (after = { ...settings, ...changes }));
  switch (control.kind) {
    case "onOffSwitch":
      control.onChange(!control.value);
      break;
    case "dropdown":
      control.onChange(control.choices.find(({ value }) => value !== control.value)!.value);
      break;
    case "dualOnOffSwitch":
      control.onChange([control.value[0], !control.value[1]]);
      break;
    case "timePicker":
      control.onChange("21:30");
      break;
    case "none":
  }
  return { before: control, after };
}

test.each(ALL.map((row) => [row.title, row] as const))(
  "%s shows what was chosen, also on another device",
  (_, row) => {
    const { before, after } = changed(row, USUAL);
    const sent = userSettings.changes(USUAL, after);
    expect(Object.keys(sent)).toHaveLength(1);
    const elsewhere = userSettings.fromCloud(sent, (fault) => expect.fail(String(fault)));
    const shown = row.control(elsewhere, () => {});
    expect(shown).toMatchObject({ kind: before.kind });
    expect("value" in shown && shown.value).not.toEqual("value" in before && before.value);
  },
);

test("rows that depend on others follow them", () => {
  const titles = (settings: Partial<UserSettings>, which: "isShown" | "active") =>
    ALL.filter((row) => row[which]?.({ ...USUAL, ...settings }) === false).map(({ title }) => title);
  expect(titles({}, "isShown")).toEqual([]);
  expect(titles({ betaTester: false }, "isShown")).toEqual(["Speaking exercises", "Study reports"]);
  const noWriting = USUAL.exerciseSettings.with(0, false);
  expect(titles({ dailyReminder: false, exerciseSettings: noWriting }, "active")).toEqual([
    "Character writing style in training",
    "Daily reminder time",
    "Send daily reminder only if streak not achieved",
  ]);
});
