import type { CloudFunction } from "../functionContext.ts";

/** Asks for the account's deletion. A guest is gone at once, others can come back for some days. */
export const deleteAccount: CloudFunction<"deleteAccount"> = (_, { person, accounts }) => {
  accounts.askDeletion(person.uid);
  return null;
};
