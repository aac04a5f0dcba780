import type { Learner } from "../../../learner/learner.ts";

/** Kept by the tab: the guest who answered everything and has left the app to sign up with Google or Microsoft. */
const ANSWERED = "vexilo.answered";

export const noteAnswered = ({ uid }: Learner) => globalThis.sessionStorage?.setItem(ANSWERED, uid);

/** The guest is back without an account. */
export const hasLeftForProvider = ({ uid, account }: Learner) =>
  account.isGuest && globalThis.sessionStorage?.getItem(ANSWERED) === uid;

/** True for somebody who is back with an account: there is nothing left to ask. */
export function hasAnswered({ uid, account }: Learner): boolean {
  const isBack = sessionStorage.getItem(ANSWERED) === uid && !account.isGuest;
  if (isBack) sessionStorage.removeItem(ANSWERED);
  return isBack;
}
