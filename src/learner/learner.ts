import { makeObservable, observableRef, runInAction } from "mobx";
import { createContext, useContext } from "react";
import type { Account } from "../cloud/account.ts";
import { ask } from "./asking.ts";
import { Clock } from "./clock.ts";
import type { Cloud } from "./cloud/cloud.ts";
import { DailyProgressState } from "./progress/dailyProgressState.ts";
import { TextProgressStore } from "./progress/textProgressStore.ts";
import { WordProgressStore } from "./progress/wordProgressStore.ts";
import { rememberAccount } from "./rememberedAccount.ts";
import { PreferencesStore } from "./settings/preferencesStore.ts";
import { SettingsStore } from "./settings/settingsStore.ts";
import type { LearnerStore, Surroundings } from "./surroundings.ts";
import { TextLists } from "./texts/textLists.ts";

/** Makes a store that only one subject owns: `const line = (learner: Learner) => new Line(learner)`. */
type StoreFactory<Store extends LearnerStore> = (learner: Learner) => Store;

/**
 * The signed-in learner: all stores of one person hang on this object. Signing out closes it, and the next
 * person gets a new one, so nothing of one person can reach another.
 */
export class Learner {
  readonly uid: string;
  /** Who this is to the account service. A guest who signs up stays the same learner. */
  account: Account;
  /** The server may know this guest by a new sign-in already, whose answer is still on its way. */
  isSigningUp = false;
  /** Actions that waited here, sealed, since this person signed out without a connection. They go out now. */
  readonly leftBehind: number;
  readonly cloud: Cloud;
  /** For stores that are made with `use`. */
  readonly surroundings: Surroundings;
  /** The app can open. All other stores tell on their own when they can be shown. */
  readonly ready: Promise<void>;

  readonly clock: Clock;
  readonly settings: SettingsStore;
  readonly preferences: PreferencesStore;
  readonly wordProgress: WordProgressStore;
  readonly textProgress: TextProgressStore;
  readonly days: DailyProgressState;
  readonly textLists: TextLists;

  readonly #signOut = new AbortController();
  readonly #own: LearnerStore[];
  readonly #used = new Map<StoreFactory<LearnerStore>, LearnerStore>();
  #closing: Promise<void> | undefined;

  constructor(services: Omit<Surroundings, "ask">, account: Account, leftBehind = 0) {
    const surroundings: Surroundings = { ...services, ask: this.#ask };
    this.uid = surroundings.uid;
    this.account = account;
    this.leftBehind = leftBehind;
    this.cloud = surroundings.cloud;
    this.surroundings = surroundings;
    makeObservable(this, { account: observableRef });
    this.clock = new Clock(surroundings.now);
    this.settings = new SettingsStore(surroundings);
    this.preferences = new PreferencesStore(surroundings, this.clock);
    this.wordProgress = new WordProgressStore(surroundings, this.clock);
    this.textProgress = new TextProgressStore(surroundings);
    this.days = new DailyProgressState(surroundings, this.clock, this.settings);
    this.textLists = new TextLists(
      surroundings,
      this.settings,
      this.preferences,
      this.textProgress,
      this.clock,
    );
    this.#own = [
      this.clock,
      this.settings,
      this.preferences,
      this.wordProgress,
      this.textProgress,
      this.days,
      this.textLists,
    ];
    this.ready = Promise.all([this.settings.ready, this.preferences.ready]).then(() => {});
  }

  accountChanged(account: Account) {
    if (account.uid !== this.uid) throw new Error("That is another person");
    runInAction(() => (this.account = account));
    rememberAccount(this.surroundings, account);
  }

  /** The subject's own store: made at the first call, the same one later, closed with the learner. */
  use<Store extends LearnerStore>(factory: StoreFactory<Store>): Store {
    const made = this.#used.get(factory);
    if (made) return made as Store;
    if (this.#closing) throw new Error("This learner has left");
    const store = factory(this);
    this.#used.set(factory, store);
    return store;
  }

  /** Saves what stores still hold back: the phone may put the app to sleep for good. */
  async flush(): Promise<void> {
    await this.#each("flush", (store) => store.flush?.());
    await this.cloud.flush();
  }

  /** The person signs out on purpose. */
  leave(): Promise<void> {
    return this.#each("leave", (store) => store.leave?.());
  }

  /** Saves everything, then ends the stores and the connection. */
  close(): Promise<void> {
    return (this.#closing ??= this.#end());
  }

  #ask: typeof ask = (question, { until, unreachable } = {}) => {
    const { signal } = this.#signOut;
    return ask(question, {
      until: until ? AbortSignal.any([until, signal]) : signal,
      unreachable: (error) => {
        this.surroundings.reportError("ask", error);
        unreachable?.(error);
      },
    });
  };

  async #end() {
    this.#signOut.abort();
    await this.#each("flush", (store) => store.flush?.());
    await this.#each("close", async (store) => store.close());
    await this.cloud.close();
  }

  /** One store's failure never keeps the others from their work. */
  async #each(step: string, work: (store: LearnerStore) => Promise<void> | undefined) {
    const stores = [...this.#used.values(), ...this.#own];
    const done = await Promise.allSettled(stores.map(async (store) => work(store)));
    for (const result of done) {
      if (result.status === "rejected") this.surroundings.reportError(`learner ${step}`, result.reason);
    }
  }
}

export const LearnerContext = createContext<Learner | null>(null);

/** The signed-in learner, on every page behind the sign-in. */
export function useLearner(): Learner {
  const learner = useContext(LearnerContext);
  if (!learner) throw new Error("Nobody is signed in here");
  return learner;
}
