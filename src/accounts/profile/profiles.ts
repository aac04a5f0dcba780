import { observable, runInAction } from "mobx";
import { userProfile, type UserProfile } from "../../content/profiles.ts";
import type { Learner } from "../../data/learner.ts";
import type { LearnerStore } from "../../data/surroundings.ts";

/** "missing": deleted, or never there. */
export type KnownProfile = UserProfile | "missing";

/**
 * Other people's profiles: `learner.use(profiles).of(uid)`, undefined while it loads. Shows at once what the
 * phone remembers, and asks the server once in each run of the app.
 */
export class Profiles implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #known = observable.map<string, KnownProfile>([], { deep: false });
  readonly #loading = new Map<string, Promise<void>>();
  readonly #learner: Learner;

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  of(uid: string): KnownProfile | undefined {
    void this.load(uid);
    return this.#known.get(uid);
  }

  load(uid: string): Promise<void> {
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
      // Asked again the next time somebody looks.
      this.#loading.delete(uid);
      surroundings.reportError("load profile", error);
    }
  }

  #show(uid: string, profile: KnownProfile) {
    runInAction(() => this.#known.set(uid, profile));
  }
}

export const profiles = (learner: Learner) => new Profiles(learner);
