import { observable, runInAction } from "mobx";
import { useEffect } from "react";
import { sameValue } from "../../../cloud/apply.ts";
import { lastSegment, type Data } from "../../../cloud/documents.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import { askAgain } from "../../../learner/asking.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { hasHan } from "../../../rules/chinese/chineseText.ts";
import { soughtName, userProfile, type UserProfile } from "../../../rules/people/profiles.ts";
import { MINUTE } from "../../../rules/time.ts";
import { ownProfile } from "./ownProfile.ts";

/** "missing": deleted, or never there. "unreachable": nobody knows without a connection. */
export type KnownProfile = UserProfile | "missing" | "unreachable";

/** Whatever looks like this is searched as an e-mail address, anything else as the beginning of a name. */
const MAIL_ADDRESS = /^[a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9-.]+$/;
/** Somebody may have changed name or picture since. */
const FRESH = MINUTE;

/**
 * A cache of everybody's profiles, by uid: `learner.use(profiles).of(uid)`, undefined while it loads. Shows at once
 * what the phone remembers, and asks the server; the person in view is followed.
 */
class Profiles implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #profiles = observable.map<string, KnownProfile>([], { deep: false });
  readonly #loads = new Map<
    string,
    { readonly at: number; readonly online: boolean; readonly done: Promise<void> }
  >();
  /** The documents behind `#profiles`. */
  readonly #documents = new Map<string, Data | null>();
  readonly #learner: Learner;

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  of(uid: string): KnownProfile | undefined {
    if (uid === this.#learner.uid) {
      const { knowledge, value } = this.#learner.use(ownProfile);
      return knowledge === "known" ? value : knowledge === "loading" ? undefined : "unreachable";
    }
    void this.load(uid);
    return this.#profiles.get(uid);
  }

  /** Asks again when a list of people is opened later, and for whom only the phone had an answer. */
  load(uid: string): Promise<void> {
    const { online } = this.#learner.cloud;
    const now = performance.now();
    const lastLoad = this.#loads.get(uid);
    const isAnswered = lastLoad && (lastLoad.online || !online) && now - lastLoad.at < FRESH;
    const done = isAnswered ? lastLoad.done : this.#load(uid);
    if (!isAnswered) this.#loads.set(uid, { at: now, online, done });
    return done;
  }

  /** For a person who doesn't want to wait until it is asked again by itself. */
  retry(uid: string) {
    runInAction(() => this.#profiles.delete(uid));
    this.#learner.cloud.hurry();
    askAgain();
  }

  /** Shows every change as long as somebody looks, such as a follow on another phone. Returns how to stop. */
  watch(uid: string): () => void {
    return this.#learner.cloud.follow(userProfile.at(uid), {
      changed: ({ data }) => this.#take(uid, data),
      failed: this.#report("follow profile"),
    });
  }

  /** Other people by the beginning of their name, or by their whole e-mail address. Rejects when nobody can tell. */
  async search(typed: string): Promise<readonly string[]> {
    const wanted = typed.trim();
    const inOneScript = () => this.#learner.use(wordRepository).inSimplified(wanted);
    const name = soughtName(hasHan(wanted) ? await inOneScript() : wanted);
    if (!name) return [];
    const question = MAIL_ADDRESS.test(wanted)
      ? QUERIES.peopleByAddress(wanted.toLowerCase())
      : QUERIES.peopleBySoughtName(name);
    const people = await this.#learner.cloud.find(question);
    for (const { path, data } of people) this.#take(lastSegment(path), data);
    return people.map(({ path }) => lastSegment(path)).filter((uid) => uid !== this.#learner.uid);
  }

  close() {}

  async #load(uid: string) {
    const { surroundings, cloud } = this.#learner;
    const showUnlessKnown = (profile: KnownProfile) => {
      if (!this.#profiles.has(uid)) this.#show(uid, profile);
    };
    try {
      const remembered = await surroundings.area("profiles").get(uid);
      if (remembered) showUnlessKnown(userProfile.fromPhone(remembered, this.#report("read profile")));
      const unreachable = () => showUnlessKnown("unreachable");
      this.#take(uid, await surroundings.ask(() => cloud.read(userProfile.at(uid)), { unreachable }));
    } catch (error) {
      showUnlessKnown("unreachable");
      surroundings.reportError("load profile", error);
    }
  }

  /** The server has told, or the phone's copy of what it told. */
  #take(uid: string, document: Data | null) {
    const before = this.#documents.get(uid);
    if (before !== undefined && sameValue(before, document)) return;
    this.#documents.set(uid, document);
    this.#loads.set(uid, {
      at: performance.now(),
      online: this.#learner.cloud.online,
      done: Promise.resolve(),
    });
    const storedProfiles = this.#learner.surroundings.area("profiles");
    const profile = document && userProfile.fromCloud(document, this.#report("read profile"));
    this.#show(uid, profile ?? "missing");
    const keeping = profile
      ? storedProfiles.put([[uid, userProfile.toPhone(profile)]])
      : storedProfiles.delete([uid]);
    keeping.catch(this.#report("keep profile"));
  }

  #report = (tag: string) => (fault: unknown) => this.#learner.surroundings.reportError(tag, fault);

  #show(uid: string, profile: KnownProfile) {
    runInAction(() => this.#profiles.set(uid, profile));
  }
}

export const profiles = (learner: Learner) => new Profiles(learner);

/** The profile of the person in view, with all that changes meanwhile. */
export function useProfile(uid: string): KnownProfile | undefined {
  const store = useLearner().use(profiles);
  useEffect(() => store.watch(uid), [store, uid]);
  return store.of(uid);
}
