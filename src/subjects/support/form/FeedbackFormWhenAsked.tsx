/*
 * Connects the learner's feedback form to its sheet: a request in the form opens it, and
 * dismissing clears the request.
 */
import { observer } from "mobx-react-lite";
import { WhenOpened } from "../../../controls/index.ts";
import { fetchCode } from "../../../learner/fetchCode.ts";
import { useLearner } from "../../../learner/learner.ts";
import { feedbackForm } from "./feedbackForm.ts";

/**
 * The dynamic import keeps the sheet out of the code that is loaded with this component.
 */
const load = () => fetchCode(() => import("./FeedbackSheet.tsx"));

/** Stands once in the app, over every page. */
export const FeedbackFormWhenAsked = observer(function FeedbackFormWhenAsked() {
  const form = useLearner().use(feedbackForm);
  return (
    <WhenOpened load={load} open={form.request !== undefined} onClose={form.dismiss} title="Feedback">
      {({ FeedbackSheet }) => <FeedbackSheet form={form} />}
    </WhenOpened>
  );
});
