import { makeObservable, observable, runInAction } from "mobx";
import type { LearnerStore } from "./surroundings.ts";

/** Notices when a newer version has arrived in the background. It shows at the next start, or with `install`. */
export class AppUpdate implements LearnerStore {
  readonly ready = Promise.resolve();
  available = false;
  readonly #worker = navigator.serviceWorker as ServiceWorkerContainer | undefined;

  constructor() {
    makeObservable(this, { available: observable });
    // The very first visit has no worker yet: its arrival is no update.
    if (this.#worker?.controller) this.#worker.addEventListener("controllerchange", this.#arrived);
  }

  install() {
    window.location.reload();
  }

  close() {
    this.#worker?.removeEventListener("controllerchange", this.#arrived);
  }

  readonly #arrived = () => runInAction(() => (this.available = true));
}

export const appUpdate = () => new AppUpdate();
