/** What several screens have to say in the same words. */

import { showInfoDialog } from "./appDialogs.ts";
import { showNotice } from "./showNotice.ts";

export const tellUnheard = () => showNotice("This can't be heard right now.");

/** The browser can't show the file that was chosen. */
export const tellNoPicture = () =>
  showInfoDialog({
    title: "This is no picture",
    message: "Vexilo can't show this file. Please choose a photo or another picture.",
    icon: "warning",
  });
