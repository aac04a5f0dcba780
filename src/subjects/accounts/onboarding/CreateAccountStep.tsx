import { observer } from "mobx-react-lite";
import { useState } from "react";
import { takeFocus } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { PersonAvatar } from "../profile/PersonAvatar.tsx";
import { guestSignUp, signInInstead } from "../signIn/signInForm.ts";
import { SignInPanel } from "../signIn/SignInPanel.tsx";
import type { Onboarding } from "./onboarding.ts";

/** Guests can keep their progress by signing up; they can also do it later. */
export const CreateAccountStep = observer(function CreateAccountStep({
  onboarding,
}: {
  onboarding: Onboarding;
}) {
  const learner = useLearner();
  const [form, setForm] = useState(() =>
    guestSignUp(learner, { onDone: onboarding.finish, onLeaving: onboarding.keepAnswers }),
  );
  const signsIn = form.mode === "signIn";
  const fault = onboarding.faults.createAccount;
  return (
    <>
      <PersonAvatar profile={onboarding.profile.value} size={96} />
      <h1 key={form.mode} ref={takeFocus}>
        {signsIn ? "Sign in" : "Create account to keep your progress saved"}
      </h1>
      <SignInPanel
        form={form}
        hint={fault && signsIn ? "Sign in or press skip sign in" : fault}
        onSkip={() => void onboarding.finish()}
        returnTo="/"
        {...(form.isTaken && { onSwitch: () => setForm(signInInstead(form)) })}
      />
    </>
  );
});
