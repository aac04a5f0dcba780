import { expect, test, type Page } from "@playwright/test";
import { callAccount } from "./support/account.ts";
import { signInAsAdministrator } from "./support/administrator.ts";
import { openApp, press } from "./support/visitor.ts";

const PASSWORD = "correct horse";

/** Notices quote messages, too. */
const bubble = (page: Page, text: string) => page.locator(".bubble", { hasText: text });

async function say(page: Page, text: string) {
  await page.getByRole("textbox").fill(text);
  // On a phone Return begins another line.
  await page.getByRole("textbox").press("Enter");
  // Not by a tap: another button was at the same place a moment ago.
  await page.getByRole("button", { name: "Send" }).press("Enter");
}

test("a report with its picture is answered, fixed and asked about again; a chat bridges a tunnel", async ({
  page: mila,
  browser,
}, { workerIndex }) => {
  test.slow();
  const uid = await openApp(mila, "/app.webmanifest");
  const email = `mila${Date.now()}-${workerIndex}@example.org`;
  await callAccount(mila, "signUp", { email, password: PASSWORD, guest: uid });
  const support = await browser.newContext();
  const root = await support.newPage();
  await signInAsAdministrator(root);
  await root.goto("/feedback");

  // Two taps and the text.
  await mila.goto("/user/settings");
  await press(mila, "Feedback");
  const form = mila.getByRole("dialog", { name: "Feedback" });
  const report = `The list is empty ${uid}`;
  await form.getByRole("textbox").fill(report);
  await expect(form.getByRole("button", { name: /Screenshot/ }).locator("img")).toBeVisible();
  await press(mila, "Send");
  await expect(form).toBeHidden();
  await press(mila, /^Support/);
  const card = mila.locator("section", { hasText: report });
  await expect(card).toContainText("New");

  const ticket = root.locator("section", { hasText: report });
  await expect(ticket).toContainText("Settings");
  await ticket.getByRole("button", { name: "Screenshot" }).click();
  await expect(root.getByRole("dialog", { name: "Screenshot" }).locator("img")).toHaveJSProperty(
    "naturalHeight",
    1200,
  );
  await root.keyboard.press("Escape");
  await ticket.getByRole("button", { name: "Discussion" }).click();
  await root.getByRole("textbox").fill("Which list?");
  await press(root, "Send");
  await root.getByRole("combobox", { name: /Status/ }).click();
  await root.getByRole("option", { name: "Closed" }).click();
  await expect(card).toContainText("New changes");
  await card.getByRole("button", { name: "Discussion, 1" }).click();
  await expect(bubble(mila, "Which list?")).toBeVisible();
  await expect(mila.getByText("Ticket closed")).toBeVisible();
  await say(mila, "The one of lessons");
  await expect(mila.getByText("Ticket re-opening requested")).toBeVisible();
  await expect(bubble(root, "The one of lessons")).toBeVisible();

  // What is begun stays, over back and a restart.
  await mila.getByRole("textbox").fill("And also");
  await mila.goBack();
  await press(mila, /Support chat/);
  await mila.getByRole("textbox").fill("Are you");
  await mila.waitForTimeout(1000);
  await mila.reload();
  await expect(mila.getByRole("textbox")).toHaveValue("Are you");
  await mila.goBack();
  await card.getByRole("button", { name: "Discussion" }).click();
  await expect(mila.getByRole("textbox")).toHaveValue("And also");
  await mila.goBack();
  await press(mila, /Support chat/);

  // Both ends lose their connection for a while.
  await mila.context().setOffline(true);
  await say(mila, "Are you there?");
  await expect(mila.getByText("Waiting for a connection")).toBeVisible();
  await mila.context().setOffline(false);
  await expect(mila.getByText("Waiting for a connection")).toBeHidden();
  await root.goto("/messages");
  await root
    .getByRole("button", { name: /Are you there/ })
    .first()
    .click();
  await support.setOffline(true);
  await say(root, "Always.");
  await root.getByRole("textbox").fill("Nearly.");
  await press(root, "Send");
  await support.setOffline(false);
  await expect(bubble(mila, "Nearly.")).toBeVisible();
  await expect(bubble(mila, "Always.")).toHaveCount(1);
  // What comes while a chat is open is read aloud, and whoever has sent something goes on writing.
  await expect(mila.getByRole("status").filter({ hasText: "Nearly." })).toBeAttached();
  await expect(root.getByRole("textbox")).toBeFocused();
  // Whoever reads further up keeps the place.
  await say(mila, "A long story\n".repeat(60));
  const story = bubble(mila, "A long story");
  await story.evaluate((one) => one.scrollIntoView({ block: "start" }));
  const topOf = () => story.evaluate((one) => one.getBoundingClientRect().top);
  const top = await topOf();
  await root.getByRole("textbox").fill("Go on!");
  await press(root, "Send");
  await expect(mila.getByRole("button", { name: "New message" })).toBeVisible();
  expect(await topOf()).toBeCloseTo(top, 0);
  await press(root, "Who is asking");
  await expect(root.getByRole("heading", { name: "Preferences" })).toBeVisible();
  await support.close();
});
