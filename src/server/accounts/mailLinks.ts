import { AccountError } from "../../cloud/accounts.ts";
import { HOUR } from "../../content/time.ts";
import type { Mail, SendMail } from "../mail/index.ts";
import { adminMail, changeMail, changedNotice, resetMail, verificationMail } from "./mails.ts";
import { checkStrength, knownAt, type Passwords } from "./passwords.ts";
import type { AccountChanges, AccountRow, AccountTable, LinkKind, MailLink } from "./table.ts";

/** The mails name these times. */
const LASTS: Record<LinkKind, number> = { verify: 7 * 24 * HOUR, change: 48 * HOUR, reset: 2 * HOUR };
const MAILS: Record<LinkKind, (to: string, address: string) => Mail> = {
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

/** Links in mails: each proves that the person who follows it reads the mails of that address. */
export class MailLinks {
  readonly #needs: MailLinksNeeds;
  readonly #table: AccountTable;
  readonly #passwords: Passwords;
  readonly #change: (uid: string, changes: AccountChanges) => AccountRow;

  constructor(
    needs: MailLinksNeeds,
    table: AccountTable,
    passwords: Passwords,
    change: (uid: string, changes: AccountChanges) => AccountRow,
  ) {
    this.#needs = needs;
    this.#table = table;
    this.#passwords = passwords;
    this.#change = change;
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
    const token = this.#table.addLink(kind, uid, to, LASTS[kind]);
    await this.#needs.sendMail(mail(to, `${this.#needs.publicUrl}/api/account/mail/${token}`));
  }

  /** The link, if it still works. */
  open(token: string): MailLink | null {
    const link = this.#table.link(token);
    return link && !link.used && link.expires > this.#needs.now() ? link : null;
  }

  /** Does what the mail was sent for. A reset brings the new password. */
  async follow(token: string, password = "") {
    const link = this.open(token);
    if (!link) throw new AccountError("invalid-credential");
    if (link.kind === "verify") this.#verify(link);
    else if (link.kind === "change") this.#changeAddress(link);
    else await this.#resetPassword(token, link, password);
  }

  #verify({ uid, address }: MailLink) {
    if (this.#table.get(uid)?.email !== address) throw new AccountError("invalid-credential");
    this.#table.useLinks(uid, "verify");
    this.#change(uid, { email_verified: 1 });
  }

  #changeAddress({ uid, address }: MailLink) {
    if (this.#table.withEmail(address)) throw new AccountError("email-already-in-use");
    const before = this.#table.get(uid)?.email;
    this.#table.useLinks(uid, "change");
    this.#table.removeLogins(uid, "email");
    this.#change(uid, { email: address, email_verified: 1 });
    if (!before) return;
    const { sendMail, reportError } = this.#needs;
    sendMail(changedNotice(before)).catch((error: unknown) => reportError("changed-mail", error));
  }

  async #resetPassword(token: string, { uid, address }: MailLink, password: string) {
    checkStrength(password, address);
    const password_hash = await this.#passwords.hash(password, knownAt(uid));
    // The same link may have been used while this one was hashing.
    const row = this.open(token) ? this.#table.get(uid) : undefined;
    if (row?.email !== address) throw new AccountError("invalid-credential");
    const becomesAdmin = this.isAdminAddress(address) && row.role !== "admin";
    // Somebody else may have signed up with this address before its owner came: they lose every way in.
    if (!row.email_verified || becomesAdmin) this.#table.removeIdentities(uid);
    this.#table.useLinks(uid, "reset");
    this.#table.useLinks(uid, "change");
    this.#table.removeLogins(uid, "password");
    this.#change(uid, { password_hash, email_verified: 1, ...(becomesAdmin && { role: "admin" }) });
  }
}
