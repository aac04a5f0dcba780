import { makeAutoObservable, runInAction } from "mobx";
import {
  AccountError,
  callAccount,
  providerSignInAddress,
  type Account,
  type AccountErrorCode,
  type Provider,
} from "../../../cloud/account.ts";
import { showConfirmDialog, type SaveProgress } from "../../../controls/index.ts";
import { journeys, type Journeys } from "../../../journeys/journeys.ts";
import { phoneIsOffline } from "../../../learner/cloud/phoneIsOffline.ts";
import type { Learner } from "../../../learner/learner.ts";
import { pause } from "../../../rules/time.ts";
import { authErrorMessage, mailErrorMessage, signUpErrorMessage } from "./authMessages.ts";
import { sayingWhy, WAITING_FOR_LINE } from "./sayingWhy.ts";

export type SignInMode = "signIn" | "signUp";

export const ACCOUNT_STAYS = "Welcome back! Your account stays: it will not be deleted.";

export interface AuthMessage {
  readonly text: string;
  readonly kind: "error" | "success" | "waiting";
  /** What became of "Forgot password". */
  readonly isOfReset?: boolean;
}

/** Where a form stands, and whether the person can leave it for another way on. Only an open one can be filled in. */
const STATES = {
  open: { progress: "waiting", canLeave: true },
  asking: { progress: "thinking", canLeave: false },
  /** Nobody has to wait for a dead line. */
  askingAgain: { progress: "thinking", canLeave: true },
  /** Somebody was let in: the screen moves on by itself. */
  done: { progress: "completed", canLeave: false },
} as const satisfies Record<string, { progress: SaveProgress; canLeave: boolean }>;

/** How long a success stays in view before the screen moves on. */
const SHOW_SUCCESS = 1000;
const TRY_AGAIN_AFTER = 2000;
const WAITING = { text: WAITING_FOR_LINE, kind: "waiting" } as const satisfies AuthMessage;
const hasCode = (error: unknown, code: AccountErrorCode) =>
  error instanceof AccountError && error.code === code;
const LOOKS_LIKE_EMAIL = /^.+@.+\..+/;
export const PROVIDER_NAMES: Readonly<Record<Provider, string>> = {
  google: "Google",
  microsoft: "Microsoft",
};

export interface SignInNeeds {
  callAccount: typeof callAccount;
  /** Leaves the app for a provider's page. */
  goTo(address: string): void;
  readonly pause: typeof pause;
  /** The phone knows that nothing can be sent. */
  isOffline(): boolean;
  logEvent: Journeys["logEvent"];
}

const browser: SignInNeeds = {
  callAccount,
  goTo: (address) => location.assign(address),
  pause,
  isOffline: phoneIsOffline,
  logEvent: (name, details) => journeys().logEvent(name, details),
};

export interface SignInSteps {
  /** The uid of the guest who signs up here and keeps everything. */
  readonly guest?: string;
  /** A name belongs to the answers. */
  readonly asksName?: boolean;
  /** Until the answer comes nobody knows whether the guest has an account already. */
  onAsking?(isAsking: boolean): void;
  /** Asks before anything happens that can't be undone. False: the person stays as they are. */
  mayGoOn?(): Promise<boolean>;
  /** Runs before the person leaves the app for Google or Microsoft: the page they come back to is a new one. */
  onLeaving?(): Promise<void>;
  /** Runs at once, while the success is in view. */
  onSignedIn?(account: Account): Promise<void> | void;
  /** The screen may move on. */
  onDone(account: Account): Promise<void> | void;
}

/** What was typed, and what became of it. */
export class SignInForm {
  name = "";
  email = "";
  password = "";
  readonly mode: SignInMode;
  message: AuthMessage | null = null;
  state: keyof typeof STATES = "open";
  /** Somebody has an account with this address: most likely the person who typed it. */
  isTaken = false;
  #isGivenUp = false;
  readonly #needs: SignInNeeds;
  readonly #steps: SignInSteps;

  constructor(mode: SignInMode, steps: SignInSteps, needs = browser) {
    this.mode = mode;
    this.#steps = steps;
    this.#needs = needs;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get busy() {
    return this.state !== "open";
  }

  get progress() {
    return STATES[this.state].progress;
  }

  get canLeave() {
    return STATES[this.state].canLeave;
  }

  changeName(text: string) {
    this.name = text;
  }

  changeEmail(text: string) {
    this.email = text;
  }

  changePassword(text: string) {
    this.password = text;
  }

  /** Goes on with what was typed in another form. */
  takeOver({ name, email, password }: SignInForm) {
    this.name = name;
    this.email = email;
    this.password = password;
    return this;
  }

  /** Asks no more for an account that nobody waits for. */
  giveUp() {
    this.#isGivenUp = true;
  }

  fail(text: string, more: Partial<AuthMessage> = {}) {
    this.message = { text, kind: "error", ...more };
    this.state = "open";
  }

