import { useState } from "react";
import { Bear, Frame, Wordmark } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { SignInForm } from "./signInForm.ts";
import { SignInPanel } from "./SignInPanel.tsx";
import { useTypedBefore } from "./useTypedBefore.ts";
import styles from "./LoginPage.module.css";

/** For people who have an account already. */
export function Page() {
  const [form] = useState(() => new SignInForm("signIn", { onDone: () => journeys().startSession() }));
  useTypedBefore(form);
  return (
    <Frame
      landscape="top"
      backIcon="close"
      onBack={() => journeys().openEntrance("start")}
      title={
        <span className={styles.name}>
          <Wordmark />
        </span>
      }
      className={styles.page}
    >
      <Bear pose="waving" height="min(190px, 22dvh)" className={styles.bear} />
      <SignInPanel
        form={form}
        onSwitch={() => journeys().openEntrance("signUp")}
        returnTo={location.pathname}
      />
    </Frame>
  );
}
