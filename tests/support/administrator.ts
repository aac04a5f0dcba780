import { expect, type Page } from "@playwright/test";
import { callAccount } from "./account.ts";
import { follow, mailTo } from "./mail.ts";
import { openApp } from "./visitor.ts";

const EMAIL = "root@example.org";
const PASSWORD = "correct horse";

/**
 * Anyone who chooses the password over a mail to this address is administrator. An earlier run may have done it, and
 * another test may be about to. Resolves to the uid.
 */
export async function signInAsAdministrator(page: Page): Promise<string> {
  const signIn = () => callAccount(page, "signIn", { email: EMAIL, password: PASSWORD });
  let uid: string | undefined;
  await page.goto("/app.webmanifest");
  await expect(async () => {
    ({ uid } = await signIn());
    if (!uid) {
      const guest = await openApp(page, "/app.webmanifest", { name: "Root Hu" });
      await callAccount(page, "signUp", { email: EMAIL, password: "of a stranger", guest });
      await follow(page, await mailTo(page, EMAIL, /password/), "Save password", PASSWORD);
      ({ uid } = await signIn());
    }
    expect(uid).toBeDefined();
  }).toPass();
  return uid!;
}
