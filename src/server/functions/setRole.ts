import { AccountError } from "../../cloud/account.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { CloudFunction } from "../functionContext.ts";

export const setRole: CloudFunction<"setRole"> = ({ email, role }, { person, accounts }) => {
  if (person.role !== "admin") throw new CloudError("permission-denied");
  // Else the last administrator could lock everybody out.
  if (email.trim().toLowerCase() === person.email) throw new CloudError("failed-precondition");
  try {
    return accounts.setRole(email, role);
  } catch (error) {
    throw error instanceof AccountError ? new CloudError("invalid-argument") : error;
  }
};
