import type { Learner } from "./learner.ts";
import { LAST_PERSON } from "./rememberedAccount.ts";
import type { LearnerStore } from "./surroundings.ts";
import { usageClock } from "./usage/usageClock.ts";

export interface OtherTabs {
  /** The person signed out in another tab. */
  leftElsewhere(): void;
  /** The session is over or somebody else's: ask the server who is here now. */
  sessionEnded(): void;
}

/**
 * The phone puts the app to sleep without asking, changes its network while it sleeps, and may have another tab
 * open in which the person signs out.
 */
export function lifecycle(learner: Learner, { leftElsewhere, sessionEnded }: OtherTabs): LearnerStore {
  const ended = new AbortController();
  const { signal } = ended;
  const hurry = () => learner.cloud.hurry();
  const clock = learner.use(usageClock);
  document.addEventListener(
    "visibilitychange",
    () => {
      if (document.visibilityState === "hidden") return void learner.flush();
      clock.resume();
      hurry();
    },
    { signal },
  );
  window.addEventListener("online", hurry, { signal });
  window.addEventListener(
    "storage",
    ({ key, newValue }) => {
      if (key !== LAST_PERSON || newValue === learner.uid) return;
      if (newValue === null) leftElsewhere();
      else sessionEnded();
    },
    { signal },
  );
  // Asks the browser not to clear the phone's copy when space runs short.
  void navigator.storage?.persist?.();
  return { ready: Promise.resolve(), close: () => ended.abort() };
}
