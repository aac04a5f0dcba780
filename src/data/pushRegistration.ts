import type { Learner } from "./learner.ts";
import type { LearnerStore } from "./surroundings.ts";

/** The browser's registration for notices, made when the person allows them; missing without a service worker. */
async function register(publicKey: string): Promise<PushSubscription | undefined> {
  const worker = await navigator.serviceWorker?.getRegistration();
  if (!worker || !("pushManager" in worker)) return undefined;
  const known = await worker.pushManager.getSubscription();
  if (known) return known;
  return worker.pushManager.subscribe({ userVisibleOnly: true, applicationServerKey: publicKey });
}

/**
 * Lets the server reach this phone while the app is closed. Starts when notices are allowed, now or later, and
 * is taken back when the person signs out: the next one must not read what was meant for them.
 */
export class PushRegistration implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #look = () => void this.#registerIfAllowed();
  readonly #ended = new AbortController();
  #subscription: PushSubscription | undefined;

  constructor(learner: Learner) {
    this.#learner = learner;
    const { signal } = this.#ended;
    document.addEventListener("visibilitychange", this.#look, { signal });
    // Not every browser tells when the person says yes; the next look at the app finds out.
    void navigator.permissions
      ?.query({ name: "notifications" })
      .then((status) => status.addEventListener("change", this.#look, { signal }))
      .catch(() => {});
    this.#look();
  }

  async leave() {
    if (!this.#subscription) return;
    this.#change("remove", this.#subscription);
    await this.#subscription.unsubscribe().catch(() => false);
  }

  close() {
    this.#ended.abort();
  }

  async #registerIfAllowed() {
    if (this.#subscription || !("Notification" in window) || Notification.permission !== "granted") return;
    const { cloud, surroundings } = this.#learner;
    try {
      const publicKey = await cloud.call("push_key", null);
      this.#subscription = publicKey === null ? undefined : await register(publicKey);
      if (this.#subscription) this.#change("union", this.#subscription);
    } catch (error) {
      surroundings.reportError("push registration", error);
    }
  }

  #change(kind: "union" | "remove", subscription: PushSubscription) {
    const { cloud, uid } = this.#learner;
    const token = JSON.stringify(subscription);
    cloud.write({
      do: "merge",
      path: `users/${uid}/private/data_access`,
      changes: [[["tokens"], kind, [token]]],
    });
  }
}

export const pushRegistration = (learner: Learner) => new PushRegistration(learner);
