import type { Learner } from "./learner.ts";
import type { LearnerStore } from "./surroundings.ts";

/** The phone puts the app to sleep without asking, and changes its network while it sleeps. */
export function lifecycle(learner: Learner): LearnerStore {
  const changed = () => {
    if (document.visibilityState === "visible") learner.cloud.hurry();
    else void learner.flush();
  };
  const online = () => learner.cloud.hurry();
  document.addEventListener("visibilitychange", changed);
  window.addEventListener("online", online);
  return {
    ready: Promise.resolve(),
    close() {
      document.removeEventListener("visibilitychange", changed);
      window.removeEventListener("online", online);
    },
  };
}
