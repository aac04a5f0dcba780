import { observer } from "mobx-react-lite";
import { takeFocus } from "../../../controls/index.ts";
import { PersonAvatar } from "../profile/PersonAvatar.tsx";
import { SignInPanel } from "../signIn/SignInPanel.tsx";
import type { Onboarding } from "./onboarding.ts";

/** Guests can keep their progress by signing up; they can also do it later. */
export const CreateAccountStep = observer(function CreateAccountStep({
  onboarding,
}: {
  onboarding: Onboarding;
}) {
  const { form } = onboarding;
  const signsIn = form.mode === "signIn";
  const profile = onboarding.profile.value;
  return (
    <>
      <PersonAvatar profile={profile} size={96} />
      {profile?.name && <p className="strong">{profile.name}</p>}
      <h1 key={form.mode} ref={takeFocus}>
        {signsIn ? "Sign in" : "Create account to keep your progress saved"}
      </h1>
      <SignInPanel
        form={form}
        onSkip={() => void onboarding.finish()}
        returnTo="/"
        {...((form.isTaken || signsIn) && { onSwitch: onboarding.turnForm })}
      />
    </>
  );
});
