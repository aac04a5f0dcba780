import { expect, type Page } from "@playwright/test";
import { readFile } from "node:fs/promises";
import type { KeptMail } from "../../src/server/mail/mail.ts";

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

/** Follows the link of a mail as in another window: with the button of its page. */
export async function follow(page: Page, mail: KeptMail, button: string, password?: string) {
  const mailPage = await page.context().newPage();
  await mailPage.goto(new URL(mail.button!.address).pathname);
  if (password) {
    await mailPage.getByLabel("New password").fill(password);
    await mailPage.getByLabel("The same once more").fill(password);
  }
  await mailPage.getByRole("button", { name: button, exact: true }).click();
  const answer = await mailPage.getByRole("main").innerText();
  await mailPage.close();
  return answer;
}
