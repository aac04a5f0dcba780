import { expect, type Page } from "@playwright/test";
import type { Data } from "../../src/cloud/documents.ts";
import { teacherClass } from "../../src/rules/people/classes.ts";
import { callAccount } from "./account.ts";
import { mailTo } from "./mail.ts";
import { callServer, openApp, tellServer } from "./visitor.ts";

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
      const { button } = await mailTo(page, EMAIL, /password/);
      // Not by hand: where another test was first, the page of the used link has no field, and waiting for it is long.
      await page.request.post(new URL(button!.address).pathname, {
        form: { password: PASSWORD, again: PASSWORD },
      });
      ({ uid } = await signIn());
    }
    expect(uid).toBeDefined();
  }).toPass();
  return uid!;
}

/** Resolves to what students say when they join. */
export async function openClass(page: Page, teacherId: string, name: string) {
  const classId = crypto.randomUUID().replaceAll("-", "");
  await callServer(page, teacherId, "openClass", { classId, name });
  const opened = await tellServer(page, teacherId, ["get", 1, teacherClass.at(teacherId, classId)]);
  return { teacherId, classId, key: teacherClass.fromCloud(opened as Data).link };
}
