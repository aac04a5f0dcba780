import type { FeedbackThread } from "../../../rules/support/feedback.ts";
import { STATUSES } from "../feedbackKinds.ts";
import { compareVersions } from "./versions.ts";

/** How far a report has come, as the bar over it shows: [filled, all]. */
export function stepsOf({
  type,
  status,
}: Pick<FeedbackThread, "type" | "status">): readonly [number, number] {
  const all = type === "feedback" ? 2 : 4;
  switch (status) {
    case "newItem":
    case "onHold":
      return [1, all];
    case "planned":
    case "needsMoreInfo":
      return [all / 2, all];
    case "inProgress":
      return [all - 1, all];
    case "fixed":
    case "closed":
    case "notPlanned":
    case "completed":
    case "view":
      return [all, all];
  }
}

/** What learners read of a status: the app that they have may not bring the change yet. */
export function statusText(
  { status, versionFixed }: Pick<FeedbackThread, "status" | "versionFixed">,
  installed: string,
  latest: string,
): string {
  const isDone = status === "fixed" || status === "completed";
  const isMissing = versionFixed !== undefined && compareVersions(installed, versionFixed) < 0;
  if (!isDone || !isMissing) return STATUSES[status].label;
  if (compareVersions(latest, versionFixed) < 0) return "Next app update";
  return status === "fixed" ? "Update app for fix" : "Update app";
}
