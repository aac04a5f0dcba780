import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Dialog, RoundButton } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownProfile } from "../profile/ownProfile.ts";
import { PersonAvatar } from "../profile/PersonAvatar.tsx";
import type { AccountQuestion } from "./accountQuestion.ts";
import { guestSignUp, signInInstead } from "./signInForm.ts";
import { SignInPanel } from "./SignInPanel.tsx";
import styles from "./AccountPrompt.module.css";

/** Where the question to guests appears; stands once in the app, behind the sign-in. */
export const AccountPrompt = observer(function AccountPrompt({ question }: { question: AccountQuestion }) {
  const { message, knowsAccount } = question;
  const title = knowsAccount ? "Sign in" : "Sign up";
  return (
    <Dialog open={message !== null} onClose={() => question.answer(false)} title={title}>
      {message !== null && <Question question={question} message={message} />}
    </Dialog>
  );
});

const Question = observer(function Question({
  question,
  message,
}: {
  question: AccountQuestion;
  message: string;
}) {
  const learner = useLearner();
  const profile = learner.use(ownProfile).value;
  const signUp = () => guestSignUp(learner, { onDone: () => question.answer(true) });
  const [form, setForm] = useState(signUp);
  return (
    <div className={styles.question}>
      <RoundButton
        kind="flat"
        icon="x"
        label="Close"
        className={styles.close}
        onClick={() => question.answer(false)}
      />
      {question.knowsAccount ? (
        <p className="strong">to an existing account</p>
      ) : (
        <>
          <PersonAvatar profile={profile} size={88} />
          <p className="strong">{profile && (profile.name || "for a new account")}</p>
        </>
      )}
      <SignInPanel
        form={form}
        footnote={question.knowsAccount ? "What you did here as a guest is deleted." : message}
        returnTo={location.pathname + location.search}
        {...((form.isTaken || question.knowsAccount) && {
          onSwitch() {
            question.turn();
            setForm(
              question.knowsAccount
                ? signInInstead(learner, form, () => question.answer(false))
                : signUp().takeOver(form),
            );
          },
        })}
      />
    </div>
  );
});
