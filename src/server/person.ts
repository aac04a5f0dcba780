import type { IncomingHttpHeaders } from "node:http";
import type { Role } from "../cloud/accounts.ts";

/** Who asks. Read from the session for each connection, never taken from what the app says. */
export interface Person {
  readonly uid: string;
  /** In lower case; missing for a guest. */
  readonly email?: string;
  readonly verified: boolean;
  readonly role: Role;
  readonly guest: boolean;
}

/** Finds the person by the session's cookie; null for somebody who is not signed in. */
export type PersonOf = (request: { readonly headers: IncomingHttpHeaders }) => Person | null;
