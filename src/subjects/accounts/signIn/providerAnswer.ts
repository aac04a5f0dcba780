import { AccountError, accountErrorCode } from "../../../cloud/accounts.ts";
import { showInfoDialog } from "../../../controls/index.ts";
import type { Journeys } from "../../../journeys/journeys.ts";
import { authErrorMessage } from "./authMessages.ts";

/**
 * Google or Microsoft have led back into the app with "?signin=…": says so when it did not work. The answer
 * leaves the address, so that a reload doesn't tell it again.
 */
export function tellProviderAnswer(
  { location, history }: Pick<Window, "location" | "history">,
  logEvent: Journeys["logEvent"],
) {
  const url = new URL(location.href);
  const answer = url.searchParams.get("signin");
  if (answer === null) return;
  url.searchParams.delete("signin");
  history.replaceState(null, "", url);
  if (answer === "ok") logEvent("login", { method: "provider" });
  else if (answer === "new") logEvent("sign_up", { method: "provider" });
  else {
    void showInfoDialog({
      title: "Sign-in did not work",
      message: authErrorMessage(new AccountError(accountErrorCode(answer)), "Provider"),
      icon: "warning",
    });
  }
}
