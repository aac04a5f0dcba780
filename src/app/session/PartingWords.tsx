import { useEffect } from "react";
import { openUnasked, showInfoDialog } from "../../controls/index.ts";

interface PartingWordsProps {
  /** The server ended the session by itself. */
  dismissed: boolean;
  /** Actions that could not be sent any more. */
  unsent?: number;
}

const DISMISSED = {
  title: "Credentials refresh needed",
  message:
    "We noticed that your sign-in credentials needed a quick update to ensure the best experience. For your security, we have temporarily signed you out. Please sign in again, and thank you for your understanding.",
};

const unsentWords = (unsent: number) => ({
  title: "Some progress is still on this phone",
  message: `${unsent === 1 ? "One change" : `${unsent} changes`} could not be sent without a connection. Sign in here again to deliver them. Until then nobody else can read them.`,
});

/** What people must know who were signed out without asking for it, or before everything had arrived. */
export function PartingWords({ dismissed, unsent = 0 }: PartingWordsProps) {
  useEffect(() => {
    const words = dismissed ? DISMISSED : unsent > 0 ? unsentWords(unsent) : undefined;
    return words && openUnasked({ kind: "answer", open: () => showInfoDialog(words) });
  }, [dismissed, unsent]);
  return null;
}
