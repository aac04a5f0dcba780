import { observable, runInAction } from "mobx";
import { isCloudError } from "../../cloud/errors.ts";
import { userProfile, type UserProfile } from "../../content/profiles.ts";
import type { Learner } from "../../data/learner.ts";
import type { LearnerStore } from "../../data/surroundings.ts";

/** "missing": deleted, or never there. "unreachable": nobody knows without a connection. */
export type KnownProfile = UserProfile | "missing" | "unreachable";

/** Lists are drawn again and again; so long a question that failed is not repeated. */
const ASK_AGAIN = 30_000;

/**
 * Other people's profiles: `learner.use(profiles).of(uid)`, undefined while it loads. Shows at once what the
 * phone remembers, and asks the server once in each run of the app.
 */
export class Profiles implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #known = observable.map<string, KnownProfile>([], { deep: false });
  readonly #loading = new Map<string, Promise<void>>();
  readonly #failedAt = new Map<string, number>();
  readonly #learner: Learner;

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  of(uid: string): KnownProfile | undefined {
    void this.load(uid);
    return this.#known.get(uid);
  }

  load(uid: string): Promise<void> {
    const failedAt = this.#failedAt.get(uid) ?? Infinity;
    if (this.#learner.surroundings.now() > failedAt + ASK_AGAIN) {
      this.#failedAt.delete(uid);
      this.#loading.delete(uid);
    }
    const loading = this.#loading.get(uid) ?? this.#load(uid);
    this.#loading.set(uid, loading);
    return loading;
  }

  close() {}

  async #load(uid: string) {
    const { surroundings, cloud } = this.#learner;
    const kept = surroundings.area("profiles");
    const report = (fault: string) => surroundings.reportError("read profile", new Error(fault));
    try {
      const remembered = await kept.get(uid);
      if (remembered) this.#show(uid, userProfile.fromPhone(remembered, report));
      const document = await cloud.read(`users/${uid}`);
      const profile = document && userProfile.fromCloud(document, report);
      this.#show(uid, profile ?? "missing");
      if (profile) await kept.put([[uid, userProfile.toPhone(profile)]]);
      else await kept.delete([uid]);
    } catch (error) {
      this.#failedAt.set(uid, surroundings.now());
      if (!this.#known.has(uid)) this.#show(uid, "unreachable");
      if (!isCloudError(error, "unavailable")) surroundings.reportError("load profile", error);
    }
  }

  #show(uid: string, profile: KnownProfile) {
    runInAction(() => this.#known.set(uid, profile));
  }
}

export const profiles = (learner: Learner) => new Profiles(learner);
