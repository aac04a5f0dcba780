import { observer } from "mobx-react-lite";
import { lazy, Suspense, useState } from "react";
import { fetchCodeSurely } from "../../../data/fetchCode.ts";
import type { AccountQuestion } from "./accountQuestion.ts";

const AccountPrompt = lazy(async () => ({
  default: (await fetchCodeSurely(() => import("./AccountPrompt.tsx"))).AccountPrompt,
}));

/** Most people are never asked, so the question with its whole sign-up form loads with the first one. */
export const AccountPromptWhenAsked = observer(function AccountPromptWhenAsked(props: {
  question: AccountQuestion;
}) {
  const [asked, setAsked] = useState(false);
  if (props.question.message !== null && !asked) setAsked(true);
  return <Suspense>{asked && <AccountPrompt {...props} />}</Suspense>;
});