  async submit() {
    if (this.busy) return;
    const fault = this.mode === "signIn" ? this.#signInFault() : this.#signUpFault();
    if (fault) return this.fail(fault);
    const { mode, password } = this;
    // A blank around an address is a slip of the keyboard; in a password it may be meant.
    const email = this.email.trim();
    if (!(await this.#mayGoOn())) return;
    this.#isGivenUp = false;
    try {
      const account = await (mode === "signIn"
        ? this.#call("signIn", { email, password })
        : this.#signUp({ email, password }));
      await this.#succeed(
        account,
        mode === "signIn" ? "User successfully signed in" : "Account successfully created",
      );
    } catch (error) {
      this.isTaken = hasCode(error, "email-already-in-use");
      this.fail(mode === "signIn" ? authErrorMessage(error) : signUpErrorMessage(error));
    }
  }

  /**
   * When the line dies the server may have made the account, and its answer is lost. So this asks until there is one;
   * an account that was made meanwhile opens with the same password.
   */
  async #signUp(typed: { readonly email: string; readonly password: string }): Promise<Account> {
    const { isOffline, pause: rest } = this.#needs;
    const { guest, onAsking } = this.#steps;
    let hasAsked = false;
    onAsking?.(true);
    try {
      do {
        try {
          return await this.#call("signUp", { ...typed, ...(guest && { guest }) });
        } catch (error) {
          // A guest's own account answers like the first time, so this one is somebody else's.
          if (hasAsked && !guest && hasCode(error, "email-already-in-use")) {
            return await this.#call("signIn", typed).catch(() => Promise.reject(error));
          }
          if (!hasCode(error, "network-request-failed") || (!hasAsked && isOffline())) throw error;
        }
        hasAsked = true;
        runInAction(() => {
          this.state = "askingAgain";
          this.message = WAITING;
        });
        await rest(TRY_AGAIN_AFTER);
      } while (!this.#isGivenUp);
      throw new AccountError("network-request-failed");
    } finally {
      onAsking?.(false);
    }
  }

  async continueWith(provider: Provider, returnTo: string) {
    if (this.busy || !(await this.#mayGoOn())) return;
    try {
      // Without a line the browser's own error page would take the place of the app.
      await this.#call("providers", null);
      await this.#steps.onLeaving?.();
      this.#needs.goTo(providerSignInAddress(provider, returnTo, this.#steps.guest));
      // Anyone who comes back with the browser's "back" finds a form that works.
      await this.#needs.pause(5 * SHOW_SUCCESS);
      runInAction(() => {
        this.state = "open";
        this.message = null;
      });
    } catch (error) {
      this.fail(authErrorMessage(error, PROVIDER_NAMES[provider]));
    }
  }

  readonly #call: typeof callAccount = (name, argument) => {
    const isOfReset = name === "sendPasswordReset";
    const say = () => runInAction(() => (this.message = { ...WAITING, isOfReset }));
    return sayingWhy(this.#needs.callAccount(name, argument), say);
  };

  /** From now on the form is busy, unless the person stays as they are. */
  async #mayGoOn(): Promise<boolean> {
    this.state = "asking";
    this.message = null;
    if ((await this.#steps.mayGoOn?.()) !== false) return true;
    runInAction(() => (this.state = "open"));
    return false;
  }

  /** The answer is the same for addresses that nobody uses. */
  async forgotPassword() {
    if (this.busy) return;
    const email = this.email.trim();
    if (email === "") return this.fail("Please enter email, to reset password", { isOfReset: true });
    this.state = "asking";
    try {
      await this.#call("sendPasswordReset", { email });
      runInAction(() => {
        const text = "Password reset email sent if user exists";
        this.message = { text, kind: "success", isOfReset: true };
        this.state = "open";
      });
    } catch (error) {
      this.fail(mailErrorMessage(error, authErrorMessage(error)), { isOfReset: true });
    }
  }

  async #succeed(account: Account, text: string) {
    runInAction(() => {
      this.message = { text, kind: "success" };
      this.state = "done";
    });
    this.#needs.logEvent(this.mode === "signIn" ? "login" : "sign_up", { method: "email" });
    await Promise.all([this.#steps.onSignedIn?.(account), this.#needs.pause(SHOW_SUCCESS)]);
    await this.#steps.onDone(account);
    // What is told before goes with the page.
    if (account.deletedAt) journeys().tell(ACCOUNT_STAYS);
  }

  #signInFault() {
    if (this.email === "") return "Please enter email address";
    if (!LOOKS_LIKE_EMAIL.test(this.email)) return "Please enter valid email address";
    return this.password === "" ? "Please enter password" : null;
  }

  #signUpFault() {
    if (this.#steps.asksName && this.name.trim() === "") return "Name needs to be set";
    if (this.email.trim() === "") return "Email needs to be set";
    if (!LOOKS_LIKE_EMAIL.test(this.email.trim())) return "Email format is incorrect";
    return this.password === "" ? "Password needs to be set" : null;
  }
}

/** Nobody can get back to a guest: what was learned goes, and it may be somebody else's. */
async function mayLeaveGuest({ wordProgress, textProgress }: Pick<Learner, "wordProgress" | "textProgress">) {
  if (wordProgress.all?.size === 0 && textProgress.all?.size === 0) return true;
  return showConfirmDialog({
    title: "Delete what was learned here?",
    message:
      "It was learned as a guest and belongs to no account yet. All of this data and progress will be lost if you sign in to another one. To keep it, create an account for it first.",
  });
}

/** For guests who find out that they have an account. It opens where they are; what the guest did is deleted. */
export const signInInstead = (learner: Learner, form: SignInForm, onDone = () => {}): SignInForm =>
  new SignInForm("signIn", {
    mayGoOn: () => mayLeaveGuest(learner),
    onDone() {
      onDone();
      return journeys().startSession();
    },
  }).takeOver(form);

/** Makes the guest's account one that lasts: all progress stays. */
export const guestSignUp = (learner: Learner, steps: Pick<SignInSteps, "onDone" | "onLeaving">) =>
  new SignInForm("signUp", {
    guest: learner.uid,
    onAsking: (isAsking) => (learner.isSigningUp = isAsking),
    onSignedIn(account) {
      learner.accountChanged(account);
      journeys().tell(`We have sent an email to ${account.email}. Follow its link to verify your address`);
    },
    ...steps,
  });
