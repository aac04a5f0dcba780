import type { FeedbackType } from "../content/codes.ts";
import type { TextKey } from "../content/interfaceTexts.ts";
import type { Data } from "../content/kinds.ts";

/** What the form for problems, ideas and feedback starts with, and what goes with the text. */
export interface FeedbackRequest {
  /** "feedback" when left out; the person can choose another one. */
  readonly kind?: FeedbackType;
  /** Names the screen that it is about; the one in view when left out. */
  readonly screen?: TextKey;
  /** What the screen showed, under the short keys that support knows. */
  readonly details?: Data;
}
