import { whenQuiet } from "../learner/quiet.ts";

/**
 * Keeps the app on the phone, so that it opens without a connection. `openAddress` follows a tap on a notice
 * while the app is open.
 */
export async function keepAppOnPhone(openAddress: (address: string) => void) {
  if (!import.meta.env.PROD || !("serviceWorker" in navigator)) return;
  navigator.serviceWorker.addEventListener("message", ({ data }: MessageEvent<{ open?: string }>) => {
    if (data.open) openAddress(data.open);
  });
  // The worker keeps the fonts that pass through it. Those of the first visit came before it was there.
  navigator.serviceWorker.addEventListener("controllerchange", () => {
    for (const { name } of performance.getEntriesByType("resource"))
      if (name.endsWith(".woff2")) fetch(name).catch(() => {});
  });
  // The files of all other screens must not hold up those of the first.
  await whenQuiet();
  const registration = await navigator.serviceWorker.register("/offline.js", { updateViaCache: "none" });
  // Asked there only: in a tab some browsers would bother the person with a question.
  if (matchMedia("(display-mode: standalone)").matches) await navigator.storage.persist();
  // An app on the home screen is rarely started again: it also looks for a new version when it comes back.
  document.addEventListener("visibilitychange", () => {
    if (document.visibilityState === "visible") registration.update().catch(() => {});
  });
}
