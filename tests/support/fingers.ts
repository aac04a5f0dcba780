import { expect, type Locator, type Page } from "@playwright/test";
import { DOUBLE_TAP } from "../../src/controls/buttons/doubleTap.ts";

/** How soon the second tap of people comes who tap everything twice, in milliseconds. */
const AGAIN = 170;

const hasty = new WeakSet<Page>();

/** From now on this person taps twice whatever `press` taps. */
export const tapEverythingTwice = (page: Page) => void hasty.add(page);

const tappedAt = new WeakMap<Page, number>();

/** At the pace of people, who see first what the last tap did. What comes sooner is a second tap, which counts for none. */
async function atPeoplesPace(page: Page, touch: () => Promise<void>) {
  await page.waitForTimeout(Math.max(0, (tappedAt.get(page) ?? 0) + DOUBLE_TAP - Date.now()));
  const drawn = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  // The last tap may have led to another page.
  if (tappedAt.has(page)) await page.evaluate(drawn).catch(() => {});
  await touch();
  tappedAt.set(page, Date.now());
}

/** As this person does: once or twice. */
export const tap = (target: Locator) =>
  hasty.has(target.page()) ? tapTwice(target) : atPeoplesPace(target.page(), () => target.click());

export const tapTwice = (target: Locator) => atPeoplesPace(target.page(), () => touchTwice(target));

/** At one spot. Their moments are told to the browser: a busy machine would be slower than any finger. */
async function touchTwice(target: Locator) {
  const page = target.page();
  await expect(target).toBeEnabled();
  // Brings it into view, and waits until nothing lies over it.
  await target.hover();
  const { x, y, width, height } = (await target.boundingBox())!;
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  const phone = await page.context().newCDPSession(page);
  const touch = async (moment: number) => {
    const down = phone.send("Input.dispatchTouchEvent", {
      type: "touchStart",
      touchPoints,
      timestamp: moment / 1000,
    });
    const up = phone.send("Input.dispatchTouchEvent", {
      type: "touchEnd",
      touchPoints: [],
      timestamp: (moment + 40) / 1000,
    });
    await Promise.all([down, up]);
  };
  const first = Date.now();
  await touch(first);
  await page.waitForTimeout(AGAIN);
  await touch(first + AGAIN);
  await phone.detach();
}
