import { autorun, when } from "mobx";
import type { Learner } from "./learner.ts";
import { LAST_PERSON } from "./rememberedAccount.ts";
import { LISTENING } from "./sound/soundPlayer.ts";
import type { LearnerStore } from "./surroundings.ts";
import { type Stretch, usageClock } from "./usage/usageClock.ts";

export interface OtherTabs {
  /** The person signed out in another tab. */
  leftElsewhere(): void;
  /** Ask the server: the session may be over or somebody else's. */
  askWhoIsHere(): void;
}

/** In the browser's open notes: a page that closes has no time to wait for the phone's sealed areas. */
const LAST_USE = "vexilo.use";

function lastUseOf(uid: string): Stretch | undefined {
  const [who, from, to] = (localStorage.getItem(LAST_USE) ?? "").split(" ");
  return who === uid && Number(to) > 0 ? [Number(from), Number(to)] : undefined;
}

const SIGNS_OF_SOMEBODY = ["pointerdown", "keydown", "wheel", LISTENING];

/**
 * The phone puts the app to sleep without asking, changes its network while it sleeps, and may have another tab
 * open in which the person signs out.
 */
export function lifecycle(learner: Learner, { leftElsewhere, askWhoIsHere }: OtherTabs): LearnerStore {
  const ended = new AbortController();
  const { signal } = ended;
  const { cloud } = learner;
  const hurry = () => cloud.hurry();
  const usage = learner.use(usageClock);
  const tellView = () => cloud.view(document.visibilityState === "visible" && usage.isSomebodyThere);
  const stopLooking = autorun(() => learner.clock.now && tellView());
  // The phone's own clock may be wrong: from now on the server's is known.
  const stopWaiting = when(
    () => cloud.online,
    () => learner.clock.look(),
  );
  const lastUse = lastUseOf(learner.uid);
  if (lastUse) void usage.count(lastUse);
  let askedOn = learner.clock.today;
  document.addEventListener(
    "visibilitychange",
    () => {
      if (document.visibilityState === "hidden") {
        tellView();
        if (usage.running) localStorage.setItem(LAST_USE, [learner.uid, ...usage.running].join(" "));
        return void learner.flush();
      }
      learner.clock.look();
      usage.resume();
      tellView();
      hurry();
      // Some never close the app; each day it opens for them once.
      const { today } = learner.clock;
      if (today !== askedOn) askWhoIsHere();
      askedOn = today;
    },
    { signal },
  );
  const somebodyIsThere = () => {
    usage.noteSign();
    tellView();
  };
  for (const sign of SIGNS_OF_SOMEBODY)
    window.addEventListener(sign, somebodyIsThere, { signal, capture: true, passive: true });
  window.addEventListener("online", hurry, { signal });
  window.addEventListener(
    "storage",
    ({ key, newValue }) => {
      if (key !== LAST_PERSON || newValue === learner.uid) return;
      if (newValue === null) leftElsewhere();
      else askWhoIsHere();
    },
    { signal },
  );
  // Asks the browser not to clear the phone's copy when space runs short.
  void navigator.storage?.persist?.();
  return {
    ready: Promise.resolve(),
    leave: async () => localStorage.removeItem(LAST_USE),
    close() {
      stopLooking();
      stopWaiting();
      ended.abort();
    },
  };
}
