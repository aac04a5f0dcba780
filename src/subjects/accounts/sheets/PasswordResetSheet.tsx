import { observer } from "mobx-react-lite";
import { callAccount } from "../../../cloud/account.ts";
import { useLearner } from "../../../learner/learner.ts";
import { AccountSheet, type AccountSheetProps } from "./AccountSheet.tsx";
import { SendMail } from "./SendMail.tsx";
import { useCountdown } from "./verification.ts";

/** Sends the mail with which a signed-in person chooses a new password. */
export const PasswordResetSheet = observer(function PasswordResetSheet(props: AccountSheetProps) {
  const { account } = useLearner();
  const countdown = useCountdown();
  return (
    <AccountSheet {...props} title="Password Reset">
      <p>
        Would you like to reset your password? Press the button below to receive a reset email at{" "}
        <b>{account.email}</b>.
      </p>
      <SendMail
        countdown={countdown}
        send={() => callAccount("sendPasswordReset", { email: account.email ?? "" })}
        faultOf={() => "Sending password reset email failed. Please try again later"}
      >
        <p role="status">
          A password reset email has been sent. If you don’t receive it, you can resend it after the timer
          ends
        </p>
      </SendMail>
    </AccountSheet>
  );
});
