import { makeObservable, observable, runInAction } from "mobx";

/**
 * - "loading": wait a moment;
 * - "known": the phone or the server has said what there is, or that there is nothing yet;
 * - "unreachable": nobody knows; the defaults that show meanwhile are no answer. It turns to "known" by itself.
 */
export type Knowledge = "loading" | "known" | "unreachable";

/** How long a screen waits for a server that doesn't answer, before it offers a way on. */
const PATIENCE = 11_000;

/** What a store knows already, and the promise that screens wait for. */
export class KnowledgeOfStore {
  state: Knowledge = "loading";
  readonly ready: Promise<void>;
  #settle = () => {};
  readonly #patience: ReturnType<typeof setTimeout>;

  constructor() {
    makeObservable(this, { state: observable });
    this.ready = new Promise((resolve) => (this.#settle = resolve));
    this.#patience = setTimeout(() => this.#become("unreachable"), PATIENCE);
  }

  known() {
    this.#become("known");
  }

  end() {
    clearTimeout(this.#patience);
    this.#settle();
  }

  #become(state: Knowledge) {
    runInAction(() => (this.state = state));
    this.end();
  }
}
