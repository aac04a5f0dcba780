/** What several screens have to say in the same words. */

import { showInfoDialog } from "./appDialogs.ts";
import { showNotice } from "./showNotice.ts";

export const tellUnheard = () => showNotice("This can't be heard right now.");

/** Listening ended amid a text. Whoever has the phone in a pocket reads it on taking it out. */
export function tellBrokenOff() {
  if (document.visibilityState === "visible")
    showNotice("The next line is not on your phone yet. Listen on from here when you are online.");
  else document.addEventListener("visibilitychange", tellBrokenOff, { once: true });
}

/** The browser can't show the file that was chosen. */
export const tellNoPicture = () =>
  showInfoDialog({
    title: "This is no picture",
    message: "Vexilo can't show this file. Please choose a photo or another picture.",
    icon: "warning",
  });
