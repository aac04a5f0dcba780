/*
 * Gives each type of feedback a label and an icon, and each status of a report a label and a
 * colour tone. Both tables are records over the whole union, so a new type or status does not
 * compile until it has its entry here. The list of kinds to choose is a smaller selection from the
 * same types.
 */
import type { IconName } from "../../controls/index.ts";
import type { FeedbackType } from "../../rules/records/codes.ts";
import type { FeedbackStatus } from "../../rules/support/feedback.ts";

/** The colours of reports: `data-status` in status.css. */
type StatusTone = "new" | "planned" | "progress" | "done" | "ask" | "hold" | "over" | "refused";

interface KindSigns {
  readonly label: string;
  readonly icon: IconName;
}

export const FEEDBACK_KINDS: Readonly<Record<FeedbackType, KindSigns>> = {
  bug: { label: "Report problem", icon: "bug" },
  featureIdea: { label: "Feature idea", icon: "lightbulb" },
  improvement: { label: "Improvement", icon: "lightbulb" },
  betaFeatureFeedback: { label: "Feedback", icon: "chat-teardrop-text" },
  feedback: { label: "Feedback", icon: "chat-teardrop-text" },
  quickFeedback: { label: "Quick feedback", icon: "chat-teardrop-text" },
};

/**
 * A draft can have a type outside this list, such as quickFeedback, so the tables still need all
 * types. The satisfies clause checks the entries while their literal types stay.
 */
export const KINDS_TO_CHOOSE = ["bug", "featureIdea", "feedback"] as const satisfies readonly FeedbackType[];

interface StatusSigns {
  readonly label: string;
  readonly tone: StatusTone;
}

export const STATUSES: Readonly<Record<FeedbackStatus, StatusSigns>> = {
  newItem: { label: "New", tone: "new" },
  planned: { label: "Planned", tone: "planned" },
  inProgress: { label: "In progress", tone: "progress" },
  fixed: { label: "Fixed", tone: "done" },
  closed: { label: "Closed", tone: "over" },
  needsMoreInfo: { label: "Needs more info", tone: "ask" },
  notPlanned: { label: "Not planned", tone: "refused" },
  onHold: { label: "On hold", tone: "hold" },
  completed: { label: "Completed", tone: "done" },
  view: { label: "View", tone: "done" },
};
