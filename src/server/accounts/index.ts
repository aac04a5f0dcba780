import type { FastifyInstance } from "fastify";
import { PROVIDERS, type Provider } from "../../cloud/account.ts";
import type { PersonOf } from "../person.ts";
import { addAccountRoutes, personFinder } from "./accountRoutes.ts";
import { Accounts, type AccountsNeeds } from "./accounts.ts";
import { addLinkPages } from "./linkPages.ts";
import { addProviderRoutes, type ProviderSettings } from "./providers.ts";

export type { AccountListener, Accounts } from "./accounts.ts";
export { isOwnSite } from "./accountRoutes.ts";
export { providersFrom } from "./providers.ts";

interface AccountServiceNeeds extends AccountsNeeds {
  /** Those without settings are refused, and the app says that they are not set up. */
  readonly providers?: Readonly<Partial<Record<Provider, ProviderSettings>>>;
  /** The key with which phones seal what they keep of a person. */
  readonly phoneKeyOf: (uid: string) => Promise<readonly number[]>;
}

/** Puts the account service on the server: calls of the app, links of mails, sign-in with providers. */
export function openAccounts(
  app: FastifyInstance,
  needs: AccountServiceNeeds,
): { accounts: Accounts; personOf: PersonOf } {
  const accounts = new Accounts(needs);
  app.addHook("onClose", async () => accounts.close());
  const { publicUrl, reportError, phoneKeyOf, providers: settings = {} } = needs;
  const providers = PROVIDERS.filter((provider) => settings[provider]);
  addAccountRoutes(app, { accounts, publicUrl, providers, phoneKeyOf, reportError });
  addProviderRoutes(app, { accounts, publicUrl, settings, reportError });
  addLinkPages(app, accounts.links, publicUrl);
  return { accounts, personOf: personFinder(accounts) };
}
