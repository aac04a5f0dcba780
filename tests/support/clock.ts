import { expect, type Page } from "@playwright/test";

/** Longer than the app waits for any answer. */
const NOBODY_WAITS_SO_LONG = 20_000;

/**
 * Until this holds, the app's clock jumps ahead whenever nothing has come for a moment: what hangs is given up at once.
 * The clock is the app's own after `page.clock.install()`, to be called before it opens.
 */
export async function withoutWaiting(page: Page, holds: (within: { timeout: number }) => Promise<unknown>) {
  // A busy machine needs longer, and what is given up too soon begins anew.
  let timeout = 1_000;
  await expect(async () => {
    try {
      await holds({ timeout });
    } catch (error) {
      timeout *= 1.2;
      await page.clock.runFor(NOBODY_WAITS_SO_LONG);
      throw error;
    }
  }).toPass({ intervals: [0], timeout: 90_000 });
}
