/*
 * Announces a visit, then asks for a reminder unless one was asked for today.
 */
import { TAGS } from "../cloud/report.ts";
import { dayOf } from "../rules/calendar.ts";
import type { Learner } from "./learner.ts";
import { LOCAL_KEYS } from "./local.ts";

/** Tells the server that this learner is here. Nobody waits for it. */
export async function announceVisit({ cloud, surroundings }: Learner) {
  // Failures are reported here, so a failed first call doesn't hold back the reminder.
  const tell = (kind: string) =>
    surroundings
      .ask(() => cloud.call("announceMoment", kind))
      .catch((error: unknown) => surroundings.reportError(TAGS.visit, error));
  await tell("app_opened");
  const today = dayOf(surroundings.now());
  const local = surroundings.area("local");
  if ((await local.get(LOCAL_KEYS.remindedOn)) === today) return;
  // Stored before asking: a reminder that fails isn't tried again that day.
  await local.put([[LOCAL_KEYS.remindedOn, today]]);
  await tell("absence_reminder");
}
