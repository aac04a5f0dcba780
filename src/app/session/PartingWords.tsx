import { useEffect } from "react";
import { showInfoDialog } from "../../controls/index.ts";

interface PartingWordsProps {
  /** The server ended the session by itself. */
  dismissed?: boolean;
  /** Actions that could not be sent any more. */
  unsent?: number;
}

/** What people must know who were signed out without asking for it, or before everything had arrived. */
export function PartingWords({ dismissed = false, unsent = 0 }: PartingWordsProps) {
  useEffect(() => {
    if (dismissed) {
      void showInfoDialog({
        title: "Credentials refresh needed",
        message:
          "We noticed that your sign-in credentials needed a quick update to ensure the best experience. For your security, we have temporarily signed you out. Please sign in again, and thank you for your understanding.",
      });
    } else if (unsent > 0) {
      void showInfoDialog({
        title: "Some progress is still on this phone",
        message: `${unsent === 1 ? "One change" : `${unsent} changes`} could not be sent without a connection. Sign in here again to deliver them. Until then nobody else can read them.`,
      });
    }
  }, [dismissed, unsent]);
  return null;
}
