import type { FeedbackType } from "../rules/records/codes.ts";
import type { FeedbackDetails } from "../rules/support/feedbackDetails.ts";

/** What the form for problems, ideas and feedback starts with, and what goes with the text. */
export interface FeedbackRequest {
  /** "feedback" when left out; the person can choose another one. */
  readonly kind?: FeedbackType;
  /** The screen that it is about, by the key of its name among the interface texts; otherwise the one in view. */
  readonly screen?: string;
  /** What the screen showed; otherwise the text or word of the page. */
  readonly details?: FeedbackDetails;
}
