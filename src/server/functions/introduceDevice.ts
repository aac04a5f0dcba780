import type { Change, Value } from "../../cloud/documents.ts";
import type { DeviceDetails } from "../../cloud/functions.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { isData, tellLog, timeZone } from "../../rules/records/kinds.ts";
import { latestActivity } from "../../rules/study/statistics.ts";
import { deviceList } from "../collections/serverDocuments.ts";
import type { CloudFunction } from "../functionContext.ts";
import { keepProfile } from "../people/profileOfAccount.ts";

const LONGEST = 200;
/** Nobody has more phones, but anybody can make up models. */
const MOST_MODELS = 20;

/**
 * An app has opened: notes who it is, with what, and when. Address, verification and ways to sign in come
 * from the account, never from the app.
 */
export const introduceDevice: CloudFunction<"introduceDevice"> = async (device, context) => {
  const { person, accounts, documents, reminders } = context;
  const account = accounts.get(person.uid);
  if (!account) return [false, false];
  // The server may have stopped when the account had changed, and the profile not yet.
  await keepProfile(documents, accounts, person.uid);
  const values = Object.fromEntries(
    Object.entries(device).map(([name, value]) => [name, value.slice(0, LONGEST)]),
  ) as DeviceDetails;
  const { uid, email, displayName } = account;
  const set = (fields: Readonly<Record<string, Value>>): Change[] => [
    ...Object.entries(fields).map(([name, value]): Change => [[name], "set", value]),
    [["user_id"], "set", uid],
    [["updated"], "now"],
  ];
  const build = Number.parseInt(values.app_build, 10) || 0;
  const sides = { email_verified: account.emailVerified, configured_for: build };
  const timezone = timeZone.read(values.time_zone, "cloud", tellLog) ?? "UTC";
  const isElsewhere = documents.read(latestActivity.at(uid))?.timezone !== timezone;
  const { device_info: devices } = documents.read(deviceList.at(uid)) ?? {};
  const model = values.model || "unknown";
  const others = Object.entries(isData(devices) ? devices : {}).filter(([other]) => other !== model);
  const isNameless = !documents.read(userProfile.at(uid))?.name && displayName !== null;
  await documents.put(
    {
      do: "merge",
      path: userProfile.at(uid),
      changes: set({ time_zone: timezone, ...(isNameless && { name: displayName }) }),
    },
    {
      do: "merge",
      path: deviceList.at(uid),
      // One entry for each model: a new phone of the same kind replaces the old one.
      changes: set({ device_info: Object.fromEntries([...others.slice(1 - MOST_MODELS), [model, values]]) }),
    },
    {
      do: "merge",
      path: userSettings.at(uid),
      changes: set({ ...sides, tenant_id: null, provider_ids: [...account.signInWith] }),
    },
    {
      do: "merge",
      path: latestActivity.at(uid),
      changes: [
        ...set({
          ...values,
          ...sides,
          email,
          name: displayName,
          timezone,
          country: countryOf(values.system_locale),
        }),
        latestActivity.change("lastOnline", "now"),
      ],
    },
  );
  // What was planned before had the hours of another place.
  if (isElsewhere) await reminders.hear(uid, "app_opened");
  return [true, true];
};

/** "de-AT" tells Austria; "de" alone tells no country: Spanish is spoken in many. */
function countryOf(locale: string): string {
  try {
    const { region } = new Intl.Locale(locale);
    return (region !== undefined && new Intl.DisplayNames("en", { type: "region" }).of(region)) || "";
  } catch {
    return "";
  }
}
