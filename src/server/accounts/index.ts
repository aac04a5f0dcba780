import type { FastifyInstance } from "fastify";
import { Accounts, type AccountsNeeds } from "./accounts.ts";
import { addLinkPages } from "./linkPages.ts";
import type { PersonOf } from "./person.ts";
import { addAccountRoutes, personFinder } from "./routes.ts";

export type { Accounts } from "./accounts.ts";
export type { Person, PersonOf } from "./person.ts";

/** How often accounts whose grace is over are looked for. */
const CLEAN_UP_EVERY = 60 * 60_000;

/** Puts the account service on the server: calls of the app, links of mails, sign-in with providers. */
export function openAccounts(
  app: FastifyInstance,
  needs: AccountsNeeds,
): { accounts: Accounts; personOf: PersonOf } {
  const accounts = new Accounts(needs);
  const { publicUrl, reportError } = needs;
  addAccountRoutes(app, { accounts, publicUrl, providers: [], reportError });
  addLinkPages(app, accounts, publicUrl);

  const cleanUp = setInterval(() => {
    try {
      accounts.removeDue();
    } catch (error) {
      reportError("remove-accounts", error);
    }
  }, CLEAN_UP_EVERY);
  cleanUp.unref();
  app.addHook("onClose", async () => clearInterval(cleanUp));
  return { accounts, personOf: personFinder(accounts) };
}
