/**
 * The account service: plain HTTP calls, since they set the cookie that the socket is opened with.
 * Each is a POST of JSON to /api/account/<name>. After a call that changes who is signed in
 * (`startGuest`, `signIn`, `signUp` without a guest, `signOut`) the app opens a new socket.
 */

import type { UserRole } from "../rules/records/codes.ts";
import { DAY } from "../rules/time.ts";

export const PROVIDERS = ["google", "microsoft"] as const;
export type Provider = (typeof PROVIDERS)[number];

/** In characters. All sentences that name them take them from here. */
export const SHORTEST_PASSWORD = 8;
export const LONGEST_PASSWORD = 200;

/** The signed-in person, as the account service knows them. */
export interface Account {
  readonly uid: string;
  readonly isGuest: boolean;
  /** In lower case; null for a guest. */
  readonly email: string | null;
  readonly emailVerified: boolean;
  readonly displayName: string | null;
  readonly role: UserRole;
  /** The ways this person can sign in. */
  readonly signInWith: readonly ("password" | Provider)[];
  /** In the answer to a sign-in that took back the account's deletion: when it would have been gone. */
  readonly deletedAt: number | null;
}

/**
 * Why a sign-in counts no longer: a new password, a new address, an account made of the guest in view, one whose
 * deletion was asked for, one that is gone, or `MOST_SIGN_INS` others that were used since. Otherwise its time was over.
 */
const SESSION_ENDS = ["password", "email", "signUp", "deletion", "deleted", "signIns"] as const;
export type SessionEnd = (typeof SESSION_ENDS)[number];

/** In so many places somebody stays signed in. */
export const MOST_SIGN_INS = 100;

/** So long after its deletion was asked for an account can still be kept, by signing in again. */
export const DELETION_GRACE = 7 * DAY;

export interface PhoneKey {
  readonly uid: string;
  readonly key: readonly number[];
}

export interface AccountCalls {
  /** Who is signed in here? Never fails for want of a session. */
  current: [argument: null, reply: Account | null];
  /** What seals the things of whoever is signed in on their phones: 32 bytes. */
  phoneKey: [argument: null, reply: PhoneKey | null];
  /** Of the sign-in whose cookie the browser still has. */
  whyEnded: [argument: null, reply: SessionEnd | null];
  startGuest: [argument: null, reply: Account];
  /**
   * `guest`: the uid of the guest in view, who becomes this account and keeps uid and data. Without it the account
   * is new: the cookie may still be that of somebody who left without a connection. The verification mail goes out
   * by itself.
   */
  signUp: [argument: { email: string; password: string; guest?: string }, reply: Account];
  signIn: [argument: { email: string; password: string }, reply: Account];
  signOut: [argument: null, reply: null];
  /** Proves the password again, which `changeEmail` asks for some minutes after signing in. */
  reauthenticate: [argument: { password: string }, reply: null];
  /** Refuses an address that `changeEmail` would refuse, before anything is sent. */
  checkNewEmail: [argument: { email: string }, reply: null];
  /** Sends a link to the new address; the account changes when the link is followed. */
  changeEmail: [argument: { email: string }, reply: null];
  sendVerification: [argument: null, reply: null];
  /** Answers alike for known and unknown addresses. */
  sendPasswordReset: [argument: { email: string }, reply: null];
  setDisplayName: [argument: { name: string }, reply: Account];
  /** The providers that this server is set up for. */
  providers: [argument: null, reply: readonly Provider[]];
}

export type AccountCall = keyof AccountCalls;

const ACCOUNT_ERRORS = [
  "wrong-password",
  "user-not-found",
  "invalid-credential",
  "invalid-email",
  "email-already-in-use",
  "operation-not-allowed",
  "weak-password",
  "user-disabled",
  "too-many-requests",
  "account-exists-with-different-credential",
  "credential-already-in-use",
  "web-context-canceled",
  "network-request-failed",
  "no-such-provider",
  "sign-in-failed",
  "user-mismatch",
  "requires-recent-login",
  "internal-error",
] as const;
export type AccountErrorCode = (typeof ACCOUNT_ERRORS)[number];

export class AccountError extends Error {
  readonly code: AccountErrorCode;

  constructor(code: AccountErrorCode) {
    super(code);
    this.name = "AccountError";
    this.code = code;
  }
}

export const accountErrorCode = (value: unknown): AccountErrorCode =>
  ACCOUNT_ERRORS.find((code) => code === value) ?? "internal-error";

/** Fails with an `AccountError`, whatever goes wrong. */
export async function callAccount<Name extends AccountCall>(
  name: Name,
  argument: AccountCalls[Name][0],
  patience = 20_000,
): Promise<AccountCalls[Name][1]> {
  let response: Response;
  try {
    response = await fetch(`/api/account/${name}`, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify(argument),
      // The answer may bring a new cookie, which the browser also has to take when the page is loaded anew meanwhile.
      keepalive: true,
      signal: AbortSignal.timeout(patience),
    });
  } catch {
    throw new AccountError("network-request-failed");
  }
  const answer: unknown = await response.json().catch(() => undefined);
  if (response.ok && answer !== undefined) return answer as AccountCalls[Name][1];
  const { error } = (answer ?? {}) as { error?: unknown };
  // While the server restarts, the proxy before it answers.
  if (typeof error !== "string" || response.status >= 500) throw new AccountError("network-request-failed");
  throw new AccountError(accountErrorCode(error));
}

/**
 * Where the browser goes to sign in with a provider; the `guest` in view is linked and keeps the uid.
 * It comes back to `returnTo` (a path of the app) with "?signin=ok", "?signin=new" for an account
 * just made, "?signin=kept" for one whose deletion was taken back, or "?signin=" and an `AccountErrorCode`; "provider"
 * says which one it was.
 */
export const providerSignInAddress = (provider: Provider, returnTo: string, guest = "") =>
  `/api/account/provider/${provider}?${new URLSearchParams({ returnTo, ...(guest && { guest }) }).toString()}`;
