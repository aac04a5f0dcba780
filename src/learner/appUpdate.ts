import { makeObservable, observable, observableRef, runInAction } from "mobx";
import { dayOf } from "../rules/calendar.ts";
import { APP_BUILD, isOutdated, type ServedVersion, servedVersions, versionList } from "../rules/version.ts";
import type { Learner } from "./learner.ts";
import { LOCAL_KEYS } from "./local.ts";
import type { LearnerStore } from "./surroundings.ts";

type Worker = Pick<ServiceWorkerContainer, "controller" | "addEventListener" | "removeEventListener">;

/** Knows of newer versions: which the server has, and whether one lies ready on this phone. */
export class AppUpdate implements LearnerStore {
  readonly ready = Promise.resolve();
  /** It shows at the next start, or with `install`. */
  available = false;
  versions: readonly ServedVersion[] = [];

  readonly #learner: Learner;
  readonly #worker: Worker | undefined;
  readonly #unfollow: () => void;
  /** The first worker comes with the very first visit and is no update. */
  #hasWorker: boolean;

  constructor(learner: Learner, worker: Worker | undefined) {
    this.#learner = learner;
    this.#worker = worker;
    this.#hasWorker = Boolean(worker?.controller);
    makeObservable(this, { available: observable, versions: observableRef });
    worker?.addEventListener("controllerchange", this.#arrived);
    const { cloud, reportError } = learner.surroundings;
    this.#unfollow = cloud.follow(versionList.at(), {
      changed: ({ data }) => runInAction(() => (this.versions = servedVersions(data))),
      failed: (error) => reportError("follow versions", error),
    });
  }

  /**
   * "needed" where the running version is no longer supported. Without a newer one on the phone nobody is asked:
   * they could not do anything about it.
   */
  get offer(): "needed" | "possible" | undefined {
    if (!this.available || !this.versions.some(({ build }) => build > APP_BUILD)) return undefined;
    return isOutdated(this.versions, APP_BUILD, this.#learner.surroundings.now()) ? "needed" : "possible";
  }

  /** Whether it was offered today already. From now on it was. */
  async wasOfferedToday(): Promise<boolean> {
    const { area, now, reportError } = this.#learner.surroundings;
    const last = await area("local").get(LOCAL_KEYS.updateOfferedAt);
    // A full phone can't remember it, and is asked at each start.
    await area("local")
      .put([[LOCAL_KEYS.updateOfferedAt, now()]])
      .catch((error: unknown) => reportError("update offered", error));
    return typeof last === "number" && dayOf(last) === dayOf(now());
  }

  install = async () => {
    const { reportError } = this.#learner.surroundings;
    // A full phone keeps nothing more, and gets the new version all the same.
    await this.#learner.flush().catch((error: unknown) => reportError("update", error));
    window.location.reload();
  };

  close() {
    this.#unfollow();
    this.#worker?.removeEventListener("controllerchange", this.#arrived);
  }

  readonly #arrived = () => {
    if (this.#hasWorker) runInAction(() => (this.available = true));
    this.#hasWorker = true;
  };
}

export const appUpdate = (learner: Learner) => new AppUpdate(learner, navigator.serviceWorker);
