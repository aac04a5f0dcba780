import { useEffect, useRef, useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import { useLearner } from "../../../learner/learner.ts";
import { SECOND } from "../../../rules/time.ts";

const CHECK_EVERY = 5 * SECOND;

/** Seconds after a mail in which nobody needs another one: it may still be on its way. */
export const RESEND_AFTER = 30;

/** Seconds until a mail may be asked for again; 0: now. */
export function useCountdown(): [left: number, start: (seconds: number) => void] {
  const [end, setEnd] = useState(0);
  const [left, setLeft] = useState(0);
  useEffect(() => {
    const tick = () => setLeft(Math.max(0, Math.ceil((end - performance.now()) / SECOND)));
    tick();
    if (end <= performance.now()) return;
    const timer = setInterval(tick, SECOND / 4);
    return () => clearInterval(timer);
  }, [end]);
  return [left, (seconds) => setEnd(performance.now() + seconds * SECOND)];
}

/**
 * While `watching`, asks every few seconds whether the link of the mail was followed, on whatever device. The
 * server may tell it first. The success stays in view for `showFor` milliseconds before `goOn`. For observers.
 */
export function useVerified(watching: boolean, showFor: number, goOn: () => void): boolean {
  const learner = useLearner();
  const verified = learner.account.emailVerified;
  const latest = useRef(goOn);
  useEffect(() => {
    latest.current = goOn;
  });
  useEffect(() => {
    if (!watching || verified) return;
    const check = async () => {
      // Without a connection the next check tries again.
      const account = await callAccount("current", null).catch(() => null);
      if (account?.uid === learner.uid && account.emailVerified) learner.accountChanged(account);
    };
    const timer = setInterval(() => void check(), CHECK_EVERY);
    return () => clearInterval(timer);
  }, [learner, watching, verified]);
  useEffect(() => {
    if (!watching || !verified) return;
    learner.settings.change({ verificationCompleted: true });
    // Anyone who closes the page meanwhile has gone on already.
    const timer = setTimeout(() => latest.current(), showFor);
    return () => clearTimeout(timer);
  }, [learner, watching, verified, showFor]);
  return verified;
}
