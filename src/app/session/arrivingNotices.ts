import type { Data } from "../../cloud/documents.ts";
import { showNotice } from "../../controls/index.ts";
import type { Learner } from "../../data/learner.ts";

/**
 * Shows what the server has to tell while the app is open: at the foot of the screen, or as the phone shows
 * notices when the person is elsewhere.
 */
export function showArrivingNotices(
  { cloud, surroundings }: Learner,
  openAddress: (address: string) => void,
) {
  const show = async ({ title, body = "", address = "/" }: Data) => {
    if (typeof title !== "string" || typeof body !== "string" || typeof address !== "string") return;
    if (document.visibilityState === "visible") {
      // The person is looking at what it tells.
      if (new URL(address, location.href).href === location.href) return;
      return showNotice(`${title}. ${body}`.trim(), { label: "Open", onClick: () => openAddress(address) });
    }
    const worker = await navigator.serviceWorker?.getRegistration();
    if (worker && "Notification" in window && Notification.permission === "granted") {
      return worker.showNotification(title, { body, data: address });
    }
    // Then it waits for the person to come back.
    document.addEventListener("visibilitychange", () => void show({ title, body, address }), { once: true });
  };
  return cloud.notices((notice) => {
    show(notice).catch((error: unknown) => surroundings.reportError("show notice", error));
  });
}
