import type { Data } from "../../cloud/documents.ts";
import { userSettings, type UserSettings } from "../../rules/people/settings.ts";
import { latestActivity } from "../../rules/study/statistics.ts";
import { FollowedChoices, type Places, stamped } from "../followedRecord.ts";
import type { Surroundings } from "../surroundings.ts";

/**
 * The learner's settings: `settings.value.darkMode`, `settings.change({ darkMode: "on" })`.
 * Ask `knowledge` before concluding anything from a default, such as "has no birthday yet".
 */
export class SettingsStore extends FollowedChoices<UserSettings> {
  constructor(surroundings: Surroundings) {
    super(surroundings, userSettings.at(surroundings.uid), userSettings);
  }

  /** The HSK level that the learner works on, 1 to 7. */
  get hskLevel() {
    return this.value.hsk;
  }

  override change(changes: Partial<UserSettings>) {
    const before = this.value;
    const delivery = super.change(changes);
    const { dailyReminder, dailyReminderTime } = this.value;
    if (dailyReminder !== before.dailyReminder || dailyReminderTime !== before.dailyReminderTime) {
      const { ask, cloud } = this.surroundings;
      const tellServer = () => ask(() => cloud.call("announceMoment", "daily_reminder"));
      delivery?.delivered.then(tellServer).catch(() => {
        // The server reads the time from the settings at the latest when the next reminder is due.
      });
    }
    return delivery;
  }

  protected override send(fields: Data, before: Places) {
    const { cloud, uid } = this.surroundings;
    const changes = stamped(uid, fields, before);
    return cloud.write(
      { do: "merge", path: this.path, changes },
      // The account's record, from which support and statistics work.
      {
        do: "merge",
        path: latestActivity.at(uid),
        changes: [...changes, latestActivity.change("lastOnline", "now")],
      },
    );
  }
}
