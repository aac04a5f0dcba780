import { makeAutoObservable, runInAction } from "mobx";
import { AccountError, callAccount, type AccountErrorCode } from "../../../cloud/account.ts";
import { messageOf } from "../signIn/authMessages.ts";

/** Stricter than at sign-in: a mistyped new address would lock the person out. */
const STRICT_EMAIL = /^(?!\.)(?!.*\.\.)[a-zA-Z0-9!#$%&'*+/=?^_`{|}~.-]+(?<!\.)@[a-zA-Z0-9.-]+\.[a-zA-Z]{2,}$/;

const PASSWORD_FAULTS: Partial<Record<AccountErrorCode, string>> = {
  "user-mismatch": "User mismatch",
  "user-not-found": "User not found",
  "invalid-credential": "Invalid credential / wrong password",
  "wrong-password": "Wrong password",
  "too-many-requests": "Too many attempts made. Please try again later",
  "network-request-failed": "Network error",
};
const EMAIL_FAULTS: Partial<Record<AccountErrorCode, string>> = {
  "invalid-email": "Invalid email address",
  "email-already-in-use": "Email is already in use",
  "requires-recent-login":
    "This operation is sensitive and requires recent authentication. Please restart this process",
  "too-many-requests": "Too many attempts made. Please try again later",
  "network-request-failed": "Network error",
};

/** Moves the account to another address: password, new address, then the mail that confirms it. */
export class EmailChange {
  step: "password" | "address" | "send" = "password";
  password = "";
  email = "";
  passwordFault = "";
  emailFault = "";
  busy = false;
  readonly #call: typeof callAccount;
  /** Takes the address to which the mail has gone. */
  readonly #signOut: (email: string) => void;

  constructor(signOut: (email: string) => void, call = callAccount) {
    this.#signOut = signOut;
    this.#call = call;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  typePassword(text: string) {
    this.password = text;
  }

  typeEmail(text: string) {
    this.email = text;
  }

  /** Never signs out: whoever presses "Enter" twice hasn't read yet what comes next. */
  proceed() {
    return this.#once(() => (this.step === "password" ? this.#provePassword() : this.#takeAddress(false)));
  }

  sendAndSignOut() {
    return this.#once(() => this.#takeAddress(true));
  }

  async #once(act: () => Promise<void>) {
    if (this.busy) return;
    runInAction(() => (this.busy = true));
    await act();
    runInAction(() => (this.busy = false));
  }

  async #provePassword() {
    if (this.password.trim() === "") return this.#refuse("passwordFault", "Password cannot be empty");
    try {
      await this.#call("reauthenticate", { password: this.password });
      runInAction(() => {
        this.passwordFault = "";
        this.step = "address";
      });
    } catch (error) {
      this.#refuse("passwordFault", messageOf(error, PASSWORD_FAULTS, "Failed to authenticate user"));
    }
  }

  /** The address may have been edited since it was checked, so it is checked each time. */
  async #takeAddress(sends: boolean) {
    const email = this.email.trim();
    if (!STRICT_EMAIL.test(email)) return this.#refuse("emailFault", "Invalid email address");
    try {
      await this.#call(sends ? "changeEmail" : "checkNewEmail", { email });
      runInAction(() => {
        this.emailFault = "";
        this.step = "send";
      });
      if (sends) this.#signOut(email);
    } catch (error) {
      const otherwise = sends ? "Failed to send verification email" : "An unexpected error occurred";
      this.#refuse("emailFault", messageOf(error, EMAIL_FAULTS, otherwise));
      // Only a fresh proof helps, so the sheet asks for it again.
      if (error instanceof AccountError && error.code === "requires-recent-login") this.#startAgain();
    }
  }

  #startAgain() {
    runInAction(() => {
      this.step = "password";
      this.passwordFault = this.emailFault;
      this.emailFault = "";
      this.password = "";
    });
  }

  #refuse(field: "passwordFault" | "emailFault", fault: string) {
    runInAction(() => (this[field] = fault));
  }
}
