import { makeObservable, observable, runInAction } from "mobx";

/**
 * What a store has heard, or undefined while nobody has told it. Whatever is worked out from it passes that on: no
 * screen can take "not known" for 0 or for an empty list, and nothing is written from it. The controls that show
 * figures take it as it is; in place of a list stands `Waiting`.
 */
export type Known<T> = T | undefined;

/**
 * - "loading": wait a moment;
 * - "known": the phone or the server has said what there is, or that there is nothing yet;
 * - "unreachable": nobody knows. It turns to "known" by itself.
 */
export type Knowledge = "loading" | "known" | "unreachable";

/** How long a screen waits for a server that doesn't answer, before it offers a way on. */
const UNREACHABLE_AFTER = 11_000;

/** What a store knows already, and the promise that screens wait for. */
export class KnowledgeOfStore {
  state: Knowledge = "loading";
  readonly ready: Promise<void>;
  #settle = () => {};
  #patience: ReturnType<typeof setTimeout>;

  constructor() {
    makeObservable(this, { state: observable });
    this.ready = new Promise((resolve) => (this.#settle = resolve));
    this.#patience = this.#wait();
  }

  /** A part of a long list is here: the line works, and the rest is on its way. */
  partCame() {
    if (this.state === "known") return;
    clearTimeout(this.#patience);
    this.#patience = this.#wait();
    runInAction(() => (this.state = "loading"));
  }

  known() {
    this.#become("known");
  }

  end() {
    clearTimeout(this.#patience);
    this.#settle();
  }

  #wait() {
    return setTimeout(() => this.#become("unreachable"), UNREACHABLE_AFTER);
  }

  #become(state: Knowledge) {
    runInAction(() => (this.state = state));
    this.end();
  }
}
