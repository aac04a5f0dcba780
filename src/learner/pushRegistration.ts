import { pushAccess } from "../rules/people/notice.ts";
import type { Learner } from "./learner.ts";
import type { LearnerStore } from "./surroundings.ts";

/** Missing without a service worker. */
async function pushManager(): Promise<PushManager | undefined> {
  const worker = await navigator.serviceWorker?.getRegistration();
  return worker?.pushManager;
}

/** The same registration each time, unless the server has a new key: then the old one is worth nothing. */
async function register(publicKey: string): Promise<PushSubscription | undefined> {
  const push = await pushManager();
  const subscribe = () => push?.subscribe({ userVisibleOnly: true, applicationServerKey: publicKey });
  const old = await push?.getSubscription();
  if (!old) return subscribe();
  try {
    return await subscribe();
  } catch {
    await old.unsubscribe();
    return subscribe();
  }
}

/**
 * Lets the server reach this phone while the app is closed. Starts when notices are allowed, now or later, and
 * is taken back when the person signs out: the next one must not read what was meant for them.
 */
class PushRegistration implements LearnerStore {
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
    // What was meant for this person must not wait for the next one.
    const worker = await navigator.serviceWorker?.getRegistration();
    for (const notice of (await worker?.getNotifications()) ?? []) notice.close();
    // Also one that this visit has not asked for, as in a tunnel.
    const subscription = this.#subscription ?? (await (await pushManager())?.getSubscription());
    if (!subscription) return;
    this.#change("remove", subscription);
    await subscription.unsubscribe().catch(() => false);
  }

  close() {
    this.#ended.abort();
  }

  async #registerIfAllowed() {
    if (this.#subscription || !("Notification" in window) || Notification.permission !== "granted") return;
    const { cloud, surroundings } = this.#learner;
    try {
      const publicKey = await surroundings.ask(() => cloud.call("pushKey", null));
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
      path: pushAccess.at(uid),
      changes: [pushAccess.change("tokens", kind, [token])],
    });
  }
}

export const pushRegistration = (learner: Learner) => new PushRegistration(learner);
