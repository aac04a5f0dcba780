import type { FeedbackThread } from "../../../rules/support/feedback.ts";
import type { ServedVersion } from "../../../rules/version.ts";
import { STATUSES } from "../feedbackKinds.ts";
import { compareVersions } from "./versions.ts";

type Build = Pick<ServedVersion, "version"> & Partial<Pick<ServedVersion, "date">>;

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

/**
 * What learners read of a status: the app that they have may not bring the change yet. Builds that were first served after
 * it was settled bring it, too, as nobody has to raise the version for a mend.
 */
export function statusText(
  { status, versionFixed, fixedOn = Infinity }: Pick<FeedbackThread, "status" | "versionFixed" | "fixedOn">,
  installed: Build,
  latest: Build,
): string {
  const isDone = status === "fixed" || status === "completed";
  const isIn = ({ version, date = 0 }: Build) =>
    versionFixed === undefined || compareVersions(version, versionFixed) >= 0 || date > fixedOn;
  if (!isDone || isIn(installed)) return STATUSES[status].label;
  if (!isIn(latest)) return "Next app update";
  return status === "fixed" ? "Update app for fix" : "Update app";
}
