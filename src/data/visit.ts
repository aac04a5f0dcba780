import { dayOf } from "../content/calendar.ts";
import type { Learner } from "./learner.ts";

/** The key in the area "local" of the day on which the server was last asked to remind this learner. */
const REMINDED_ON = "absenceReminder";

/** Tells the server that this learner is here. Nobody waits for it; the next visit makes up for a missed one. */
export async function announceVisit({ cloud, surroundings }: Learner) {
  const tell = (kind: string) =>
    cloud.call("message_initiate", kind).catch((error: unknown) => surroundings.reportError("v72v9s", error));
  await tell("app_opened");
  const today = dayOf(surroundings.now());
  const local = surroundings.area("local");
  if ((await local.get(REMINDED_ON)) === today) return;
  await local.put([[REMINDED_ON, today]]);
  await tell("absence_reminder");
}
