import { makeObservable, observable, observableRef, runInAction } from "mobx";
import { dayOf } from "../rules/calendar.ts";
import {
  APP_BUILD,
  isOutdated,
  newestOf,
  type ServedVersion,
  servedVersions,
  versionList,
} from "../rules/version.ts";
import { THIS_BUILD } from "./fetchCode.ts";
import type { Learner } from "./learner.ts";
import { LOCAL_KEYS } from "./local.ts";
import type { LearnerStore } from "./surroundings.ts";

type Worker = Pick<ServiceWorkerContainer, "controller" | "addEventListener" | "removeEventListener"> &
  Partial<Pick<ServiceWorkerContainer, "getRegistration">>;

/** Knows of newer versions: which the server has, and whether one lies ready on this phone. */
export class AppUpdate implements LearnerStore {
  readonly ready = Promise.resolve();
  versions: readonly ServedVersion[] = [];
  /** The worker has fetched one while this page was open. */
  isFetched = false;

  readonly #learner: Learner;
  readonly #worker: Worker | undefined;
  readonly #files: string;
  readonly #unfollow: () => void;
  /** The first worker comes with the very first visit and is no update. */
  #hasWorker: boolean;

  constructor(learner: Learner, worker: Worker | undefined, files = THIS_BUILD) {
    this.#learner = learner;
    this.#worker = worker;
    this.#files = files;
    this.#hasWorker = Boolean(worker?.controller);
    makeObservable(this, { isFetched: observable, versions: observableRef });
    worker?.addEventListener("controllerchange", this.#arrived);
    const { cloud, reportError } = learner.surroundings;
    this.#unfollow = cloud.follow(versionList.at(), {
      changed: ({ data }) => {
        runInAction(() => (this.versions = servedVersions(data)));
        if (this.#isBehind) void this.#look();
      },
      failed: (error) => reportError("follow versions", error),
    });
  }

  /** It shows at the next start, or with `install`. Where no worker keeps the app, each start asks the server. */
  get available() {
    return this.isFetched || (!this.#hasWorker && this.running !== undefined && this.#isBehind);
  }

  /**
   * "needed" where the running version is no longer supported. Without a newer one on the phone nobody is asked:
   * they could not do anything about it.
   */
  get offer(): "needed" | "possible" | undefined {
    if (!this.available || !this.#isBehind) return undefined;
    return isOutdated(this.versions, this.#build, this.#learner.surroundings.now()) ? "needed" : "possible";
  }

  /** The build that this phone has. Undefined where nobody was ever served it, as in development. */
  get running() {
    return newestOf(this.versions.filter(({ files }) => files === this.#files));
  }

  /** Whoever opens the app now gets it. */
  get newest() {
    return newestOf(this.versions);
  }

  get #build() {
    return this.running?.build ?? APP_BUILD;
  }

  get #isBehind() {
    return this.versions.some(({ build }) => build > this.#build);
  }

  /** Browsers look by themselves only when a page is opened, and this one may stay open for weeks. */
  async #look() {
    const registration = await this.#worker?.getRegistration?.();
    // Without a line it comes another time.
    await registration?.update().catch(() => {});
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
    if (this.#hasWorker) runInAction(() => (this.isFetched = true));
    this.#hasWorker = true;
  };
}

export const appUpdate = (learner: Learner) => new AppUpdate(learner, navigator.serviceWorker);
