import { showInfoDialog } from "../../controls/index.ts";
import type { Learner } from "../../learner/learner.ts";
import { LOCAL_KEYS } from "../../learner/local.ts";

/**
 * Asks once on each phone whether notices may be shown, and keeps what the phone allows in the settings. Who says
 * nothing finds the question again beside the settings of the notices. Undefined when there is nothing to ask.
 */
export async function noticesQuestion({ settings, surroundings }: Learner) {
  if (!("Notification" in window)) return undefined;
  const keepAnswer = () => {
    const { permission } = Notification;
    const notifications = permission === "default" ? "not_determined" : permission;
    if (notifications !== settings.value.notifications) settings.change({ notifications });
  };
  const local = surroundings.area("local");
  if (Notification.permission !== "default" || (await local.get(LOCAL_KEYS.askedForNotices))) {
    keepAnswer();
    return undefined;
  }
  return async () => {
    let answered: Promise<unknown> | undefined;
    await Promise.all([
      local.put([[LOCAL_KEYS.askedForNotices, true]]),
      showInfoDialog({
        title: "Notifications",
        message:
          "If you would like to be notified when a new article is added, your progress status, and when other users contact you, then please allow notifications",
        // Browsers ask only in answer to a tap.
        onOk: () => void (answered = Notification.requestPermission()),
      }),
    ]);
    await answered;
    keepAnswer();
  };
}
