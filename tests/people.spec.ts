import { expect, test } from "@playwright/test";
import { callAccount } from "./support/account.ts";
import { signInAsAdministrator } from "./support/administrator.ts";
import { follow, mailTo } from "./support/mail.ts";
import {
  anotherPhone,
  answerFirstQuestions,
  expectNotice,
  openApp,
  press,
  callServer,
} from "./support/visitor.ts";

test("two people: a link, a sign-up, a follow, a family and its end", async ({ page, browser }) => {
  test.slow();
  const address = (name: string) => `${name}${Date.now()}@example.org`;
  await page.context().grantPermissions(["notifications", "clipboard-read", "clipboard-write"]);
  const copied = async (button: string) => {
    await press(page, button);
    await expectNotice(page, "Link copied");
    return page.evaluate(() => navigator.clipboard.readText());
  };
  await openApp(page, "/user/profile", { name: "Ada", email: address("ada") });
  const profile = await copied("Share");

  // Anyone who follows the link before they have an account still arrives where it leads.
  const phone = await browser.newContext();
  const other = await phone.newPage();
  await other.goto(profile);
  await press(other, "Get started");
  await answerFirstQuestions(other, "Ben");
  await other.getByLabel("Email").fill(address("ben"));
  await other.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(other, "Create account");
  await expect(other.getByRole("heading", { name: "Ada" })).toBeVisible();
  await press(other, "Follow Ada");
  await expect(other.getByRole("button", { name: "Following Ada" })).toBeVisible();
  await expectNotice(page, "Ben follows you now");
  await page.getByRole("button", { name: "1 Followers" }).click();
  await page.getByRole("button", { name: "Ben" }).click();
  await expect(page.getByRole("button", { name: "1 Following" })).toBeVisible();

  await page.goto("/family");
  await page.getByRole("switch", { name: "Family invite link" }).click();
  await other.goto(await copied("Copy link"));
  await press(other, "Join");
  await expect(other.getByText("Admin")).toBeVisible();
  await expect(page.getByRole("button", { name: "Ben" })).toBeVisible();

  await press(page, "Manage access");
  await press(page, "Member Ben");
  await press(page, "Save changes");
  await expect(other.getByText("Admin")).toHaveCount(0);
  await phone.close();
});

test("lists follow what happens elsewhere: whom one follows, and what a new role opens", async ({
  page,
  browser,
}) => {
  test.slow();
  const email = `ada${Date.now()}@example.org`;
  const friend = `Ben ${Date.now()}`;
  const away = await browser.newContext();
  const other = await away.newPage();
  await openApp(other, "/", { name: friend, email: `ben${Date.now()}@example.org` });

  await openApp(page, "/people/friends", { name: "Ada", email });
  await page.getByLabel("Name or email").fill(friend);
  await press(page, `Follow ${friend}`);
  await press(page, "Save changes");
  const tablet = await anotherPhone(page);
  await tablet.goto("/people/friends");
  await press(tablet, `Following ${friend}`);
  await press(tablet, "Save changes");
  await expect(page.getByRole("button", { name: `Follow ${friend}` })).toBeVisible();
  await press(page, `Follow ${friend}`);
  await press(page, "Save changes");
  await expect(tablet.getByRole("button", { name: `Following ${friend}` })).toBeVisible();

  await tablet.goto("/user/settings");
  await expect(tablet.getByRole("button", { name: "Delete", exact: true })).toBeVisible();
  await expect(tablet.getByRole("button", { name: "Classes", exact: true })).toHaveCount(0);
  await callAccount(page, "sendVerification", null);
  await follow(page, await mailTo(page, email, /Confirm/), "Yes, confirm");
  const root = await browser.newContext();
  const office = await root.newPage();
  const admin = await signInAsAdministrator(office);
  await callServer(office, admin, "setRole", { email, role: "teacher" });
  await expect(tablet.getByRole("button", { name: "Classes", exact: true })).toBeVisible();
  await Promise.all([tablet.context(), away, root].map((phone) => phone.close()));
});
