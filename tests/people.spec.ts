import { expect, test } from "@playwright/test";
import { answerFirstQuestions, openApp, press } from "./support/visitor.ts";

test("two people: a link, a sign-up, a follow, a family and its end", async ({ page, browser }) => {
  test.slow();
  const address = (name: string) => `${name}${Date.now()}@example.org`;
  await page.context().grantPermissions(["notifications", "clipboard-read", "clipboard-write"]);
  const copied = async (button: string) => {
    await press(page, button);
    await expect(page.getByText("Link copied")).toBeVisible();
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
  await press(other, "Follow");
  await expect(other.getByRole("button", { name: "Following", exact: true })).toBeVisible();
  await expect(page.getByText("Ben follows you now")).toBeVisible();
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
  await press(page, "Member");
  await press(page, "Save changes");
  await expect(other.getByText("Admin")).toHaveCount(0);
  await phone.close();
});
