import { showAppDialog, showInfoDialog } from "../../../controls/index.ts";

/** Browsers ask once. After a "no" only the learner can allow the microphone, in the browser's own settings. */
export async function showMicrophoneAccessDialog() {
  if (!isSecureContext) {
    await showInfoDialog({
      title: "Microphone Access",
      message:
        "Browsers let only secure pages listen. Open Vexilo at its address that begins with https, and speaking exercises will come.",
    });
    return;
  }
  let wantsSettings = false;
  await showAppDialog({
    title: "Microphone Access",
    icon: "microphone",
    message:
      "The speaking exercises require access to the microphone. Please manage microphone permission by going to your 'App settings'.",
    primaryLabel: "App settings",
    onPrimary: () => void (wantsSettings = true),
    dismissible: true,
  });
  if (!wantsSettings) return;
  await showInfoDialog({
    title: "Allow the microphone",
    message:
      "Open the settings of this page in your browser, next to its address, and allow the microphone. Then come back here.",
  });
}
