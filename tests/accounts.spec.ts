import { expect, test, type Page } from "@playwright/test";
import { readFile } from "node:fs/promises";
import type { KeptMail } from "../src/server/mail/mail.ts";
import { answerFirstQuestions, press } from "./support/visitor.ts";

/** The latest mail to this address, from the outbox page of the server. Its folder tells where that is. */
async function mailTo(page: Page, address: string, subject: RegExp): Promise<KeptMail> {
  const outbox = await readFile(`build/test-data-${new URL(page.url()).port}/outbox-page`, "utf8");
  let found: KeptMail | undefined;
  await expect(async () => {
    const mails = (await (await page.request.get(outbox)).json()) as KeptMail[];
    found = mails.find((mail) => mail.to === address && subject.test(mail.subject));
    expect(found).toBeDefined();
  }).toPass();
  return found!;
}

/** Follows the link of a mail as in another window: with the button of its page. */
async function follow(page: Page, mail: KeptMail, button: string, password?: string) {
  const mailPage = await page.context().newPage();
  await mailPage.goto(new URL(mail.button!.address).pathname);
  if (password) await mailPage.getByLabel("New password").fill(password);
  await press(mailPage, button);
  const answer = await mailPage.getByRole("main").innerText();
  await mailPage.close();
  return answer;
}

test("a guest answers the first questions and is still there after a reload", async ({ page }) => {
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  await press(page, "Next question");
  await expect(page.getByText("Create account or press skip creation")).toBeVisible();
  await press(page, "Skip account creation");
  await expect(page).toHaveURL(/\/lessons\//);
  await page.reload();
  await expect(page.getByRole("button", { name: "Lessons" })).toBeVisible();
});

test("an account: signed up as a guest, confirmed, forgotten, found again", async ({ page }, {
  workerIndex,
}) => {
  test.slow();
  const email = `mei${Date.now()}-${workerIndex}@example.org`;
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  await page.getByLabel("Email").fill(` ${email.toUpperCase()}`);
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
