import { reaction } from "mobx";
import type { Learner } from "../../data/learner.ts";
import type { LearnerStore } from "../../data/surroundings.ts";
import { journeys } from "../../journeys/journeys.ts";

/** Anyone who opens the app stays, also when the account's deletion was asked for on another phone. */
export const keptAccount = (learner: Learner): LearnerStore => {
  const keep = async () => {
    await learner.surroundings.ask(() => learner.cloud.call("keepAccount", null));
    learner.accountChanged({ ...learner.account, deletedAt: null });
    journeys().tell("Welcome back! Your account stays: it will not be deleted.");
  };
  const stop = reaction(
    () => learner.account.deletedAt !== null,
    (isLeaving) => {
      if (isLeaving)
        keep().catch((error: unknown) => learner.surroundings.reportError("keep account", error));
    },
    { fireImmediately: true },
  );
  return { ready: Promise.resolve(), close: stop };
};
