import { makeObservable, observable, runInAction } from "mobx";
import type { LearnerStore } from "./surroundings.ts";

/** Notices when a newer version has arrived in the background. It shows at the next start, or with `install`. */
export class AppUpdate implements LearnerStore {
  readonly ready = Promise.resolve();
  available = false;
  readonly #worker = navigator.serviceWorker as ServiceWorkerContainer | undefined;
  /** The first worker comes with the very first visit and is no update. */
  #hasWorker = Boolean(this.#worker?.controller);

  constructor() {
    makeObservable(this, { available: observable });
    this.#worker?.addEventListener("controllerchange", this.#arrived);
  }

  install() {
    window.location.reload();
  }

  close() {
    this.#worker?.removeEventListener("controllerchange", this.#arrived);
  }

  readonly #arrived = () => {
    if (this.#hasWorker) runInAction(() => (this.available = true));
    this.#hasWorker = true;
  };
}

export const appUpdate = () => new AppUpdate();
