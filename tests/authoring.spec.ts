import { expect, type Page, test } from "@playwright/test";
import { anotherPhone, expectNotice, openApp, press, silence } from "./support/visitor.ts";

test("a text of one's own: written, corrected, read by a friend, taken back", async ({ page, browser }) => {
  test.slow();
  const address = (name: string) => `${name}${Date.now()}@example.org`;
  const friend = `Ben ${Date.now()}`;
  // The browser's own translator needs the network for its first words.
  await page.addInitScript(() => {
    const translate = async (text: string) => (text === "喝茶" ? "Having tea" : `About ${text}`);
    Object.assign(globalThis, {
      Translator: { availability: async () => "available", create: async () => ({ translate }) },
    });
  });
  await silence(page);
  await openApp(page, "/articles/own", { name: "Ada", email: address("ada") });
  const phone = await browser.newContext({ permissions: ["notifications"] });
  const other = await phone.newPage();
  await silence(other);
  await openApp(other, "/articles/shared", { name: friend, email: address("ben") });

  await press(page, "Add new article");
  await page.getByLabel("Title").fill("喝茶");
  await page.getByLabel("Article", { exact: true }).fill("奶奶愛喝茶。我也爱喝茶。");
  // What was typed outlives the app, a moment later.
  await page.waitForTimeout(1500);
  await page.reload();
  await expect(page.getByLabel("Title")).toHaveValue("喝茶");
  await press(page, "Create article");
  await expect(page.getByText("Category needs to be selected")).toBeVisible();
  await expect(page.getByLabel("Category")).toBeFocused();
  await page.getByLabel("Category").click();
  await page.getByRole("option", { name: "Food" }).click();
  await press(page, "Create article");
  await expect(page.getByRole("button", { name: "Having tea" })).toBeVisible();

  await press(page, "Edit articles");
  await press(page, "Having tea");
  await page.getByRole("button", { name: "Edit line" }).nth(1).click();
  await expect(page.getByLabel("Chinese")).toBeFocused();
  // A blank at its end changes no word: its pinyin can still be corrected.
  await page.keyboard.type(" ");
  await expect(page.getByLabel("Pinyin")).toBeVisible();
  await page.getByLabel("Translation").fill("Grandma loves tea.");
  await press(page, "Done");
  await press(page, "Update article");

  await press(page, "Private");
  await page.getByRole("switch", { name: "Private shared" }).click();
  await press(page, "Manage access");
  await page.getByLabel("Name or email").fill(friend);
  await press(page, `Share ${friend}`);
  await press(page, "Save changes");
  await expectNotice(other, 'Ada shares "Having tea" with you');
  await press(other, "Having tea");
  await expect(other.getByText("Grandma loves tea.")).toBeVisible();

  await press(page, "Back");
  await page.getByRole("switch", { name: "Private", exact: true }).click();
  await press(page, "Yes");
  await expect(page.getByRole("switch", { name: "Private", exact: true })).toBeChecked();
  await other.reload();
  await expect(other.getByText("Article not shared")).toBeVisible();
  await phone.close();
});

test("two phones correct one text: both are kept, and for the same line the author chooses", async ({
  page,
}) => {
  test.slow();
  await silence(page);
  await openApp(page, "/write", { name: "Ada", email: `two${Date.now()}@example.org` });
  await page.getByLabel("Title").fill("喝茶");
  await page.getByLabel("Article", { exact: true }).fill("奶奶爱喝茶。我也爱喝茶。");
  await page.getByLabel("Category").click();
  await page.getByRole("option", { name: "Food" }).click();
  await press(page, "Create article");
  await expect(page).toHaveURL(/own$/);
  await press(page, "Edit articles");
  await page.getByRole("button", { name: /喝茶/ }).click();
  await expect(page.getByRole("heading", { name: "Edit article" })).toBeVisible();

  const other = await anotherPhone(page);
  await silence(other);
  await other.goto(page.url());
  const correct = async (phone: Page, line: number, translation: string) => {
    await phone.getByRole("button", { name: "Edit line" }).nth(line).click();
    await phone.getByLabel("Not translated yet").fill(translation);
    await press(phone, "Done");
  };
  await correct(page, 1, "Grandma loves tea.");
  await correct(other, 2, "Me too.");
  await correct(other, 1, "Granny likes tea.");
  await press(page, "Update article");
  await expect(page.getByRole("heading", { name: "Edit article" })).toHaveCount(0);
  await press(other, "Update article");
  const clash = other.getByRole("group", { name: "Changed by somebody else" });
  await expect(clash.getByText("Grandma loves tea.")).toBeVisible();
  await expect(other.getByText("Granny likes tea.")).toBeVisible();
  await press(other, "Take theirs");
  await press(other, "Update article");
  await expect(other.getByRole("heading", { name: "Edit article" })).toHaveCount(0);
  await press(page, "Edit articles");
  await page.getByRole("button", { name: /喝茶/ }).click();
  await expect(page.getByText("Me too.")).toBeVisible();
  await expect(page.getByText("Grandma loves tea.")).toBeVisible();
  await other.context().close();
});
