import { expect, test } from "@playwright/test";
import { pause, SECOND } from "../src/rules/time.ts";
import { tap, tapTwice } from "./support/fingers.ts";
import { anotherPhone, openApp } from "./support/visitor.ts";

test("the app opens without a connection, at the page where it was left", async ({ page, context }) => {
  await openApp(page);
  await page.getByRole("button", { name: "Dictionary" }).click();
  await page.evaluate(async () => {
    await navigator.serviceWorker.ready;
  });
  // A file beside the app is no place in it.
  await page.goto("/terms.html");
  await expect(page).toHaveTitle("Terms");
  await page.goBack();
  await context.setOffline(true);
  await page.reload();
  await expect(page.getByRole("button", { name: "Dictionary" })).toHaveAttribute("aria-current", "page");
  await page.goto("/practice/review");
  await expect(page.getByRole("button", { name: "Practice" })).toHaveAttribute("aria-current", "page");
});

test("back leads through tabs and pages as they were seen", async ({ page }) => {
  await openApp(page, "/lessons/list");
  await page.getByRole("button", { name: "User", exact: true }).click();
  await page.getByRole("button", { name: "Settings", exact: true }).click();
  await page.getByRole("button", { name: "Feedback" }).click();
  const form = page.getByRole("dialog", { name: "Feedback" });
  await expect(form).toBeVisible();
  await page.goBack();
  await expect(form).toBeHidden();
  await expect(page).toHaveURL(/user\/settings/);
  await page.goBack();
  await expect(page).toHaveURL(/lessons\/list/);
});

test("level and theme change the whole app at once, and stay", async ({ page }) => {
  await openApp(page, "/user/settings", { settings: { hsk: 2 } });
  const look = () =>
    page.evaluate(() => Object.fromEntries(Object.entries(document.documentElement.dataset)));
  // The phone turns dark in the evening, and its own bars with it.
  const barsGoOn = () =>
    page.evaluate(() => {
      const bar = document.querySelector<HTMLMetaElement>("[name=theme-color]")!;
      return bar.content === getComputedStyle(document.documentElement).backgroundColor;
    });
  await expect.poll(barsGoOn).toBe(true);
  await page.emulateMedia({ colorScheme: "dark" });
  await expect.poll(barsGoOn).toBe(true);

  await page.getByRole("combobox", { name: /HSK level/ }).click();
  await page.getByRole("option", { name: "HSK 7-9" }).click();
  await expect.poll(look).toMatchObject({ level: "7" });
  await page.getByRole("combobox", { name: /Dark Mode/ }).click();
  await page.getByRole("option", { name: "On" }).click();
  await expect.poll(look).toMatchObject({ level: "7", theme: "dark" });
  await page.reload();
  await expect(page.getByRole("combobox", { name: /HSK level/ })).toContainText("HSK 7-9");
  expect(await look()).toMatchObject({ level: "7", theme: "dark" });
});

test("settings changed in a hurry all count, also on another device", async ({ page }) => {
  await openApp(page, "/user/settings");
  const other = await anotherPhone(page);
  await other.goto("/user/settings");
  await expect(other.getByRole("switch", { name: "English titles" })).toBeChecked();

  await tap(page.getByRole("switch", { name: "English titles" }));
  await tap(page.getByRole("switch", { name: "Sensitive words" }));
  await tapTwice(page.getByRole("switch", { name: "Sound effects" }));
  await page.getByLabel("Daily reminder time").fill("21:35");
  await expect(other.getByLabel("Daily reminder time")).toHaveValue("21:35");
  await expect(other.getByRole("switch", { name: "English titles" })).not.toBeChecked();
  await expect(other.getByRole("switch", { name: "Sensitive words" })).toBeChecked();
  await expect(other.getByRole("switch", { name: "Sound effects" })).not.toBeChecked();
});

