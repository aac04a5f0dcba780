import { ERROR_TAGS } from "../../cloud/errorReport.ts";
import { showConfirmDialog } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { Learner } from "../../learner/learner.ts";

/** A guest's progress can't be reached again, so they are asked first and the server forgets them. */
export async function signOut({ account, cloud, surroundings }: Learner) {
  if (account.isGuest) {
    const sure = await showConfirmDialog({
      title: "No account exists",
      message:
        "Are you sure you want to sign out? You have not yet created an account, so all your data and progress will be lost if you continue.",
    });
    if (!sure) return;
    cloud
      .call("deleteAccount", null)
      .catch((error: unknown) => surroundings.reportError(ERROR_TAGS.guestLeaves, error));
  }
  await journeys().endSession();
}
