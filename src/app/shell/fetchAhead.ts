import { pause } from "../../content/time.ts";
import { pages, sections } from "../pages.ts";

const AFTER_FIRST_SCREEN = 3_000;

/** Safari has no idle moments to ask for. */
const whenIdle = () =>
  new Promise<void>((resolve) => {
    if ("requestIdleCallback" in window) requestIdleCallback(() => resolve(), { timeout: 10_000 });
    else setTimeout(resolve, 200);
  });

/** Reads the code of further screens in idle moments, so that the first tap on a tab is as quick as the second. */
export async function fetchScreensAhead() {
  await pause(AFTER_FIRST_SCREEN);
  for (const { load } of [...Object.values(sections), ...Object.values(pages)]) {
    await whenIdle();
    // Anyone who opens the screen later learns of the failure and can try again.
    await load().catch(() => {});
  }
}
