import { expect, type Locator, test, type Page } from "@playwright/test";
import type { Data, FoundDocument, Query } from "../src/cloud/documents.ts";
import { QUERIES } from "../src/cloud/queries.ts";
import { DOUBLE_TAP } from "../src/controls/buttons/doubleTap.ts";
import { writtenRows } from "../src/rules/texts/textListEntry.ts";
import { privateText } from "../src/rules/texts/texts.ts";
import { signInAsAdministrator } from "./support/administrator.ts";
import { aConnection } from "./support/connection.ts";
import { expectNotice, openApp, press, silence, tellServer } from "./support/visitor.ts";

/** Milliseconds after a tap at which the line dies: before the server has it, while it works, before its answer comes. */
const MOMENTS = [0, 1, 2, 4, 8, 15, 30, 60, 120, 250];

const find = (page: Page, uid: string, query: Query) =>
  tellServer(page, uid, ["query", 1, query]) as Promise<readonly FoundDocument[]>;

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

type TestConnection = Awaited<ReturnType<typeof aConnection>>;

/** Taps while the line dies; then it comes back. */
async function tapAndLose(connection: TestConnection, moment: number, target: Locator) {
  // Without the line a button that still waits for its last answer would wait for ever.
  await expect(target).not.toHaveAttribute("aria-busy", "true");
  setTimeout(connection.die, moment);
  await target.click();
  await new Promise((resolve) => setTimeout(resolve, moment + 100));
  await connection.comeBack();
}

test.describe("whatever the line does, the app says what happened", () => {
  test("an account is made, and its answer lost", async ({ page }) => {
    await openApp(page, "/user/settings", { name: "Mei" });
    await page.route("**/api/account/signUp", async (route) => {
      await route.fetch();
      await route.abort();
      await page.unroute("**/api/account/signUp");
    });
    await page.getByRole("button", { name: "You learn as a guest" }).click();
    await page.getByRole("textbox", { name: "Email" }).fill(`mei${Date.now()}@example.org`);
    await page.getByLabel("Password", { exact: true }).fill("correct horse");
    await press(page, "Create account");
    await expectNotice(page, "We have sent an email to mei");
    await page.reload();
    await expect(page.getByRole("button", { name: "Sign out" })).toBeVisible();
  });

  test("following", async ({ page }) => {
    const other = await openApp(page, "/app.webmanifest", { name: "Ben" });
    const connection = await aConnection(page);
    const uid = await openApp(page, `/person/${other}`, { email: `ada${Date.now()}@example.org` });
    for (const [index, moment] of MOMENTS.entries()) {
      const isFollowed = index % 2 === 0;
      const names = isFollowed ? ["Follow Ben", "Following Ben"] : ["Following Ben", "Follow Ben"];
      await tapAndLose(connection, moment, button(page, names[0]!));
      await expect(button(page, names[1]!)).toBeEnabled();
      const own = (await tellServer(page, uid, ["get", 1, `users/${uid}`])) as Data;
      expect(own.following, `after ${moment} ms`).toEqual(isFollowed ? [other] : []);
      await page.waitForTimeout(DOUBLE_TAP);
    }
  });

  test("articles are created, shared and deleted once", async ({ page }) => {
    test.slow();
    await silence(page);
    const connection = await aConnection(page);
    const uid = await openApp(page, "/articles/own", { email: `eva${Date.now()}@example.org` });
    const ask = (path: string) => tellServer(page, uid, ["get", 1, path]) as Promise<Data | null>;
    /** Ids of the author's articles: the list follows a moment after they were saved or deleted. */
    const articles = async () => Object.keys((await ask(writtenRows.at(uid)))?.["0"] ?? {});
    for (const [index, moment] of MOMENTS.entries()) {
      await page.goto("/write");
      await page.getByLabel("Title").fill(`喝茶${index}`);
      await page.getByLabel("Article", { exact: true }).fill("我爱喝茶。");
      await page.getByLabel("Category").click();
      await page.getByRole("option", { name: "Food" }).click();
      await tapAndLose(connection, moment, button(page, "Create article"));
      await expect(page).not.toHaveURL(/write/);
      await expect.poll(articles, `created after ${moment} ms`).toHaveLength(1);
      const [id = ""] = await articles();

      await page.goto(`/share/${id}`);
      const shared = page.getByRole("switch", { name: "Shared", exact: true });
      await tapAndLose(connection, moment, shared);
      await expect(shared).toBeChecked();
      await expect
        .poll(async () => (await ask(privateText.at(id)))?.visibility, `shared after ${moment} ms`)
        .not.toBe("private");

      await page.goto(`/edit/${id}`);
      await press(page, "Options");
      await press(page, "Delete article");
      await tapAndLose(connection, moment, button(page, "Yes"));
      await expect(page).not.toHaveURL(/edit/);
      await expect.poll(articles, `deleted after ${moment} ms`).toEqual([]);
    }
  });

  test("a class is opened once", async ({ page }) => {
    const connection = await aConnection(page);
    const uid = await signInAsAdministrator(page);
    const name = `Panda ${Date.now()}`;
    const skip = page.getByRole("button", { name: "Skip" });
    await page.addLocatorHandler(skip, () => skip.click());
    for (const moment of MOMENTS) {
      await page.goto("/teacher");
      await press(page, "Add a class");
      await page.getByLabel("Enter the name of the class here").fill(`${name} ${moment}`);
      await tapAndLose(connection, moment, button(page, "Next"));
      await expect(page.getByText(`Welcome to your new "${name} ${moment}" class!`)).toBeVisible();
    }
    const classes = await find(page, uid, QUERIES.ownClasses(uid));
    const opened = classes.filter(({ data }) => JSON.stringify(data).includes(name));
    expect(opened).toHaveLength(MOMENTS.length);
  });

  test("feedback is sent once", async ({ page }) => {
    const connection = await aConnection(page);
    const uid = await openApp(page, "/user/settings");
    const form = page.getByRole("dialog", { name: "Feedback" });
    for (const moment of MOMENTS) {
      await press(page, "Feedback");
      await form.getByRole("textbox").fill(`Sent after ${moment} ms`);
      await tapAndLose(connection, moment, button(page, "Send"));
      await expect(form).toBeHidden();
    }
    const sent = () => find(page, uid, QUERIES.ownReports(uid));
    await expect.poll(async () => (await sent()).length).toBe(MOMENTS.length);
  });
});
