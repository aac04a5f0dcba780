import { observer } from "mobx-react-lite";
import { lazy, Suspense, useState } from "react";
import { fetchCodeSurely } from "../../../data/fetchCode.ts";
import { useLearner } from "../../../data/learner.ts";
import { feedbackForm } from "./feedbackForm.ts";

const FeedbackSheet = lazy(async () => ({
  default: (await fetchCodeSurely(() => import("./FeedbackSheet.tsx"))).FeedbackSheet,
}));

/** Stands once in the app, over every page; its screen loads when somebody first has something to say. */
export const FeedbackFormWhenAsked = observer(function FeedbackFormWhenAsked() {
  const form = useLearner().use(feedbackForm);
  const [asked, setAsked] = useState(false);
  if (form.request && !asked) setAsked(true);
  return <Suspense>{asked && <FeedbackSheet form={form} />}</Suspense>;
});
