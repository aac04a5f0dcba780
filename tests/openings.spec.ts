import { expect, test, type Browser, type Page } from "@playwright/test";
import { pick, shuffled } from "../src/rules/chance.ts";
import { openClass, signInAsAdministrator } from "./support/administrator.ts";
import { followNotice } from "./support/screen.ts";
import { openApp } from "./support/visitor.ts";

/** Each phone opens three things. `PHONES=67 npx playwright test tests/openings.spec.ts --trace off` tells what was open. */
const PHONES = Number(process.env.PHONES ?? 1);
const SIDE_BY_SIDE = 4;

/** What was open, from one change of the page to the next: one name, or several with "+" between them. */
type Watched = typeof globalThis & { opened?: Set<string> };

/** Writes down which sheets, dialogs, guides and lists are open. */
const watch = () => {
  const opened = ((globalThis as Watched).opened = new Set<string>());
  const look = () => {
    const open = [...document.querySelectorAll("[role=dialog], [role=menu], [role=listbox]")]
      .filter((one) => one.checkVisibility() && one.matches("[data-open], :has([data-open])"))
      .map((one) => one.textContent.slice(0, 40));
    if (open.length > 0) opened.add(open.join(" + "));
  };
  new MutationObserver(look).observe(document, { childList: true, subtree: true });
};

/** Browsers without a screen never ask, and then the app doesn't either. */
const mayAsk = () => {
  Object.defineProperty(Notification, "permission", { value: "default" });
  Notification.requestPermission = async () => "default";
};

/** Resolves to the link that invites students. */
async function inviteToClass(teacher: Page) {
  const { key } = await openClass(teacher, await signInAsAdministrator(teacher), "Panda");
  return `/teaching?key=${key}`;
}

const CLOSES = /^(Ok|Skip|Close|Return|Continue)$/;
const WAYS = [/^Lessons/, /^Dictionary/, /^Practice/, "Topics", "My words", "All topics", /in a row/];

const tap = async (page: Page, name: string | RegExp) => {
  const button = page.getByRole("button", { name }).last();
  await button.click({ timeout: 500 }).catch(() => {});
};

/** What lies open is closed, otherwise the next thing is tapped. */
async function lookAround(page: Page) {
  for (let taps = 0; taps < 4; taps++) {
    const isOpen = (await page.getByRole("dialog").count()) > 0;
    await tap(page, isOpen ? CLOSES : pick(WAYS, Math.random)!);
    await page.waitForTimeout(2_500 * Math.random());
  }
}

/** A first visit, a notice and the link of a class, in any order. Resolves to what was open meanwhile. */
async function visit(browser: Browser, classLink: string) {
  const phone = await browser.newContext();
  await phone.addInitScript(mayAsk);
  await phone.addInitScript(watch);
  const page = await phone.newPage();
  const slow = await phone.newCDPSession(page);
  await slow.send("Emulation.setCPUThrottlingRate", { rate: 4 });
  const [first, ...later] = shuffled(["/lessons/path", "/read/8044", classLink], Math.random);
  // The path is explained to those who have begun.
  const texts = { 8031: { completion: 1 } };
  await openApp(page, first, { email: `${crypto.randomUUID()}@example.org`, texts });
  await lookAround(page);
  for (const address of later) {
    await followNotice(page, address);
    await lookAround(page);
  }
  // What had to wait comes as soon as the person rests.
  await followNotice(page, "/lessons/path");
  let opened: readonly string[] = [];
  await expect(async () => {
    // The card of the streak has no button that closes it.
    await page.keyboard.press("Escape");
    await tap(page, CLOSES);
    opened = await page.evaluate(() => [...(globalThis as Watched).opened!]);
    for (const waited of ["Joined to new class", "Notifications", "Learning Path"])
      expect(opened.join("\n")).toContain(waited);
  }).toPass({ intervals: [1_000] });
  await phone.close();
  return opened;
}

test("whatever opens by itself comes alone, also on a slow phone", async ({ page, browser }) => {
  test.setTimeout((1 + PHONES) * 120_000);
  const link = await inviteToClass(page);
  const opened: string[] = [];
  let left = PHONES;
  const go = async () => {
    while (left-- > 0) opened.push(...(await visit(browser, link)));
  };
  await Promise.all(Array.from({ length: SIDE_BY_SIDE }, go));
  if (process.env.PHONES) console.log(opened.toSorted().join("\n"));
  expect(opened.filter((one) => one.includes(" + "))).toEqual([]);
});
