import {
  AccountError,
  accountErrorCode,
  type Provider,
  PROVIDERS,
  providerSignInAddress,
} from "../../../cloud/account.ts";
import { showConfirmDialog, showInfoDialog, showNotice } from "../../../controls/index.ts";
import type { Journeys } from "../../../journeys/journeys.ts";
import { authErrorMessage } from "./authMessages.ts";
import { ACCOUNT_STAYS, PROVIDER_NAMES } from "./signInForm.ts";

/**
 * Google or Microsoft have led back into the app with "?signin=…": says so when it did not work. The answer
 * leaves the address, so that a reload doesn't tell it again. True for somebody who was let in: the phone may still
 * take them for a guest.
 */
export function tellProviderAnswer(
  { location, history }: Pick<Window, "location" | "history">,
  logEvent: Journeys["logEvent"],
): boolean {
  const url = new URL(location.href);
  const answer = url.searchParams.get("signin");
  if (answer === null) return false;
  const provider = PROVIDERS.find((one) => one === url.searchParams.get("provider"));
  url.searchParams.delete("signin");
  url.searchParams.delete("provider");
  history.replaceState(null, "", url);
  if (answer === "kept") showNotice(ACCOUNT_STAYS);
  if (["ok", "kept", "new"].includes(answer)) {
    logEvent(answer === "new" ? "sign_up" : "login", { method: provider ?? "provider" });
    return true;
  }
  const code = accountErrorCode(answer);
  if (provider && code === "credential-already-in-use") void offerAccount(provider, location);
  else
    void showInfoDialog({
      title: "Sign-in did not work",
      message: authErrorMessage(new AccountError(code), provider && PROVIDER_NAMES[provider]),
      icon: "warning",
    });
  return false;
}

/** A guest who had an account all along. */
async function offerAccount(provider: Provider, location: Location) {
  const goesOn = await showConfirmDialog({
    title: "You have an account already",
    message: `Your ${PROVIDER_NAMES[provider]} account opens it. What you did here as a guest is deleted.`,
    icon: "user",
    proceed: "Sign in",
    cancel: "Cancel",
  });
  if (goesOn) location.assign(providerSignInAddress(provider, "/"));
}
