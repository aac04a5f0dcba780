import { makeAutoObservable } from "mobx";
import type { Learner } from "../../../learner/learner.ts";

const MESSAGE =
  "An account needed to start training sessions, create your own words list, private articles, account support and much more";

/** Asks guests to sign up before they go on: `await question.ask(learner)`. */
export class AccountQuestion {
  /** Null: nothing is being asked. */
  message: string | null = null;
  /** The guest has an account already. */
  knowsAccount = false;
  #answer: ((mayGoOn: boolean) => void) | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** True at once for people with an account, otherwise when they have one. */
  ask({ account }: Learner, message = MESSAGE): Promise<boolean> {
    if (!account.isGuest) return Promise.resolve(true);
    this.#answer?.(false);
    this.message = message;
    this.knowsAccount = false;
    return new Promise((resolve) => (this.#answer = resolve));
  }

  /** From signing up to signing in, or back. */
  turn() {
    this.knowsAccount = !this.knowsAccount;
  }

  answer(mayGoOn: boolean) {
    this.message = null;
    this.#answer?.(mayGoOn);
    this.#answer = undefined;
  }
}