test("a guest who signs out is asked first, and the next person starts from the beginning", async ({
  page,
}) => {
  await openApp(page, "/user/settings", { name: "Mila" });
  await page.getByRole("button", { name: "Sign out" }).click();
  await page.getByRole("button", { name: "Yes" }).click();
  await expect(page.getByRole("button", { name: "Get started" })).toBeVisible();
  await page.goBack();
  await expect(page.getByText("Mila")).toHaveCount(0);
});

test("a page whose code can't be fetched says so, and comes once it can", async ({ page }) => {
  await openApp(page, "/dictionary");
  await page.route("**/assets/SettingsSection*", (route) => route.abort());
  await page.evaluate(async () => {
    const workers = await navigator.serviceWorker.getRegistrations();
    await Promise.all(workers.map((worker) => worker.unregister()));
    await Promise.all((await caches.keys()).map((name) => caches.delete(name)));
  });
  await page.goto("/user/settings");
  await expect(page.getByRole("heading", { name: "This page could not be opened" })).toBeVisible();
  await page.unroute("**/assets/SettingsSection*");
  await expect(page.getByRole("heading", { name: "General" })).toBeVisible();
});

for (const [what, files] of [
  ["code", "**/assets/index-*.js"],
  ["style sheet", "**/assets/index-*.css"],
] as const) {
  test(`a first visit whose ${what} doesn't arrive offers another try`, async ({ page }) => {
    await page.route(files, (route) => route.abort());
    await page.goto("/");
    const again = page.getByRole("button", { name: "Try again" });
    await expect(again).toBeVisible();
    await page.unroute(files);
    await again.click();
    await expect(page.getByRole("button", { name: "Get started" })).toBeVisible();
  });
}

test("a file that gets lost on the way is fetched again, and nobody is asked", async ({ page }) => {
  await page.route("**/assets/index-*.js", (route) => route.abort(), { times: 1 });
  await page.goto("/");
  await expect(page.getByRole("button", { name: "Get started" })).toBeVisible();
});

test("whoever has forbidden the site to store data reads that, not that the line is weak", async ({
  page,
}) => {
  await page.addInitScript(() =>
    Object.defineProperty(window, "localStorage", {
      get() {
        throw new DOMException("Access is denied for this document", "SecurityError");
      },
    }),
  );
  await page.goto("/");
  await expect(page.getByText("doesn't let this site store data")).toBeVisible();
  await expect(page.getByText("The connection is too weak")).toBeHidden();
});

test("dialogs come once the connection is back, without a reload", async ({ page }) => {
  await page.route("**/assets/Hosts*", (route) => route.abort());
  await openApp(page, "/user/settings");
  await page.getByRole("button", { name: "Sign out" }).click();
  await pause(2 * SECOND);
  await page.unroute("**/assets/Hosts*");
  await expect(page.getByRole("button", { name: "Yes" })).toBeVisible();
});

test("characters missed in a tunnel come once the connection is back, without a reload", async ({ page }) => {
  let missed = 0;
  const files = "**/*subset*.woff2";
  await page.route(files, (route) => {
    missed++;
    return route.abort();
  });
  await openApp(page, "/word/睡觉");
  await expect.poll(() => missed).toBeGreaterThan(0);
  await page.unroute(files);
  const characters = () =>
    page.evaluate(() => {
      const fonts = [...document.fonts].filter(({ family }) => family.includes("WenKai"));
      return [...new Set(fonts.map(({ status }) => status))].toSorted();
    });
  await expect.poll(characters).toEqual(["loaded", "unloaded"]);
});

test("the app waits for its style sheet, which may come after its code", async ({ page }) => {
  await page.addInitScript(() => {
    // Browsers run code at once where a script has put the style sheet in.
    new MutationObserver((_, observer) => {
      const sheet = document.querySelector("link[rel=stylesheet]");
      if (!sheet) return;
      observer.disconnect();
      sheet.replaceWith(sheet.cloneNode());
    }).observe(document, { childList: true, subtree: true });
  });
  await page.route("**/assets/index-*.css", async (route) => {
    await pause(SECOND);
    await route.continue();
  });
  await page.goto("/");
  await expect(page.getByRole("button", { name: "Get started" })).toBeVisible({ timeout: 8 * SECOND });
});
