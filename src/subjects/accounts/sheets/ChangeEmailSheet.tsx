import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import { LONGEST_PASSWORD } from "../../../cloud/account.ts";
import { Button, EmailAddress, Field, showAll, showFault } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { AccountSheet, type AccountSheetProps } from "./AccountSheet.tsx";
import { EmailChange } from "./emailChange.ts";
import styles from "./AccountSheet.module.css";

/** Only for people who sign in with a password. */
export const ChangeEmailSheet = (props: AccountSheetProps) => (
  <AccountSheet {...props} title="Update email">
    {/* Each opening starts with the first step. */}
    {props.open && <Steps />}
  </AccountSheet>
);

const Steps = observer(function Steps() {
  const { account } = useLearner();
  const [change] = useState(() => new EmailChange((email) => void journeys().endSession(email)));
  const { step, busy } = change;
  const isLast = step === "send";
  const goOn = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (step !== "password") showAll(goOn.current);
  }, [step]);
  return (
    <form
      className={styles.sheet}
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        void change.proceed().then(showFault);
      }}
    >
      {step === "password" ? (
        <>
          <p>To update your email address, please confirm your identity by entering your current password</p>
          <p className="strong">
            {account.email ? <EmailAddress email={account.email} /> : "No email found"}
          </p>
          {/* Password managers fill in the password of this account, and not of another one in the family. */}
          <input type="email" autoComplete="username" value={account.email ?? ""} readOnly hidden />
          <div className={styles.fields}>
            <Field
              key="password"
              label="Password"
              type="password"
              icon="lock-key"
              autoComplete="current-password"
              maxLength={LONGEST_PASSWORD}
              value={change.password}
              onChange={change.typePassword}
              error={change.passwordFault}
            />
          </div>
        </>
      ) : (
        <>
          <span className={styles.badge}>Authentication successful</span>
          <p>
            Enter the new email address you’d like to use. A verification email will be sent to confirm this
            change
          </p>
          <div className={styles.fields}>
            {/* A field of its own: in one that held a password, browsers take whatever follows for a password. */}
            <Field
              key="email"
              begins
              label="New email"
              type="email"
              icon="envelope"
              autoComplete="email"
              value={change.email}
              onChange={change.typeEmail}
              error={change.emailFault}
            />
          </div>
          {isLast && (
            <p>
              Press the button below to send a verification email to your new address and sign out. Sign in
              with your new email after verification. Until then your old address works
            </p>
          )}
        </>
      )}
      <div ref={goOn} className={styles.goOn}>
        <Button
          type={isLast ? "button" : "submit"}
          short
          className={styles.send}
          busy={busy}
          onClick={isLast ? () => void change.sendAndSignOut().then(showFault) : undefined}
        >
          {isLast ? "Sign out" : "Continue"}
        </Button>
      </div>
    </form>
  );
});
