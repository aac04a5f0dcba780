import { AccountError, type AccountErrorCode } from "../../../cloud/account.ts";

const WRONG = "Email/password combination is incorrect";

const MESSAGES: Readonly<Record<Exclude<AccountErrorCode, "web-context-canceled">, string>> = {
  "wrong-password": WRONG,
  "user-not-found": WRONG,
  "invalid-credential": WRONG,
  "invalid-email": "Email is invalid",
  "email-already-in-use": "Email already in use",
  "operation-not-allowed": "Operation not allowed",
  "weak-password": "Weak password",
  "user-disabled": "User is disabled",
  "too-many-requests": "Too many sign-in attempts made. Please try again later",
  "account-exists-with-different-credential": "Another account exists with different credentials",
  "credential-already-in-use":
    "You have an account with this sign-in already. To open it, sign out here and sign in",
  "network-request-failed": "Network error",
  "no-such-provider": "Login not linked with this provider",
  "sign-in-failed": "Sign-in cancelled",
  "user-mismatch": "User mismatch",
  "requires-recent-login": "Requires recent sign-in",
  "internal-error": "Internal error",
};

/** Every failure in its own words; `provider` is its name as people know it. */
export function authErrorMessage(error: unknown, provider = ""): string {
  const code = error instanceof AccountError ? error.code : "internal-error";
  if (code === "web-context-canceled") return `${provider} sign-in cancelled`.trim();
  if (provider && code === "sign-in-failed") return `${provider} sign-in failed`;
  if (provider && code === "network-request-failed") return "Network error occurred";
  return MESSAGES[code];
}

type Messages = Partial<Record<AccountErrorCode, string>>;

/** For screens that name some failures in words of their own. */
export const messageOf = (error: unknown, messages: Messages, otherwise: string) =>
  (error instanceof AccountError && messages[error.code]) || otherwise;

const SIGN_UP_MESSAGES: Messages = {
  "weak-password": "Password is too weak",
  "email-already-in-use": "Account already exists",
  "invalid-email": "Email address not valid",
  "network-request-failed": MESSAGES["network-request-failed"],
  "too-many-requests": "Too many account creation attempts",
};

export const signUpErrorMessage = (error: unknown) =>
  messageOf(error, SIGN_UP_MESSAGES, "User sign-in failed");

const MAIL_MESSAGES: Messages = {
  "network-request-failed": MESSAGES["network-request-failed"],
  "too-many-requests": "Too many emails were sent. Please try again in an hour",
};

/** Why a mail could not be sent. */
export const mailErrorMessage = (
  error: unknown,
  otherwise = "The email could not be sent. Please try again later",
) => messageOf(error, MAIL_MESSAGES, otherwise);
