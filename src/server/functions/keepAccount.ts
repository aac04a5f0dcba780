import type { CloudFunction } from "../functionContext.ts";

/** The person stays after all. Signing in again does the same. */
export const keepAccount: CloudFunction<"keepAccount"> = (_, { person, accounts }) => {
  accounts.cancelDeletion(person.uid);
  return null;
};
