import { useState, type ReactNode } from "react";
import { Button } from "../../../controls/index.ts";
import { RESEND_AFTER, type useCountdown } from "./verification.ts";
import styles from "./AccountSheet.module.css";

interface SendMailProps {
  send: () => Promise<unknown>;
  /** Kept outside of the sheet: who closes and opens it again is offered no second mail while the first is on its way. */
  countdown: ReturnType<typeof useCountdown>;
  faultOf: (error: unknown) => string;
  /** What the mail was for is done. */
  isDone?: boolean;
  /** Stands there once the mail is sent. */
  children: ReactNode;
}

/** The button in a sheet that asks for a mail, and what came of it. */
export function SendMail({ send, countdown, faultOf, isDone = false, children }: SendMailProps) {
  const [left, startCountdown] = countdown;
  const [isSent, setSent] = useState(left > 0);
  const [busy, setBusy] = useState(false);
  const [fault, setFault] = useState("");

  async function press() {
    setBusy(true);
    setFault("");
    try {
      await send();
      setSent(true);
      startCountdown(RESEND_AFTER);
    } catch (error) {
      setFault(faultOf(error));
    }
    setBusy(false);
  }

  return (
    <>
      <Button
        short
        className={styles.send}
        busy={busy}
        disabled={left > 0 || isDone}
        onClick={() => void press()}
      >
        {left > 0 ? `${left} seconds` : isSent ? "Resend email" : "Send email"}
      </Button>
      {fault && (
        <p className={styles.fault} role="alert">
          {fault}
        </p>
      )}
      {((isSent && !fault) || isDone) && children}
    </>
  );
}
