import { CloudError } from "../../cloud/errors.ts";
import type { CloudFunction } from "../functionContext.ts";
import { whoPays } from "../limits/index.ts";

/** Asks for the account's deletion. A guest is gone at once, others can come back for some days. */
export const deleteAccount: CloudFunction<"deleteAccount"> = (_, { person, accounts, ledger }) => {
  if (!ledger.pay("deletions", whoPays())) throw new CloudError("resource-exhausted");
  accounts.askDeletion(person.uid);
  return null;
};
