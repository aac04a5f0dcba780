import { domainToASCII } from "node:url";
import {
  AccountError,
  DELETION_GRACE,
  LONGEST_PASSWORD,
  type Account,
  type SessionEnd,
} from "../../cloud/account.ts";
import { LONGEST_NAME } from "../../rules/people/profiles.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { DAY, MINUTE, pause, SECOND } from "../../rules/time.ts";
import type { Database } from "../documents/index.ts";
import { Attempts, type Ledger, type Payer, payerOf, takingPauses, type Try } from "../limits/index.ts";
import type { Caller, Person } from "../person.ts";
import {
  AccountTable,
  accountOf,
  type AccountChanges,
  type AccountRow,
  type Identity,
} from "./accountTable.ts";
import { MailLinks, type MailLinksNeeds } from "./mailLinks.ts";
import { checkStrength, Passwords, type PasswordWork } from "./passwords.ts";

/** The app that asked for something hears the answer before its connection ends. */
const ANSWER_FIRST = 3 * SECOND;
const AFTER_OTHER_TABS = MINUTE;
/** What needs a fresh proof of the password allows this much time after it. */
const PROOF_LASTS = 10 * MINUTE;
/** After somebody was removed others have the server for so many times as long as that took. */
const REST = 3;
const EMAIL = /^[^\s@,;:<>()[\]\\"]+@[^\s@,;:<>()[\]\\"]+\.[^\s@,;:<>()[\]\\".]{2,}$/;

export interface AccountsNeeds extends MailLinksNeeds {
  readonly database: Database;
  readonly ledger: Pick<Ledger, "pay">;
  /** For what is deleted after a time: it can't jump. */
  readonly sureNow: () => number;
  /** Tests take less. */
  readonly passwordWork?: PasswordWork;
}

/** What others hear of accounts. */
export interface AccountListener {
  /** Something of the account is another now, whatever it is. */
  renewed?(uid: string): void;
  /** Address, role or passwords of this person changed: what is open for them has to ask again who they are. */
  changed?(uid: string): void;
  /** All sign-ins of this person have ended: their phones hear nothing more before the next one. */
  signedOut?(uid: string): void;
  /** A new account came with a photo. */
  photoCame?(uid: string, address: string): void;
  /**
   * An account goes: all that the server keeps of this person goes too, which may take until the promise resolves. If it
   * throws at once, the account stays for now.
   */
  leaves?(uid: string): void | Promise<void>;
}

/** A fresh login; its tokens go into the cookies. */
export interface NewLogin {
  readonly account: Account;
  readonly token: string;
  readonly device: string | null;
  readonly isNew: boolean;
}

function normalEmail(text: string): string {
  const email = text.trim().toLowerCase();
  if (email.length > 254 || !EMAIL.test(email)) throw new AccountError("invalid-email");
  return email;
}

/**
 * Most providers bring mails for an.na+chinese@… to anna@…, and a domain can be spelled in many ways, with signs that
 * nobody sees: strangers could write to her without end.
 */
function mailboxOf(email: string) {
  const [name = "", domain = ""] = email.split("@");
  return `${name.replace(/\+.*/, "").replaceAll(".", "")}@${domainToASCII(domain)}`;
}

export class Accounts {
  readonly #needs: AccountsNeeds;
  readonly #table: AccountTable;
  readonly #attempts: Attempts;
  readonly #passwords: Passwords;
  readonly #listeners: AccountListener[] = [];
  #isClosed = false;
  /** What the links in mails do. */
  readonly links: MailLinks;

  constructor(needs: AccountsNeeds) {
    this.#needs = needs;
    this.#table = new AccountTable(needs.database, needs.now, needs.sureNow);
    this.#attempts = new Attempts(needs.now);
    this.#passwords = new Passwords(needs.passwordWork);
    this.links = new MailLinks(
      {
        ...needs,
        signedOut: (uid) => this.#tell((one) => one.signedOut?.(uid)),
        payerOf: (uid, network) => this.payerOf(uid, network),
      },
      this.#table,
      this.#passwords,
      this.#change,
      this.#attempts,
    );
  }

  /** Those who listen first hear first. */
  listen(listener: AccountListener) {
    this.#listeners.push(listener);
  }

  /** The account behind a cookie; null without a valid one. */
  current(token: string | null): Account | null {
    const row = token === null ? undefined : this.#rowOf(token);
    return row ? this.#account(row) : null;
  }

  /** Who is signed in with a cookie, for all that isn't about the account itself. */
  person(token: string | null): Person | null {
    const row = token === null ? undefined : this.#rowOf(token);
    return row ? this.#person(row) : null;
  }

  /** Who pays for what this person causes. */
  payerOf(uid: string, network: string): Payer {
    const row = this.#table.get(uid);
    return payerOf(row ? this.#person(row) : null, network);
  }

  get(uid: string): Account | null {
    const row = this.#table.get(uid);
    return row ? this.#account(row) : null;
  }

  isGone = (uid: string): boolean => this.#table.isGone(uid);

  /**
   * Whether others can have to do with this person: nobody follows or adds somebody who has asked for the deletion of the
   * account.
   */
  isHere = (uid: string): boolean => this.#table.get(uid)?.deleted_at === null;

  /** When the account was made; undefined as long as nobody has confirmed its address. */
  confirmedSince = (uid: string): number | undefined => {
    const row = this.#table.get(uid);
    return row?.email_verified ? row.created : undefined;
  };

  /** Those who have asked for the deletion, and can still come back. */
  leaving = () => this.#table.leaving();

  whyEnded = (token: string | null): SessionEnd | null =>
    token === null ? null : this.#table.whyEnded(token);

  /** Starts the cookie's time again; true if the browser should keep it longer. */
  renew(token: string): boolean {
    return this.#table.renewLogin(token) > 0;
  }

  /** Until a network may have one more account. */
  waitForRoom = ({ network }: Caller) => this.#attempts.wait(["newAccount", network]);

  startGuest(caller: Caller): NewLogin {
    // The disk is waited for once: a whole school may begin at the same time.
    return this.#table.inOneGo(() => this.#signedIn(caller, this.#table.add(), true));
  }

  async signUp(
    caller: Caller,
    form: { email: string; password: string; guest: string | null },
  ): Promise<NewLogin> {
    const email = normalEmail(form.email);
    checkStrength(form.password, email);
    // The answer to the first try was lost on the way.
    if (form.guest !== null && this.#table.withEmail(email)?.uid === form.guest)
      return this.signIn(caller, form);
    await this.waitForRoom(caller);
    const password_hash = await this.#passwords.hash(form.password, caller);
    if (this.#table.withEmail(email)) throw new AccountError("email-already-in-use");
    const guest = this.#guestOf(caller, form.guest);
    const { row, signedIn } = this.#table.inOneGo(() => {
      // Only anyone who has the new key comes in from now on.
      if (guest) this.#table.removeLogins(guest.uid, "signUp");
      const row = this.#change((guest ?? this.#table.add()).uid, { email, password_hash });
      return { row, signedIn: this.#signedIn(caller, row, true) };
    });
    // The account exists now, whatever becomes of the mail: it can be sent again.
    if (this.#mayMail(caller, email, row)) {
      await this.links
        .askToConfirm(row.uid, email)
        .catch((error: unknown) => this.#needs.reportError("verification-mail", error));
    }
    return signedIn;
  }

  async signIn(caller: Caller, form: { email: string; password: string }): Promise<NewLogin> {
    const email = normalEmail(form.email);
    const row = await this.#provePassword(caller, email, form.password);
    if (row.disabled) throw new AccountError("user-disabled");
    return this.#table.inOneGo(() => {
      this.#endGuest(caller);
      return this.#signedIn(caller, row, false);
    });
  }

  /** A guest is linked and keeps the uid. */
  signInWithIdentity(caller: Caller, identity: Identity, guestUid: string | null): NewLogin {
    const guest = this.#guestOf(caller, guestUid);
    const signedIn = this.#table.inOneGo(() => {
      const entered = this.#enter(caller, identity, guest);
      if (!guest) this.#endGuest(caller);
      return entered;
    });
    const { isNew, account } = signedIn;
    if (isNew && identity.photo !== null) {
      const { photo } = identity;
      this.#tell((one) => one.photoCame?.(account.uid, photo));
    }
    return signedIn;
  }

  #enter(caller: Caller, identity: Identity, guest: AccountRow | undefined): NewLogin {
    const owner = this.#table.withIdentity(identity.provider, identity.subject);
    // Slipping into the other account would cost the guest all they did.
    if (owner && guest) throw new AccountError("credential-already-in-use");
    if (owner?.disabled) throw new AccountError("user-disabled");
    if (owner) {
      const vouches = identity.emailVerified && identity.email?.trim().toLowerCase() === owner.email;
      if (vouches) this.#table.addIdentity(identity, owner.uid);
      return this.#signedIn(caller, this.#perhapsAdmin(owner, identity), false);
    }

    const email = identity.email === null ? null : normalEmail(identity.email);
    if (email !== null && this.#table.withEmail(email)) {
      throw new AccountError("account-exists-with-different-credential");
    }
    const row = guest ?? this.#table.add();
    if (guest) this.#table.removeLogins(guest.uid, "signUp");
    this.#table.addIdentity(identity, row.uid);
    const linked = this.#change(row.uid, {
      email,
      email_verified: identity.emailVerified ? 1 : 0,
      display_name: row.display_name ?? identity.name?.slice(0, LONGEST_NAME) ?? null,
    });
    return this.#signedIn(caller, this.#perhapsAdmin(linked, identity), true);
  }

  /** Nobody can get back to a guest who has left, so nobody finds them any more either. */
  signOut(caller: Caller) {
    const row = caller.token === null ? undefined : this.#rowOf(caller.token);
    if (!row) return;
    this.#table.removeLogin(caller.token!);
    if (!this.#account(row).isGuest || this.#table.hasLogin(row.uid)) return;
    // Other tabs find out by themselves first who is here.
    this.#later(AFTER_OTHER_TABS, () => void this.#tryToRemove(row.uid));
  }

  /** Who goes on with an account leaves the guest of this browser behind. */
  #endGuest(caller: Caller) {
    const row = caller.token === null ? undefined : this.#rowOf(caller.token);
    if (row && this.#account(row).isGuest) this.signOut(caller);
  }

  async reauthenticate(caller: Caller, password: string) {
    const { email } = this.#signedInRow(caller);
    if (email === null) throw new AccountError("user-mismatch");
    await this.#provePassword(caller, email, password);
    this.#table.proveLogin(caller.token!);
  }

  /** Refuses an address that `changeEmail` would refuse. */
  checkNewEmail(caller: Caller, newEmail: string): string {
    const row = this.#signedInRow(caller);
    // Guests have none to change, and a thousand of them could ask for everybody's.
    if (row.email === null) throw new AccountError("user-mismatch");
    this.#attempts.count(["signIn", `new-email ${row.uid}`]);
    const email = normalEmail(newEmail);
    if (this.#table.withEmail(email)) throw new AccountError("email-already-in-use");
    return email;
  }

  async changeEmail(caller: Caller, newEmail: string) {
    const row = this.#signedInRow(caller);
    const proven = this.#table.login(caller.token!)!.proven;
    if (proven + PROOF_LASTS < this.#needs.now()) throw new AccountError("requires-recent-login");
    const email = this.checkNewEmail(caller, newEmail);
    this.#countMail(caller, email, row);
    await this.links.send("change", row.uid, email);
  }

  async sendVerification(caller: Caller) {
    const row = this.#signedInRow(caller);
    if (row.email === null) throw new AccountError("invalid-email");
    if (row.email_verified) return;
    this.#countMail(caller, row.email, row);
    await this.links.askToConfirm(row.uid, row.email);
  }

  sendPasswordReset(caller: Caller, address: string) {
    const email = normalEmail(address);
    const row = this.#table.withEmail(email);
    this.#countMail(caller, email, row);
    if (!row) return;
    // Nobody waits for the mail: neither its time nor its failure may tell whether the account exists.
    this.links
      .send("reset", row.uid, email)
      .catch((error: unknown) => this.#needs.reportError("reset-mail", error));
  }

  setDisplayName(caller: Caller, name: string): Account {
    const { uid } = this.#signedInRow(caller);
    return this.#account(this.#change(uid, { display_name: name.trim().slice(0, LONGEST_NAME) || null }));
  }

  /**
   * Everybody has some days to sign in again; a guest has no way back and is gone at once. Every phone that is open
   * hears of it, so that nobody goes on with an account that will be gone.
   */
  askDeletion(uid: string) {
    const row = this.#table.get(uid);
    if (!row) return;
    const { now, sureNow } = this.#needs;
    const { isGuest } = this.#account(row);
    const deleted_at = isGuest ? Math.min(now(), sureNow()) : Math.max(now(), sureNow()) + DELETION_GRACE;
    this.#table.inOneGo(() => {
      this.#change(uid, { deleted_at });
      if (!isGuest) this.#table.removeLogins(uid, "deletion");
    });
    if (isGuest) return;
    this.#tell((one) => one.signedOut?.(uid));
    this.#later(ANSWER_FIRST, () => this.#tellOfChange(uid));
  }

  /** Run now and then. Goes on until nobody is left whose time has come; all others go on meanwhile. */
  async removeDue() {
    const letOthersGo = takingPauses();
    for (let last: string | undefined = ""; last !== undefined && !this.#isClosed;) {
      const next: readonly string[] = this.#table.uidsAfter(last);
      for (const uid of next) {
        await letOthersGo();
        // One by one: somebody may come back while others are removed.
        if (this.#isClosed || !this.#table.isDueForRemoval(uid)) continue;
        const start = performance.now();
        await this.#tryToRemove(uid);
        // Each commit keeps the disk busy for all.
        await pause(Math.min(SECOND, REST * (performance.now() - start)));
      }
      last = next.at(-1);
    }
  }

  /** The uids of those who answer as support. */
  admins = () => this.#table.admins();

  /** False if nobody confirmed this address. */
  setRole(address: string, role: UserRole): boolean {
    const row = this.#table.withEmail(normalEmail(address));
    if (!row?.email_verified) return false;
    this.#change(row.uid, { role });
    return true;
  }

  #change = (uid: string, changes: AccountChanges): AccountRow => {
    const row = this.#table.change(uid, changes);
    const harmless = ["display_name", "deleted_at"];
    const isHarmless = Object.keys(changes).every((name) => harmless.includes(name));
    // Once it is saved, together with what else is going on just now.
    queueMicrotask(() => {
      this.#tell((one) => one.renewed?.(uid));
      if (!isHarmless) this.#tellOfChange(uid);
    });
    return row;
  };

  /** With the server. Guests who were about to go are found by `removeDue` after the next start. */
  close() {
    this.#isClosed = true;
  }

  #later(time: number, work: () => void) {
    setTimeout(() => this.#isClosed || work(), time).unref();
  }

  #tell(tell: (listener: AccountListener) => void) {
    for (const one of this.#listeners) tell(one);
  }

  #tellOfChange = (uid: string) => this.#tell((one) => one.changed?.(uid));

  /** Never inside of `inOneGo`: it saves documents. */
  async #tryToRemove(uid: string) {
    try {
      // Two requests may have found the same guest, and one whose way out failed on a full disk is still here.
      if (!this.#table.isDueForRemoval(uid)) return;
      const gone = this.#listeners.map((one) => one.leaves?.(uid));
      this.#table.inOneGo(() => this.#table.remove(uid));
      for (const one of gone) await one;
    } catch (error) {
      // The disk is full: nobody is here all the same, and the rest goes later.
      this.#needs.reportError("remove-account", error);
    }
  }

  #rowOf(token: string): AccountRow | undefined {
    const login = this.#table.login(token);
    const row = login && this.#table.get(login.uid);
    if (!row || row.disabled) return undefined;
    if (row.deleted_at === null || row.deleted_at > this.#needs.sureNow()) return row;
    // Who asks may be in the middle of a transaction.
    this.#later(0, () => void this.#tryToRemove(row.uid));
    return undefined;
  }

  #signedInRow(caller: Caller): AccountRow {
    const row = caller.token === null ? undefined : this.#rowOf(caller.token);
    if (!row) throw new AccountError("user-not-found");
    return row;
  }

  /** The guest whom the app has in view. If it is no longer this one, going on would lose what they did. */
  #guestOf(caller: Caller, uid: string | null): AccountRow | undefined {
    if (uid === null) return undefined;
    const row = this.#signedInRow(caller);
    if (row.uid !== uid || !this.#account(row).isGuest) throw new AccountError("user-mismatch");
    return row;
  }

  #account = (row: AccountRow): Account => accountOf(row, this.#table.providersOf(row.uid));

  #person(row: AccountRow): Person {
    const { uid, email, emailVerified: verified, role, isGuest: guest } = this.#account(row);
    const since = Math.floor(row.created / DAY);
    return { uid, ...(email !== null && { email }), verified, role, guest, since };
  }

  /** The provider vouches that this is the first administrator. An address alone says nothing: anybody can type it. */
  #perhapsAdmin(row: AccountRow, { email, emailVerified }: Identity): AccountRow {
    const isAdmin = emailVerified && email !== null && this.links.isAdminAddress(normalEmail(email));
    return isAdmin && row.role !== "admin" ? this.#change(row.uid, { role: "admin" }) : row;
  }

  #signedIn(caller: Caller, row: AccountRow, isNew: boolean): NewLogin {
    // Anyone who comes back within the grace wants to stay, and hears that it is so.
    if (row.deleted_at !== null) this.#change(row.uid, { deleted_at: null });
    const account = this.#account(row);
    const device = account.isGuest ? null : this.#table.addDevice(row.uid, caller.device);
    return { account, token: this.#table.addLogin(row.uid), device, isNew };
  }

  #isKnownDevice = ({ device }: Caller, row: AccountRow | undefined) =>
    device !== null && row !== undefined && this.#table.knowsDevice(device, row.uid);

  /**
   * Strangers can use up the mails to a mailbox, but not for the devices of its owner. Who has signed up with an address
   * is no owner yet.
   */
  #mayMail(caller: Caller, email: string, row: AccountRow | undefined): boolean {
    const isOwner = row?.email === email && row.email_verified === 1 && this.#isKnownDevice(caller, row);
    if (isOwner) return this.#attempts.may(["mail", `${email} ${caller.device}`]);
    const { network } = caller;
    const mailbox = mailboxOf(email);
    const here = `${mailbox} ${network}`;
    if (!row) return this.#attempts.mayInVain(here);
    return (
      this.#attempts.may(["mail", here], ["mailAnywhere", mailbox]) &&
      this.#needs.ledger.pay("mails", payerOf(null, network))
    );
  }

  #countMail(caller: Caller, email: string, row: AccountRow | undefined) {
    if (!this.#mayMail(caller, email, row)) throw new AccountError("too-many-requests");
  }

  async #provePassword(caller: Caller, email: string, password: string): Promise<AccountRow> {
    const row = this.#table.withEmail(email);
    const { network } = caller;
    const isKnown = this.#isKnownDevice(caller, row);
    const here = `${email} ${network}`;
    const asStranger: Try[] = [
      ["signIn", here],
      ["signInAnywhere", email],
    ];
    // One machine can use up the tries of its place. Whoever has an account still has the first ones for it: signing up
    // tells as well that it exists.
    const ways: Try[][] = isKnown
      ? [[["signIn", `${email} ${caller.device}`]]]
      : [...(row ? [[...asStranger, ["first", here] as const]] : []), [...asStranger, ["network", network]]];
    const counted = ways.find((tries) => this.#attempts.may(...tries));
    if (!counted) throw new AccountError("too-many-requests");
    const typed = password.slice(0, LONGEST_PASSWORD);
    const from = { network, ...(isKnown && { known: this.payerOf(row!.uid, network) }) };
    const right = await this.#passwords.isRight(typed, row?.password_hash ?? null, from);
    // Meanwhile there may be a new password, or the account is to be deleted.
    const rowNow = row && this.#table.get(row.uid);
    if (!right || !rowNow || rowNow.password_hash !== row.password_hash)
      throw new AccountError("invalid-credential");
    this.#attempts.takeBack(...counted);
    return rowNow;
  }
}
