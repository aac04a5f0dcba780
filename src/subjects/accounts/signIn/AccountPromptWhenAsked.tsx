import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { WhenOpened } from "../../../controls/index.ts";
import { fetchCode } from "../../../learner/fetchCode.ts";
import { useLearner } from "../../../learner/learner.ts";
import { whenQuiet } from "../../../learner/quiet.ts";
import type { AccountQuestion } from "./accountQuestion.ts";
import { askForProviders } from "./providersHere.ts";

const load = () => fetchCode(() => import("./AccountPrompt.tsx"));

/** Most people are never asked, so the question with its whole sign-up form loads with the first one. */
export const AccountPromptWhenAsked = observer(function AccountPromptWhenAsked({
  question,
}: {
  question: AccountQuestion;
}) {
  const { isGuest } = useLearner().account;
  useEffect(() => {
    if (isGuest) void whenQuiet().then(askForProviders);
  }, [isGuest]);
  const close = () => question.answer(false);
  return (
    <WhenOpened load={load} open={question.message !== null} onClose={close} title="Sign up">
      {({ AccountPrompt }) => <AccountPrompt question={question} />}
    </WhenOpened>
  );
});
