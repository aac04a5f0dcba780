import { AccountError, type Provider, type SessionEnd } from "../../cloud/account.ts";
import { DAY, HOUR, SECOND } from "../../rules/time.ts";
import type { Attempts, Payer, Try } from "../limits/index.ts";
import type { Mail, SendMail } from "../mail/index.ts";
import type { Caller } from "../person.ts";
import { adminMail, changeMail, changedNotice, resetMail, verificationMail } from "./accountMails.ts";
import type { AccountChanges, AccountRow, AccountTable, LinkKind, MailLink } from "./accountTable.ts";
import { checkStrength, type Passwords } from "./passwords.ts";

/** How long the link in a mail works. */
const LINK_LASTS: Record<LinkKind, number> = { verify: 7 * DAY, change: 2 * DAY, reset: 2 * HOUR };

const MAILS: Record<LinkKind, (to: string, address: string, lasts: number) => Mail> = {
  verify: verificationMail,
  change: changeMail,
  reset: resetMail,
};

export interface MailLinksNeeds {
  readonly sendMail: SendMail;
  /** Where the links lead, without a slash at the end. */
  readonly publicUrl: string;
  /** Of the first administrator: anyone who chooses a password over a mail to it, or whom a provider vouches for. */
  readonly adminEmail?: string | undefined;
  readonly now: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** What people are asked for to show that an account is theirs: its password, or to sign in with a provider. */
export type Proof = "none" | "password" | readonly Provider[];

/** A form that comes again so soon is a double tap on its button, which no script of the page can prevent. */
const SENT_TWICE = 10 * SECOND;

interface FromAccounts {
  signedOut(uid: string): void;
  payerOf(uid: string, network: string): Payer;
}

/** Links in mails: each proves that the person who follows it reads the mails of that address. */
export class MailLinks {
  readonly #needs: MailLinksNeeds & FromAccounts;
  readonly #table: AccountTable;
  readonly #passwords: Passwords;
  readonly #change: (uid: string, changes: AccountChanges) => AccountRow;
  readonly #attempts: Attempts;

  constructor(
    needs: MailLinksNeeds & FromAccounts,
    table: AccountTable,
    passwords: Passwords,
    change: (uid: string, changes: AccountChanges) => AccountRow,
    attempts: Attempts,
  ) {
    this.#needs = needs;
    this.#table = table;
    this.#passwords = passwords;
    this.#change = change;
    this.#attempts = attempts;
  }

  isAdminAddress = (address: string) => address === this.#needs.adminEmail?.trim().toLowerCase();

  /**
   * Asks anyone who reads the mails of an address whether it is theirs. Somebody else may have signed up with that of
   * the administrator: there only a password chosen over this mail opens the account.
   */
  askToConfirm(uid: string, address: string) {
    return this.isAdminAddress(address)
      ? this.send("reset", uid, address, adminMail)
      : this.send("verify", uid, address);
  }

  async send(kind: LinkKind, uid: string, to: string, mail = MAILS[kind]) {
    const lasts = LINK_LASTS[kind];
    const token = this.#table.addLink(kind, uid, to, lasts);
    await this.#needs.sendMail(mail(to, `${this.#needs.publicUrl}/api/account/mail/${token}`, lasts));
  }

  /** The link, if it still works. */
  open(token: string): MailLink | null {
    const link = this.#table.link(token);
    return link && !link.used && link.expires > this.#needs.now() ? link : null;
  }

