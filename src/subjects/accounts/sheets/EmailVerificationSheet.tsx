import { observer } from "mobx-react-lite";
import { useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import { Button } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { mailErrorMessage } from "../signIn/authMessages.ts";
import { AccountSheet, type AccountSheetProps } from "./AccountSheet.tsx";
import { RESEND_AFTER, useCountdown, useVerified } from "./verification.ts";
import { VerificationStatus } from "./VerificationStatus.tsx";
import styles from "./AccountSheet.module.css";

const SHOW_SUCCESS = 2000;

/** Confirms that the account's address belongs to the person. */
export const EmailVerificationSheet = observer(function EmailVerificationSheet(props: AccountSheetProps) {
  const { open, onClose } = props;
  const { account } = useLearner();
  const [left, startCountdown] = useCountdown();
  const [sent, setSent] = useState(false);
  const [busy, setBusy] = useState(false);
  const [fault, setFault] = useState("");
  const verified = useVerified(open, SHOW_SUCCESS, onClose);

  async function send() {
    setBusy(true);
    setFault("");
    try {
      await callAccount("sendVerification", null);
      setSent(true);
      startCountdown(RESEND_AFTER);
    } catch (error) {
      setFault(mailErrorMessage(error));
    }
    setBusy(false);
  }

  return (
    <AccountSheet {...props} title="Email verification">
      <p>
        Press the send email button below to send a verification email to <b>{account.email}</b>. This helps
        us secure your account and confirm it’s really you.
      </p>
      <Button
        short
        className={styles.send}
        busy={busy}
        disabled={left > 0 || verified}
        onClick={() => void send()}
      >
        {left > 0 ? `${left} seconds` : sent ? "Resend email" : "Send email"}
      </Button>
      {fault && (
        <p className={styles.fault} role="alert">
          {fault}
        </p>
      )}
      {(sent || verified) && (
        <VerificationStatus
          verified={verified}
          waiting="Waiting for your email verification confirmation..."
        />
      )}
    </AccountSheet>
  );
});
