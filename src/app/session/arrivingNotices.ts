import type { Data } from "../../cloud/documents.ts";
import { showNotice } from "../../controls/index.ts";
import type { Learner } from "../../learner/learner.ts";
import { noticeLink } from "../../rules/people/campaigns.ts";
import { cutShort } from "../../rules/wording.ts";
import { noteClick, readLink } from "../navigation/links.ts";

/** What can be read before it goes. The whole text waits behind "Open", and among the latest notifications. */
const LONGEST = 110;

/**
 * Shows what the server has to tell while the app is open: at the foot of the screen, or as the phone shows
 * notices when the person is elsewhere.
 */
export function showArrivingNotices(learner: Learner, openAddress: (address: string) => void) {
  const { cloud, surroundings } = learner;
  const show = async (notice: Data) => {
    const { title, body = "" } = notice;
    const link = noticeLink(notice);
    const way = readLink(new URL(link, location.href));
    if (typeof title !== "string" || typeof body !== "string" || !way) return;
    if (document.visibilityState === "visible") {
      const { leadsTo, click } = way;
      if (click) noteClick(learner, click, true);
      // The person is looking at what it tells.
      if (new URL(leadsTo, location.href).href === location.href) return;
      return showNotice(cutShort(`${title.replace(/\.$/, "")}. ${body}`.trim(), LONGEST), {
        label: "Open",
        onClick: () => openAddress(leadsTo),
      });
    }
    const worker = await navigator.serviceWorker?.getRegistration();
    if (worker && "Notification" in window && Notification.permission === "granted") {
      return worker.showNotification(title, { body, data: link });
    }
    // Then it waits for the person to come back.
    document.addEventListener("visibilitychange", () => void show(notice), { once: true });
  };
  return cloud.notices((notice) => {
    show(notice).catch((error: unknown) => surroundings.reportError("show notice", error));
  });
}
