import { readFile } from "node:fs/promises";
import { expect, type Page } from "@playwright/test";
import type { KeptMail } from "../../src/server/mail/mail.ts";
import { tapTwice } from "./fingers.ts";

/** The latest mail to this address, from the outbox page of the server. Its folder tells where that is. */
export async function mailTo(page: Page, address: string, subject: RegExp): Promise<KeptMail> {
  const outbox = await readFile(`build/test-data-${new URL(page.url()).port}/outbox-page`, "utf8");
  let found: KeptMail | undefined;
  await expect(async () => {
    const mails = (await (await page.request.get(outbox)).json()) as KeptMail[];
    found = mails.find((mail) => mail.to === address && subject.test(mail.subject));
    expect(found).toBeDefined();
  }).toPass();
  return found!;
}

/** Follows the link of a mail as in another window: with the button of its page, which gets a double tap. */
export async function follow(page: Page, mail: KeptMail, button: string, password?: string) {
  const mailPage = await page.context().newPage();
  await mailPage.goto(new URL(mail.button!.address).pathname);
  // One for the account, or a new one twice.
  for (const field of await mailPage.locator("[type=password]").all()) await field.fill(password!);
  await tapTwice(mailPage.getByRole("button", { name: button, exact: true }));
  const wayBack = mailPage.getByRole("link", { name: "Open Vexilo" });
  const answer = await mailPage.getByRole("main").filter({ has: wayBack }).innerText();
  await mailPage.close();
  return answer;
}
