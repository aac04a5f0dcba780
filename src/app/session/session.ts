import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { AccountError, type Account, type SessionEnd } from "../../cloud/account.ts";
import type { Learner } from "../../learner/learner.ts";

export type SessionState =
  | { readonly step: "starting" }
  | {
      readonly step: "signed-out";
      /** The server no longer takes the sign-in of this person, which the phone remembered. */
      readonly dismissed?: string;
      /** Null when its time was over, or nobody knows. A guest can't sign in again, whatever the reason. */
      readonly why?: SessionEnd | "guest" | null;
      /** So many actions wait on this phone, sealed, until the same person signs in again. */
      readonly unsent?: number;
      /** The new address of the account: it counts when the link of the mail was followed. */
      readonly mailedTo?: string | undefined;
    }
  | { readonly step: "no-connection" }
  /** A store or a file that is needed could not be opened. */
  | { readonly step: "failed" }
  | { readonly step: "open"; readonly learner: Learner };

export interface SessionNeeds {
  /** Who is signed in? Asks the account service. */
  currentAccount(): Promise<Account | null>;
  /** Why does the sign-in of this phone count no longer? */
  whyEnded(): Promise<SessionEnd | null>;
  /** Who used this phone last, if their things can be opened without the server. */
  rememberedAccount(): Promise<Account | null>;
  /** Makes a new guest unless somebody is signed in. */
  startGuest(): Promise<void>;
  openLearner(account: Account): Promise<Learner>;
  /** Takes what the person leaves on this phone, but never what is still unsent: resolves to how much that is. */
  forgetLearner(learner: Learner): Promise<number>;
}

/** From the start of the app to a learner whose stores can be shown, and back out. */
export class Session {
  state: SessionState = { step: "starting" };
  readonly #needs: SessionNeeds;
  readonly #reportError: (tag: string, error: unknown) => void;
  /** Each start and end counts up; answers to an earlier one are too late. */
  #turn = 0;

  constructor(needs: SessionNeeds, reportError: (tag: string, error: unknown) => void) {
    this.#needs = needs;
    this.#reportError = reportError;
    makeAutoObservable(this, { state: observableRef }, { autoBind: true });
  }

  /** Who is here now. */
  get learner(): Learner | undefined {
    return this.state.step === "open" ? this.state.learner : undefined;
  }

  /**
   * Opens at once with what the phone knows, and asks the server meanwhile: a start in a tunnel looks like
   * any other.
   */
  start() {
    return this.#start(this.#needs.rememberedAccount);
  }

  /** After signing in or up: for the person whom the server knows now. */
  async startAgain() {
    await this.#start(async () => null, this.learner);
  }

  async startAsGuest() {
    await this.#needs.startGuest();
    await this.startAgain();
  }

  async #start(whoUsedThisPhone: SessionNeeds["rememberedAccount"], before?: Learner) {
    const turn = this.#begin();
    try {
      const remembered = await whoUsedThisPhone();
      const account = remembered ?? (await this.#needs.currentAccount());
      // A guest who signed up stays the same learner; anybody else must find nothing of the one before.
      if (before?.uid === account?.uid) await before?.close();
      else if (before) await this.#needs.forgetLearner(before);
      if (!account) return this.#show(turn, { step: "signed-out" });
      const learner = await this.#needs.openLearner(account);
      await learner.ready;
      if (turn !== this.#turn) return await learner.close();
      this.#show(turn, { step: "open", learner });
      if (remembered) await this.#confirm(turn, learner);
    } catch (error) {
      const offline = error instanceof AccountError && error.code === "network-request-failed";
      if (!offline) this.#reportError("start", error);
      this.#show(turn, { step: offline ? "no-connection" : "failed" });
    }
  }

  /** The server refused the open app: is the person still signed in? */
  async confirm() {
    if (this.state.step === "open") await this.#confirm(this.#turn, this.state.learner);
  }

  /** Signs out. Resolves when the next person can sign in. */
  end(mailedTo?: string) {
    // A guest is gone with all they did: there is nobody who could come back for it.
    return this.#leave(({ account }, unsent) => ({
      step: "signed-out",
      unsent: account.isGuest ? 0 : unsent,
      mailedTo,
    }));
  }

  async #leave(whatFollows: (learner: Learner, unsent: number) => SessionState) {
    if (this.state.step !== "open") return;
    const { learner } = this.state;
    const turn = this.#begin();
    let unsent = 0;
    try {
      unsent = await this.#needs.forgetLearner(learner);
    } catch (error) {
      this.#reportError("sign out", error);
    }
    this.#show(turn, whatFollows(learner, unsent));
  }

  /** The phone let the person in; now the server says whether the sign-in still holds. */
  async #confirm(turn: number, learner: Learner) {
    let account: Account | null;
    try {
      account = await this.#needs.currentAccount();
    } catch {
      return; // No connection: the phone's word holds until there is one.
    }
    if (turn !== this.#turn) return;
    if (account?.uid === learner.uid) return learner.accountChanged(account);
    if (!account && learner.isSigningUp) return;
    const { uid } = learner;
    const { isGuest } = learner.account;
    const end = account ? null : await this.#needs.whyEnded().catch(() => null);
    const why = end ?? (isGuest ? "guest" : null);
    await this.#leave((_, unsent) =>
      account
        ? { step: "starting" }
        : { step: "signed-out", dismissed: uid, why, unsent: isGuest || end === "deleted" ? 0 : unsent },
    );
    if (account) await this.startAgain();
  }

  #begin() {
    runInAction(() => (this.state = { step: "starting" }));
    return ++this.#turn;
  }

  #show(turn: number, state: SessionState) {
    if (turn === this.#turn) runInAction(() => (this.state = state));
  }
}
