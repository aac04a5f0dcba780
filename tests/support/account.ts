import type { Page } from "@playwright/test";
import type { AccountCall } from "../../src/cloud/account.ts";

/** A call of the account service as the app makes it, with the page's cookie. */
export const callAccount = (page: Page, name: AccountCall, argument: unknown) =>
  page.evaluate(
    async ([path, body]: readonly [string, string]) => {
      const headers = { "content-type": "application/json" };
      const answer = await fetch(path, { method: "POST", headers, body });
      return (await answer.json()) as { readonly uid?: string; readonly error?: string };
    },
    [`/api/account/${name}`, JSON.stringify(argument)] as const,
  );
