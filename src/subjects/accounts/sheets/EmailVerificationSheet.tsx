import { observer } from "mobx-react-lite";
import { callAccount } from "../../../cloud/account.ts";
import { useLearner } from "../../../learner/learner.ts";
import { mailErrorMessage } from "../signIn/authMessages.ts";
import { AccountSheet, type AccountSheetProps } from "./AccountSheet.tsx";
import { SendMail } from "./SendMail.tsx";
import { useCountdown, useVerified } from "./verification.ts";
import { VerificationStatus } from "./VerificationStatus.tsx";

const SHOW_SUCCESS = 2000;

/** Confirms that the account's address belongs to the person. */
export const EmailVerificationSheet = observer(function EmailVerificationSheet(props: AccountSheetProps) {
  const { open, onClose } = props;
  const { account } = useLearner();
  const countdown = useCountdown();
  const verified = useVerified(open, SHOW_SUCCESS, onClose);
  return (
    <AccountSheet {...props} title="Email verification">
      <p>
        Press the send email button below to send a verification email to <b>{account.email}</b>. This helps
        us secure your account and confirm it’s really you.
      </p>
      <SendMail
        countdown={countdown}
        send={() => callAccount("sendVerification", null)}
        faultOf={mailErrorMessage}
        isDone={verified}
      >
        <VerificationStatus
          verified={verified}
          waiting="Waiting for your email verification confirmation..."
        />
      </SendMail>
    </AccountSheet>
  );
});
