import { observer } from "mobx-react-lite";
import { useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import { Bear, Field, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { LONGEST_NAME } from "../../../rules/people/profiles.ts";
import { SignInForm } from "./signInForm.ts";
import { SignInPanel } from "./SignInPanel.tsx";
import { useTypedBefore } from "./useTypedBefore.ts";
import styles from "./LoginPage.module.css";

/** A new account with a name, without being a guest first. */
export const Page = observer(function Page() {
  const [form] = useState(() => {
    const created: SignInForm = new SignInForm("signUp", {
      asksName: true,
      async onSignedIn() {
        // The account exists; its name can also be given with the first questions.
        await callAccount("setDisplayName", { name: created.name.trim() }).catch(() => {});
      },
      async onDone({ emailVerified }) {
        await journeys().startSession();
        if (!emailVerified) journeys().openEntrance("verifyEmail");
      },
    });
    return created;
  });
  useTypedBefore(form);
  return (
    <Frame heading="Sign up" landscape="top" onBack={() => journeys().goBack()} className={styles.page}>
      <Bear pose="waving" height="min(150px, 17dvh)" className={styles.bear} />
      <SignInPanel form={form} onSwitch={() => journeys().openEntrance("login")} returnTo={location.pathname}>
        <Field
          label="Name"
          icon="user"
          autoComplete="name"
          autoCapitalize="words"
          maxLength={LONGEST_NAME}
          value={form.name}
          onChange={form.changeName}
          readOnly={form.busy}
        />
      </SignInPanel>
    </Frame>
  );
});
