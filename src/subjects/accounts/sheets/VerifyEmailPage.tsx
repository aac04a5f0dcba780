import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import { Bear, Button, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { mailErrorMessage } from "../signIn/authMessages.ts";
import { useCountdown, useVerified } from "./verification.ts";
import { VerificationStatus } from "./VerificationStatus.tsx";
import styles from "./AccountSheet.module.css";

const RESEND_AFTER_SIGN_UP = 5;
const SHOW_SUCCESS = 1000;

/** After signing up: waits for the link in the mail. The app can be used without it. */
export const Page = observer(function Page() {
  const { account } = useLearner();
  const [left, startCountdown] = useCountdown();
  const [fault, setFault] = useState("");
  const verified = useVerified(true, SHOW_SUCCESS, () => void journeys().startSession());
  useEffect(() => {
    if (account.email === null) void journeys().startSession();
  }, [account.email]);

  async function resend() {
    startCountdown(RESEND_AFTER_SIGN_UP);
    setFault("");
    try {
      await callAccount("sendVerification", null);
    } catch (error) {
      setFault(mailErrorMessage(error));
    }
  }

  return (
    <Frame landscape="foot" backIcon="close" onBack={() => journeys().arrive()}>
      <div className={styles.sheet}>
        <Bear pose="waving" height="min(190px, 22dvh)" />
        <h1>Verify your email</h1>
        <p>
          Please click the verification link sent to your email address. If you did not receive the email,
          please click the link below
        </p>
        {/* Whoever has mistyped it waits for a mail that never comes. */}
        <p className="strong">{account.email}</p>
        <Button kind="plain" disabled={left > 0 || verified} onClick={() => void resend()}>
          Resend email verification
        </Button>
        <p className={styles.fault} role="alert">
          {fault}
        </p>
        <VerificationStatus verified={verified} waiting="Waiting for you to verify your email" />
      </div>
    </Frame>
  );
});
