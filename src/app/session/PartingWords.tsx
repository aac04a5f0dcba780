import { useEffect } from "react";
import { DELETION_GRACE, MOST_SIGN_INS, type SessionEnd } from "../../cloud/account.ts";
import { openUnasked, showInfoDialog } from "../../controls/index.ts";
import { DAY } from "../../rules/time.ts";

interface PartingWordsProps {
  /** Why the server ended the session; undefined when it did not. */
  why: SessionEnd | "guest" | null | undefined;
  /** Actions that could not be sent any more. */
  unsent?: number;
  /** The new address of the account, which is still to be confirmed. */
  mailedTo?: string | undefined;
}

const TIME_OVER = {
  title: "Credentials refresh needed",
  message:
    "We noticed that your sign-in credentials needed a quick update to ensure the best experience. For your security, we have temporarily signed you out. Please sign in again, and thank you for your understanding.",
};

const REASONS: Readonly<Record<SessionEnd | "guest", typeof TIME_OVER>> = {
  password: {
    title: "Your password was changed",
    message: "Please sign in with the new one.",
  },
  email: {
    title: "Your email address was changed",
    message: "Please sign in with the new one.",
  },
  signUp: {
    title: "Your account was created",
    message: "Please sign in with the address and the password that you chose. Everything is still there.",
  },
  deletion: {
    title: "Your account will be deleted",
    message: `You have ${DELETION_GRACE / DAY} days to change your mind: sign in by then, and everything stays as it is.`,
  },
  deleted: {
    title: "Your account was deleted",
    message: "Nothing is left of it.",
  },
  guest: {
    title: "You are no longer signed in",
    message:
      "You learned as a guest, and only this browser knew who you were. Nobody can sign in there again. With an account your progress is safe.",
  },
  signIns: {
    title: "You signed in elsewhere",
    message: `Your account stays signed in on the ${MOST_SIGN_INS} devices and browsers that used it last, and this was another one. Please sign in again. Everything is still there.`,
  },
};

const unsentWords = (unsent: number) => {
  const [changes, them] = unsent === 1 ? ["One change", "it"] : [`${unsent} changes`, "them"];
  return {
    title: "Some progress is still on this phone",
    message: `${changes} could not be sent without a connection. Sign in here again to deliver ${them}. Until then nobody else can read ${them}.`,
  };
};

const mailWords = (address: string) => ({
  title: "A mail is waiting for you",
  message: `We have sent a mail to ${address}. Follow its link, then sign in with this address. Until then your old one works.`,
});

/** What people must know who were signed out without asking for it, or before everything had arrived. */
export function PartingWords({ why, unsent = 0, mailedTo }: PartingWordsProps) {
  useEffect(() => {
    const ended = why === undefined ? undefined : why === null ? TIME_OVER : REASONS[why];
    const all = [ended, mailedTo && mailWords(mailedTo), unsent > 0 && unsentWords(unsent)].filter(
      (words) => !!words,
    );
    const leave = all.map((words) => openUnasked({ kind: "answer", open: () => showInfoDialog(words) }));
    return () => leave.forEach((one) => one());
  }, [why, unsent, mailedTo]);
  return null;
}
