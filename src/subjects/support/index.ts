/** Support: what other subjects use of it. */
export { FeedbackFormWhenAsked as FeedbackForm } from "./form/FeedbackFormWhenAsked.tsx";
export { feedbackForm } from "./form/feedbackForm.ts";
export { SupportButton } from "./SupportButton.tsx";
export { waitingAtSupport } from "./waiting.ts";
