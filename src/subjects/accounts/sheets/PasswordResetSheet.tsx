import { observer } from "mobx-react-lite";
import { useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import { Button } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { AccountSheet, type AccountSheetProps } from "./AccountSheet.tsx";
import { RESEND_AFTER, useCountdown } from "./verification.ts";
import styles from "./AccountSheet.module.css";

/** Sends the mail with which a signed-in person chooses a new password. */
export const PasswordResetSheet = observer(function PasswordResetSheet(props: AccountSheetProps) {
  const { account } = useLearner();
  const [left, startCountdown] = useCountdown();
  const [state, setState] = useState<"fresh" | "busy" | "sent" | "failed">("fresh");

  async function send() {
    setState("busy");
    try {
      await callAccount("sendPasswordReset", { email: account.email ?? "" });
      setState("sent");
      startCountdown(RESEND_AFTER);
    } catch {
      setState("failed");
    }
  }

  return (
    <AccountSheet {...props} title="Password Reset">
      <p>
        Would you like to reset your password? Press the button below to receive a reset email at{" "}
        <b>{account.email}</b>.
      </p>
      <Button
        short
        className={styles.send}
        busy={state === "busy"}
        disabled={left > 0}
        onClick={() => void send()}
      >
        {left > 0 ? `${left} seconds` : state === "sent" ? "Resend email" : "Send email"}
      </Button>
      {state === "sent" && (
        <p role="status">
          A password reset email has been sent. If you don’t receive it, you can resend it after the timer
          ends
        </p>
      )}
      {state === "failed" && (
        <p className={styles.fault} role="alert">
          Sending password reset email failed. Please try again later
        </p>
      )}
    </AccountSheet>
  );
});
