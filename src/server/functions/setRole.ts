import { AccountError } from "../../cloud/accounts.ts";
import { CloudError } from "../../cloud/errors.ts";
import { USER_ROLES } from "../../content/codes.ts";
import { isData } from "../../content/kinds.ts";
import type { CloudFunction } from "../functionContext.ts";

export const setRole: CloudFunction<"setRole"> = (argument, { person, accounts }) => {
  if (person.role !== "admin") throw new CloudError("permission-denied");
  const { email, role: wanted } = isData(argument) ? argument : {};
  const role = USER_ROLES.find((known) => known === wanted);
  if (typeof email !== "string" || !role) throw new CloudError("invalid-argument");
  // Else the last administrator could lock everybody out.
  if (email.trim().toLowerCase() === person.email) throw new CloudError("failed-precondition");
  try {
    return accounts.setRole(email, role);
  } catch (error) {
    throw error instanceof AccountError ? new CloudError("invalid-argument") : error;
  }
};