  /** What the link has just done, if this form asks for the same once more. */
  async justDone(token: string, { network }: Caller, password: string): Promise<LinkKind | undefined> {
    const link = this.#table.link(token);
    if (!link || link.used < this.#needs.now() - SENT_TWICE) return undefined;
    const { kind, uid } = link;
    const hash = this.#table.get(uid)?.password_hash ?? null;
    const isSame =
      kind !== "reset" || (await this.#passwords.isRight(password, hash, this.#asking(uid, network)));
    return isSame ? kind : undefined;
  }

  /** Who has such a link is known. */
  #asking = (uid: string, network: string) => ({ network, known: this.#needs.payerOf(uid, network) });

  /** Whether such an address, as it stands in a mail, still leads on; undefined for one that isn't of an account. */
  works = (address: string) => {
    const [, token] = /\/api\/account\/mail\/([^/]+)$/.exec(address) ?? [];
    return token === undefined ? undefined : this.open(token) !== null;
  };

  /** Who is signed in to the app in this browser. */
  uidOf = ({ token }: Caller) => (token === null ? undefined : this.#table.login(token)?.uid);

  /**
   * A link shows who reads the mails of an address, not whose the account is: anybody can sign up with the address of
   * somebody else, or ask to change to it. Browsers that are signed in to the account show that, and a new password
   * ends all that others have.
   */
  proof({ kind, uid }: MailLink, caller: Caller): Proof {
    if (kind === "reset" || this.uidOf(caller) === uid) return "none";
    return this.#table.get(uid)?.password_hash ? "password" : this.#table.providersOf(uid);
  }

  /**
   * Does what the mail was sent for. A reset brings the new password, others may need that of the account. `device`: the
   * token of a browser that is known from now on.
   */
  async follow(token: string, caller: Caller, password = ""): Promise<{ readonly device?: string }> {
    const followed = await this.#follow(token, caller, password);
    this.#table.noteFollowed(token);
    return followed;
  }

  async #follow(token: string, caller: Caller, password: string) {
    const link = this.open(token);
    if (!link) throw new AccountError("invalid-credential");
    if (link.kind === "reset") return this.#resetPassword(token, link, caller, password);
    if (this.proof(link, caller) !== "none") await this.#provePassword(link, caller, password);
    // It may have been used meanwhile.
    if (!this.open(token)) throw new AccountError("invalid-credential");
    if (link.kind === "verify") this.#verify(link);
    else this.#changeAddress(link);
    return {};
  }

  async #provePassword({ uid }: MailLink, { network }: Caller, password: string) {
    const tried: Try = ["signIn", `link ${uid}`];
    this.#attempts.count(tried);
    const hash = this.#table.get(uid)?.password_hash ?? null;
    if (!(await this.#passwords.isRight(password, hash, this.#asking(uid, network)))) {
      throw new AccountError("wrong-password");
    }
    this.#attempts.takeBack(tried);
  }

  /** Ends all sign-ins of a person together with what else has to change. */
  #endLogins(uid: string, reason: SessionEnd, others: () => void) {
    this.#table.inOneGo(() => {
      this.#table.removeLogins(uid, reason);
      others();
    });
    this.#needs.signedOut(uid);
  }

  #verify({ uid, address }: MailLink) {
    if (this.#table.get(uid)?.email !== address) throw new AccountError("invalid-credential");
    this.#table.inOneGo(() => {
      this.#table.useLinks(uid, "verify");
      this.#change(uid, { email_verified: 1 });
    });
  }

  #changeAddress({ uid, address }: MailLink) {
    if (this.#table.withEmail(address)) throw new AccountError("email-already-in-use");
    const before = this.#table.get(uid)?.email;
    this.#endLogins(uid, "email", () => {
      this.#table.useLinks(uid, "change");
      this.#table.useLinks(uid, "reset");
      this.#change(uid, { email: address, email_verified: 1 });
    });
    if (!before) return;
    const { sendMail, reportError } = this.#needs;
    sendMail(changedNotice(before)).catch((error: unknown) => reportError("changed-mail", error));
  }

  async #resetPassword(token: string, { uid, address }: MailLink, caller: Caller, password: string) {
    checkStrength(password, address);
    const rowNow = () => {
      const row = this.open(token) && this.#table.get(uid);
      if (row?.email !== address) throw new AccountError("invalid-credential");
      return row;
    };
    rowNow();
    this.#attempts.count(["signIn", `link ${uid}`]);
    const password_hash = await this.#passwords.hash(password, this.#asking(uid, caller.network));
    // The same link may have been used while this one was hashing.
    const row = rowNow();
    const becomesAdmin = this.isAdminAddress(address) && row.role !== "admin";
    let device = "";
    this.#endLogins(uid, "password", () => {
      // Somebody else may have signed up with this address before its owner came: they lose every way in.
      this.#table.removeDoubtful(uid);
      if (!row.email_verified) this.#table.removeDevices(uid);
      // Strangers who guess the password keep unknown browsers out, and this person will sign in next.
      device = this.#table.addDevice(uid, caller.device);
      this.#table.useLinks(uid, "reset");
      this.#table.useLinks(uid, "change");
      this.#change(uid, { password_hash, email_verified: 1, ...(becomesAdmin && { role: "admin" }) });
    });
    return { device };
  }
}
