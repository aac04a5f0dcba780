import type { ChildProcess } from "node:child_process";
import {
  cpSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { join, resolve } from "node:path";
import { expect, type Page, test } from "@playwright/test";
import { startServer, stopServer } from "./support/ownServer.ts";
import { practiseTea } from "./support/practise.ts";
import { openApp, openTab, silence, tabOf } from "./support/visitor.ts";

const port = Number(process.env.TEST_PORT ?? 8093) + 1000;
const address = `http://127.0.0.1:${port}`;
const folder = resolve(`build/versions-${port}`);
const old = join(folder, "old");

test.use({ baseURL: address });
// All have the same server.
test.describe.configure({ mode: "default" });

/** The built app as one before: with other names for all its files, and another number if it is an older version. */
function makeOld(number?: string) {
  rmSync(old, { recursive: true, force: true });
  mkdirSync(old, { recursive: true });
  symlinkSync(resolve("data"), join(old, "data"));
  cpSync("build/server", join(old, "build/server"), { recursive: true });
  cpSync("build/web", join(old, "build/web"), {
    recursive: true,
    filter: (name) => !/\.(br|gz)$/.test(name),
  });
  renameSync(join(old, "build/web/assets"), join(old, "build/web/before"));
  const { version } = JSON.parse(readFileSync("package.json", "utf8")) as { version: string };
  for (const name of readdirSync(join(old, "build"), { recursive: true, encoding: "utf8" })) {
    if (!/\.(js|html|css)$/.test(name)) continue;
    const file = join(old, "build", name);
    let text = readFileSync(file, "utf8").replaceAll(version, number ?? version);
    if (name.startsWith("web")) text = text.replaceAll("assets/", "before/");
    if (/(offline\.js|index\.html)$/.test(name)) text = text.replace(/\b[0-9a-f]{12}\b/g, "0".repeat(12));
    writeFileSync(file, text);
  }
}

let server: ChildProcess | undefined;

async function stop() {
  const ending = server;
  server = undefined;
  if (ending) await stopServer(ending);
}

const serve = async (version: string) =>
  void (server = await startServer(port, join(folder, "data"), version));

test.afterEach(async () => {
  await stop();
  rmSync(folder, { recursive: true, force: true });
});

/** The server gets the new version, while somebody turns the reminder off. */
async function renewServer(page: Page) {
  const reminder = page.getByRole("switch", { name: "Daily reminder", exact: true });
  await expect(reminder).toBeChecked();
  await page.waitForTimeout(3_000);
  await stop();
  await reminder.click();
  await serve(".");
  return { reminder, offer: page.getByRole("dialog", { name: "Update available" }) };
}

test("a running app offers the next version, keeps what was unsent, and tells its news once", async ({
  page,
  browser,
}) => {
  test.slow();
  makeOld("0.0.900");
  await serve(old);
  await openApp(page, "/user/settings");
  await page.evaluate(() => navigator.serviceWorker.ready);
  const { reminder, offer } = await renewServer(page);
  await offer.getByRole("button", { name: "Update" }).click();

  const news = page.getByRole("dialog", { name: "What is new in Vexilo" });
  await expect(news).toContainText("Your own texts");
  await expect(news).not.toContainText("Edge-to-Edge");
  await news.getByRole("button", { name: "Continue" }).click();
  await expect(reminder).not.toBeChecked();
  await page.reload();

  const newcomer = await (await browser.newContext({ baseURL: address })).newPage();
  await openApp(newcomer);
  await expect(tabOf(newcomer, "Lessons")).toBeVisible();
  await newcomer.waitForTimeout(5_000);
  for (const one of [page, newcomer])
    await expect(one.getByRole("dialog", { name: /new|Update/ })).toHaveCount(0);
  await openTab(page, "Lessons");
});

test("without a worker, too, an open app finds what was built anew, and a part that is gone brings it", async ({
  browser,
}) => {
  test.slow();
  makeOld();
  await serve(old);
  const context = await browser.newContext({ baseURL: address, serviceWorkers: "block" });
  const page = await context.newPage();
  await openApp(page, "/user/settings");
  const { reminder, offer } = await renewServer(page);
  await expect(offer).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(offer).toHaveCount(0);

  const ofNewVersion = page.locator("script[src*='/assets/']");
  await expect(ofNewVersion).toHaveCount(0);
  const feedback = page.getByRole("button", { name: "Feedback" });
  await feedback.click();
  await expect(ofNewVersion).toHaveCount(1);
  await expect(reminder).not.toBeChecked();
  await feedback.click();
  await expect(page.getByRole("dialog", { name: "Feedback" }).getByRole("textbox")).toBeVisible();
  await context.close();
});

test("what nobody waits for brings no new version: a training goes on to its end", async ({ browser }) => {
  test.slow();
  makeOld();
  await serve(old);
  const context = await browser.newContext({ baseURL: address, serviceWorkers: "block" });
  const page = await context.newPage();
  await silence(page);
  await page.route("**/before/DonePage-*.js", (route) => route.abort());
  await openApp(page, "/training?words=茶&skills=reading");
  await expect(page.getByRole("heading", { name: "New word" })).toBeVisible();
  await page.waitForTimeout(3_000);

  await stop();
  await serve(".");
  const missed = page.waitForResponse(/before\/DonePage/);
  await page.unroute("**/before/DonePage-*.js");
  await missed;
  await page.waitForTimeout(1_000);
  const ofNewVersion = page.locator("script[src*='/assets/']");
  await expect(ofNewVersion).toHaveCount(0);
  // At its end the page is loaded anew.
  await practiseTea(page).catch(() => {});
  await expect(page.getByRole("heading", { name: "Congratulations!" })).toBeVisible();
  await expect(ofNewVersion).toHaveCount(1);
  await context.close();
});
