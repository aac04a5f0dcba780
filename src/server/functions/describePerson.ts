import { CloudError } from "../../cloud/errors.ts";
import type { DeviceDetails } from "../../cloud/functions.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { latestActivity, usageSummary, userStatistics } from "../../rules/study/statistics.ts";
import { supportUserDetails } from "../../rules/support/supportDetails.ts";
import type { CloudFunction } from "../functionContext.ts";
import { takingPauses } from "../limits/index.ts";
import { streakOf } from "../people/daysOfPerson.ts";
import { placeOfProfile, shownAddress } from "../people/profileOfAccount.ts";

/**
 * For support: with what, when and how much somebody learns. Nobody is located: the country is that of the
 * language.
 */
export const describePerson: CloudFunction<"describePerson"> = async (
  uid,
  { person, accounts, documents },
) => {
  if (person.role !== "admin") throw new CloudError("permission-denied");
  const account = accounts.get(uid);
  if (!account) throw new CloudError("not-found");
  // Years of days: each of them takes some milliseconds.
  const pause = takingPauses();
  const activity = documents.read(latestActivity.at(account.uid)) ?? {};
  await pause();
  // Whoever is leaving may write to support about just that.
  const { name } = userProfile.fromCloud(documents.read(placeOfProfile(documents, account.uid)));
  const chosen = documents.read(userSettings.at(account.uid));
  const settings = chosen ? userSettings.fromCloud(chosen) : undefined;
  const { streak } = userStatistics.in(documents, account.uid);
  await pause();
  const { country, timezone, usage } = usageSummary.fromCloud(activity);
  await pause();
  const days = streakOf(documents, account.uid);
  await pause();
  const deviceField = (field: keyof DeviceDetails) =>
    (typeof activity[field] === "string" && activity[field]) || undefined;
  const details = supportUserDetails.toCloud({
    userId: account.uid,
    name: (name || account.displayName) ?? undefined,
    email: shownAddress(account) ?? undefined,
    hskLevel: settings?.hsk,
    charSelection: settings?.charSelection,
    darkMode: settings?.darkMode,
    englishTitle: settings?.englishTitle,
    fontStyle: settings?.fontSelection,
    onboardingDone: settings?.onboardingCompleted,
    autoStrokes: settings?.autoPlayStrokes,
    deviceMaker: deviceField("manufacturer"),
    deviceModel: deviceField("model"),
    systemName: deviceField("system_name"),
    systemVersion: deviceField("device_version"),
    appVersion: deviceField("app_version"),
    appBuild: deviceField("app_build"),
    deviceName: deviceField("node_name"),
    systemLocale: deviceField("system_locale"),
    locationPrimary: country || undefined,
    lastOnline: latestActivity.fromCloud(activity).lastOnline,
    timeZoneName: timezone,
    streak: days,
    streakDate: streak?.streakDate,
    usage,
  });
  await pause();
  return details;
};
