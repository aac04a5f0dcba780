import { expect, test, type Browser, type Page } from "@playwright/test";
import type { Data } from "../src/cloud/documents.ts";
import { callFrame } from "../src/cloud/functions.ts";
import { classesOf } from "../src/content/classes.ts";
import { signInAsAdministrator } from "./support/administrator.ts";
import { openApp, tellServer } from "./support/visitor.ts";

/** `OPENINGS=200 npx playwright test tests/openings.spec.ts` does it as often as one learner opens the app in a year. */
const OPENINGS = Number(process.env.OPENINGS ?? 6);
const SIDE_BY_SIDE = 3;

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
async function openClass(teacher: Page) {
  const uid = await signInAsAdministrator(teacher);
  const classId = crypto.randomUUID();
  await tellServer(teacher, uid, callFrame("openClass", { classId, name: "Panda" })(1));
  const opened = (await tellServer(teacher, uid, ["get", 1, `${classesOf(uid)}/${classId}`])) as Data;
  return `/teaching?key=${opened.invitation_link as string}`;
}

/** Somebody who looks around: what lies open is closed now and then, otherwise the next thing is tapped. */
async function lookAround(page: Page, chance: () => number) {
  const tap = async (name: string | RegExp) => {
    await page
      .getByRole("button", { name })
      .last()
      .click({ timeout: 400 })
      .catch(() => {});
    await page.waitForTimeout(900 * chance());
  };
  const ways = [/^Lessons/, /^Dictionary/, /^Practice/, "Topics", "My words", "All topics", /days? in a row/];
  for (let taps = 0; taps < 12; taps++) {
    if (await page.getByRole("dialog").count()) await tap(/^(Ok|Skip|Close|Return|Continue)$/);
    else await tap(ways[Math.floor(ways.length * chance())]!);
  }
}

async function visit(browser: Browser, kind: string, link: string, chance: () => number) {
  const phone = await browser.newContext();
  await phone.addInitScript(mayAsk);
  await phone.addInitScript(watch);
  const page = await phone.newPage();
  const slow = await phone.newCDPSession(page);
  await slow.send("Emulation.setCPUThrottlingRate", { rate: 4 });
  const email = `${crypto.randomUUID()}@example.org`;
  // The path is explained to those who have begun.
  const texts = { 8031: { completion: 1 } };
  await openApp(page, kind === "class" ? link : "/", { email, ...(chance() < 0.5 && { texts }) });
  const lookingAround = lookAround(page, chance);
  if (kind === "notice") {
    await page.waitForTimeout(3_000 * chance());
    await page.evaluate(() =>
      navigator.serviceWorker.dispatchEvent(new MessageEvent("message", { data: { open: "/read/8044" } })),
    );
  }
  await lookingAround;
  const opened = await page.evaluate(() => [...(globalThis as Watched).opened!]);
  await phone.close();
  return opened.map((open) => `${kind}: ${open}`);
}

test("whatever opens by itself comes alone, also on a slow phone", async ({ page, browser }) => {
  test.setTimeout(OPENINGS * 60_000);
  const link = await openClass(page);
  const kinds = Array.from({ length: OPENINGS }, (_, at) => ["class", "notice", "first visit"][at % 3]!);
  const opened: string[] = [];
  const go = async () => {
    for (let kind = kinds.pop(); kind; kind = kinds.pop())
      opened.push(...(await visit(browser, kind, link, Math.random)));
  };
  await Promise.all(Array.from({ length: SIDE_BY_SIDE }, go));
  if (process.env.OPENINGS) console.log(opened.toSorted().join("\n"));
  expect(opened.some((one) => one.includes("Notifications"))).toBe(true);
  expect(opened.filter((one) => one.includes(" + "))).toEqual([]);
});
