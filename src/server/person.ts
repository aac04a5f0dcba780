import type { IncomingHttpHeaders } from "node:http";
import type { UserRole } from "../rules/records/codes.ts";

/** Who asks. Read from the session for each connection, never taken from what the app says. */
export interface Person {
  readonly uid: string;
  /** In lower case; missing for a guest. */
  readonly email?: string;
  readonly verified: boolean;
  readonly role: UserRole;
  readonly guest: boolean;
  /** The day on which the account was made, in days since 1970. */
  readonly since: number;
}

/** Who calls: the tokens of the cookies, if any, and the network it comes from. */
export interface Caller {
  readonly token: string | null;
  /** Tells a device again after its people signed out. */
  readonly device: string | null;
  readonly network: string;
}

/** Finds the person by the session's cookie; null for somebody who is not signed in. */
export type PersonOf = (request: { readonly headers: IncomingHttpHeaders }) => Person | null;
