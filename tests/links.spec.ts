import { expect, test, type Page } from "@playwright/test";
import { anotherPhone, answerFirstQuestions, openApp, openTab, press } from "./support/visitor.ts";

const LINKS = [
  { link: "/welcome", address: /lessons\/path$/ },
  { link: "/profile/nobody", address: /profile/, says: "Profile not found", asks: true },
  { link: "/share/article/none", address: /read\/none/, says: "Article not found", asks: true },
  { link: "/joinfamily?id=none", address: /joinfamily/, says: "No invitation", asks: true },
  { link: "/services/streak/reminder/7", address: /practice\/review$/ },
  { link: "/services/recommend/article/week/8031/7", address: /read\/8031$/ },
  { link: "/services/study/practice/7/b", address: /practice\/review$/ },
  { link: "/services/study/read/8031/7", address: /read\/8031$/ },
  { link: "/services/progress_report/week/7", address: /user\/statistics$/ },
  { link: "/services/inactivity/reminder//7", address: /lessons\/path$/ },
  { link: "/notice?address=%2Fuser%2Fsettings&user_id=", address: /lessons\/path$/ },
];

async function follow(page: Page, { link, address, says, asks }: (typeof LINKS)[number], online = true) {
  await page.goto(link);
  await expect(page, link).toHaveURL(address);
  const sentence = asks && !online ? "No connection" : says;
  const text = page.getByRole("log");
  const tabs = page.getByRole("navigation", { name: "Tabs" });
  const shown = sentence ? page.getByText(sentence) : text.or(tabs);
  await expect(shown.filter({ visible: true }).first(), link).toBeVisible();
}

test("every link arrives where it leads, also the second time and without a connection", async ({
  page,
  context,
}) => {
  test.slow();
  await openApp(page);
  for (const link of LINKS) await follow(page, link);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await context.setOffline(true);
  for (const link of LINKS) await follow(page, link, false);
  await context.setOffline(false);
  await openTab(page, "Lessons");
  await follow(page, LINKS[1]!);
});

test("a link waits until somebody new has signed up", async ({ page }) => {
  await page.goto("/services/study/read/8031/7");
  await press(page, "Get started");
  await page.reload();
  await answerFirstQuestions(page);
  await press(page, "Next question");
  await press(page, "Skip account creation");
  await expect(page).toHaveURL(/read\/8031$/);
});

test("a link is followed where the sign-up ends: in another tab, or with the account that was there already", async ({
  page,
  browser,
}) => {
  test.slow();
  const link = "/services/study/read/8031/7";
  const email = `mei${Date.now()}@example.org`;
  const fillIn = async (on: Page) => {
    await on.getByLabel("Email").fill(email);
    await on.getByLabel("Password", { exact: true }).fill("correct horse");
  };
  await page.goto(link);
  await press(page, "Log in to existing account");
  await fillIn(page);
  await press(page, "Don’t have an account? Sign up");
  await page.getByLabel("Name").fill("Mei");
  await press(page, "Create account");
  await expect(page.getByRole("heading", { name: "Verify your email" })).toBeVisible();
  await expect(page.getByText(email)).toBeVisible();
  const mailed = await page.context().newPage();
  await mailed.goto("/");
  await answerFirstQuestions(mailed);
  await expect(mailed).toHaveURL(/read\/8031$/);

  const phone = await browser.newContext();
  const guest = await phone.newPage();
  await guest.goto(link);
  await press(guest, "Get started");
  await answerFirstQuestions(guest);
  await press(guest, "Next question");
  await fillIn(guest);
  await press(guest, "Create account");
  await expect(guest.getByText("Account already exists")).toBeVisible();
  await press(guest, "Already have an account? Sign in");
  await expect(guest.getByRole("heading", { name: "Sign in" })).toBeFocused();
  await press(guest, "Sign in");
  await expect(guest).toHaveURL(/read\/8031$/);
  await phone.close();
});

test("first questions that were answered on another phone are not asked again", async ({ page }) => {
  await page.goto("/");
  await press(page, "Get started");
  await expect(page.getByRole("heading", { name: "Welcome!" })).toBeVisible();
  const other = await anotherPhone(page);
  await other.goto("/");
  await answerFirstQuestions(other);
  await press(other, "Next question");
  await press(other, "Skip account creation");
  await expect(page).toHaveURL(/lessons\/path$/);
  await other.context().close();
});
