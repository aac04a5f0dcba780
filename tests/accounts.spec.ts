import { expect, test } from "@playwright/test";
import { follow, mailTo } from "./support/mail.ts";
import { answerFirstQuestions, openApp, press, tabOf } from "./support/visitor.ts";

test("a guest answers the first questions and is still there after a reload", async ({ page }) => {
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  await press(page, "Next question");
  await expect(page.getByText("Create account or press skip creation")).toBeVisible();
  await press(page, "Skip account creation");
  await expect(page).toHaveURL(/\/lessons\//);
  await page.reload();
  await expect(tabOf(page, "Lessons")).toBeVisible();
});

test("who loads the app anew while their account is made stays signed in", async ({ page }) => {
  await openApp(page, "/user/settings");
  await page.getByRole("button", { name: "You learn as a guest" }).click();
  await page.getByRole("textbox", { name: "Email" }).fill(`ina${Date.now()}@example.org`);
  await page.getByLabel("Password", { exact: true }).fill("correct horse");
  const asked = page.waitForRequest("**/api/account/signUp");
  await press(page, "Create account");
  await asked;
  await page.reload();
  await expect(page.getByRole("button", { name: "Sign out" })).toBeVisible();
});

test("an account: signed up as a guest, confirmed, forgotten, found again", async ({ page }, {
  workerIndex,
}) => {
  test.slow();
  const email = `mei${Date.now()}-${workerIndex}@example.org`;
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  // As it comes from a chat: with signs around it that nobody sees.
  await page.getByLabel("Email").fill(` \u2068${email.toUpperCase()}\u2069`);
  await page.getByLabel("Password", { exact: true }).fill("short");
  await press(page, "Create account");
  await expect(page.getByText("Password is too weak")).toBeVisible();
  await page.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(page, "Create account");
  await expect(page).toHaveURL(/\/lessons\//);

  const confirmation = await mailTo(page, email, /Confirm/);
  expect(await follow(page, confirmation, "Yes, confirm")).toContain("Your address is confirmed");
  const usedLink = await page.request.get(new URL(confirmation.button!.address).pathname);
  expect(await usedLink.text()).toContain("This link no longer works");

  // Another phone, and a forgotten password.
  const phone = await page.context().browser()!.newContext();
  const other = await phone.newPage();
  await other.goto(new URL("/login", page.url()).href);
  await other.getByLabel("Email").fill(email);
  await press(other, "Forgot password");
  await expect(other.getByText("Password reset email sent if user exists")).toBeVisible();
  const reset = await mailTo(page, email, /password/);
  expect(await follow(page, reset, "Save password", "battery staple")).toContain("Done!");

  await other.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(other, "Sign in");
  await expect(other.getByText("Email/password combination is incorrect")).toBeVisible();
  await phone.setOffline(true);
  await press(other, "Sign in");
  await expect(other.getByText("Network error")).toBeVisible();
  await phone.setOffline(false);
  await other.getByLabel("Password", { exact: true }).fill("battery staple");
  await press(other, "Sign in");
  await expect(other).toHaveURL(/\/lessons\//);
  await phone.close();
});

test("who signs up with Google in the last question is let in", async ({ page }, { workerIndex }) => {
  await page.route("**/api/account/providers", (route) => route.fulfill({ json: ["google"] }));
  await page.route(/provider\/google/, async (route) => {
    const guest = new URL(route.request().url()).searchParams.get("guest");
    const data = { email: `li${Date.now()}-${workerIndex}@example.org`, password: "correct horse", guest };
    await page.request.post("/api/account/signUp", { data });
    await route.fulfill({ status: 302, headers: { location: "/?signin=new&provider=google" } });
  });
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  await press(page, "Google");
  await expect(page).toHaveURL(/\/lessons\//);
});

test("anyone who leaves the first questions is asked, and starts again", async ({ page }) => {
  await page.goto("/");
  await press(page, "Get started");
  await press(page, "Close");
  await press(page, "No");
  await expect(page.getByRole("heading", { name: "Welcome!" })).toBeVisible();
  await press(page, "Close");
  await press(page, "Yes");
  await expect(page.getByRole("button", { name: "Get started" })).toBeVisible();
  await page.reload();
  await expect(page.getByRole("button", { name: "Get started" })).toBeVisible();
});
