import type { Learner } from "../../../learner/learner.ts";

/** Kept by the tab: the guest who answered everything, up to the question for an account. */
const ANSWERED = "vexilo.answered";

export const noteAnswered = ({ uid }: Learner) => globalThis.sessionStorage?.setItem(ANSWERED, uid);

/** Only the question for an account is left: after a reload, or for who is back from Google or Microsoft without one. */
export const isAskedForAccount = ({ uid, account }: Learner) =>
  account.isGuest && globalThis.sessionStorage?.getItem(ANSWERED) === uid;

/** True for somebody who is back with an account: there is nothing left to ask. */
export function hasAnswered({ uid, account }: Learner): boolean {
  const isBack = sessionStorage.getItem(ANSWERED) === uid && !account.isGuest;
  if (isBack) sessionStorage.removeItem(ANSWERED);
  return isBack;
}
