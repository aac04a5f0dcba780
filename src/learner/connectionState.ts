import { autorun, makeObservable, observable, runInAction } from "mobx";
import { phoneIsOffline } from "./cloud/phoneIsOffline.ts";
import type { Learner } from "./learner.ts";
import type { LearnerStore } from "./surroundings.ts";

/** How long a server may be silent, which may be a slow line. A phone that knows of no network says so itself. */
const LOST_AFTER = 10_000;
const LOST_AFTER_OFFLINE = 1_500;

/** Whether the server has been out of reach for so long that pages say so: `learner.use(line).isLost`. */
class ConnectionState implements LearnerStore {
  readonly ready = Promise.resolve();
  isLost = false;
  #losing: ReturnType<typeof setTimeout> | undefined;
  readonly #stop: () => void;

  constructor({ cloud }: Learner) {
    makeObservable(this, { isLost: observable });
    this.#stop = autorun(() => {
      clearTimeout(this.#losing);
      if (cloud.online) this.#become(false);
      else
        this.#losing = setTimeout(
          () => this.#become(true),
          phoneIsOffline() ? LOST_AFTER_OFFLINE : LOST_AFTER,
        );
    });
  }

  close() {
    this.#stop();
    clearTimeout(this.#losing);
  }

  #become(isLost: boolean) {
    runInAction(() => (this.isLost = isLost));
  }
}

export const connectionState = (learner: Learner) => new ConnectionState(learner);
