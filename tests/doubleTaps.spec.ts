import { expect, test, type Page } from "@playwright/test";
import { signInAsAdministrator } from "./support/administrator.ts";
import { tapEverythingTwice, tapTwice } from "./support/fingers.ts";
import { follow, mailTo } from "./support/mail.ts";
import { practiseTea } from "./support/practise.ts";
import { answerFirstQuestions, expectNotice, openApp, press, silence } from "./support/visitor.ts";

const addressOf = (name: string) => `${name}${Date.now()}@example.org`;

/** Each verdict has to be read before one goes on. */
const practise = (page: Page) =>
  practiseTea(page, async (marked) => {
    const next = page.locator(marked);
    if ((await next.count()) === 0) return;
    const isCheck = (await next.innerText()) === "Check";
    await tapTwice(next);
    if (isCheck) await expect(page.getByRole("button", { name: "Continue" })).toBeVisible();
  });

test("who taps everything twice begins, trains and changes the address like everybody else", async ({
  page,
}) => {
  test.slow();
  await silence(page);
  tapEverythingTwice(page);
  const email = addressOf("mei");
  await page.goto("/");
  await press(page, "Get started");
  await answerFirstQuestions(page);
  await page.getByLabel("Email").fill(email);
  await page.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(page, "Create account");
  await expect(page).toHaveURL(/\/lessons\/path/);
  expect(await follow(page, await mailTo(page, email, /Confirm/), "Yes, confirm")).toContain("Thank you!");

  // Who takes their time over an answer is told that the sheet can be pulled up.
  const guide = page.getByRole("dialog", { name: "More about the answer" });
  await page.addLocatorHandler(guide, () => tapTwice(guide.getByRole("button", { name: "Ok" })));
  await page.goto("/training?words=茶&skills=reading");
  await practise(page);
  await expect(page.getByText("Level up")).toBeVisible();
  await press(page, "Return");
  await page.goto("/practice/review");
  // Of the guide, over a button of the page.
  await press(page, "Ok");
  await expect(page).toHaveURL("/practice/review");

  await page.goto("/user/settings");
  await tapTwice(page.getByRole("button", { name: /^Email/ }));
  await page.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(page, "Continue");
  await page.getByLabel("New email").fill(`new-${email}`);
  await press(page, "Continue");
  await expect(page.getByText("Until then your old address works")).toBeVisible();
  await press(page, "Sign out");
  await expect(page.getByText(`We have sent a mail to new-${email}`)).toBeVisible();
  await press(page, "Ok");
  const mail = await mailTo(page, `new-${email}`, /./);
  expect(await follow(page, mail, "Use this address", "correct horse")).toContain("Done!");
  await press(page, "Log in to existing account");
  await page.getByLabel("Email").fill(`new-${email}`);
  await page.getByLabel("Password", { exact: true }).fill("correct horse");
  await press(page, "Sign in");
  await expect(page).toHaveURL(/\/lessons\//);
});

test("who taps everything twice writes and shares one article, and gives it to one class", async ({
  page,
  browser,
}) => {
  test.slow();
  const friend = `Ben ${Date.now()}`;
  const phone = await browser.newContext();
  const other = await phone.newPage();
  await openApp(other, "/articles/shared", { name: friend, email: addressOf("ben") });
  await silence(page);
  await signInAsAdministrator(page);
  tapEverythingTwice(page);
  const option = (name: string) => page.getByRole("option", { name });
  const guide = page.getByRole("button", { name: "Skip" });
  await page.addLocatorHandler(guide, () => tapTwice(guide));

  await page.goto("/articles/own");
  const title = `喝茶${Date.now()}`;
  await press(page, "Add new article");
  await page.getByLabel("Title").fill(title);
  await page.getByLabel("Article", { exact: true }).fill("奶奶爱喝茶。");
  await tapTwice(page.getByLabel("Category"));
  await tapTwice(option("Food"));
  await press(page, "Create article");
  await expect(page.getByRole("button", { name: title, exact: true })).toHaveCount(1);
  await press(page, "Edit articles");
  await press(page, title);
  await press(page, "Update article");
  const card = page.getByRole("article").filter({ hasText: title });
  await tapTwice(card.getByRole("button", { name: "Private" }));
  await tapTwice(page.getByRole("switch", { name: "Private shared" }));
  await press(page, "Manage access");
  await page.getByLabel("Name or email").fill(friend);
  await press(page, `Share ${friend}`);
  await press(page, "Save changes");
  await expectNotice(other, title);

  await page.goto("/teacher");
  const name = `Panda ${Date.now()}`;
  await press(page, "Add a class");
  await page.getByLabel("Enter the name of the class here").fill(name);
  await press(page, "Next");
  await press(page, "Accept");
  await press(page, "Add lesson or student");
  await press(page, "Add Lesson");
  await press(page, "Continue");
  await tapTwice(page.getByRole("button", { name: title }));
  await press(page, "Next");
  await press(page, "Set configuration");
  await press(page, "Accept");
  await expect(page.getByRole("heading", { name: "1 active lesson" })).toBeVisible();
  await page.goto("/teacher");
  await expect(page.getByRole("button", { name })).toHaveCount(1);
  await phone.close();
});
