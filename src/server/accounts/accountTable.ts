import { randomBytes } from "node:crypto";
import { MOST_SIGN_INS, type Account, type Provider, type SessionEnd } from "../../cloud/account.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { DAY } from "../../rules/time.ts";
import { inTransaction, type Database } from "../documents/index.ts";
import { hashToken, newToken } from "./secretTokens.ts";

/** Browsers keep a cookie for 400 days at most. Each visit renews it: a guest has no other key. */
export const LOGIN_LASTS = 400 * DAY;

const READ_AT_ONCE = 1000;
/** What a flood has left ends on one day. */
const EXPIRED_AT_ONCE = 1000;

const TABLES = `
  create table if not exists accounts(
    uid text primary key,
    email text unique,             -- in lower case
    email_verified integer not null default 0,
    password_hash text,
    display_name text,
    role text not null default 'user',
    disabled integer not null default 0,
    created integer not null,
    deleted_at integer             -- the end of the grace after a deletion request
  ) without rowid;
  create index if not exists admins on accounts(uid) where role = 'admin';
  create index if not exists leaving on accounts(deleted_at) where deleted_at is not null;
  create table if not exists identities(
    provider text not null, subject text not null, uid text not null,
    vouched integer not null default 0, -- has said that the address of the account is theirs
    primary key(provider, subject)
  ) without rowid;
  create index if not exists identities_uid on identities(uid);
  create table if not exists logins(
    token_hash text primary key, uid text not null, expires integer not null, proven integer not null
  ) without rowid;
  create index if not exists logins_uid on logins(uid);
  create index if not exists logins_expires on logins(expires);
  create table if not exists endings(        -- why a login counts no longer
    token_hash text primary key, uid text not null, reason text not null, expires integer not null
  ) without rowid;
  create index if not exists endings_uid on endings(uid);
  create index if not exists endings_expires on endings(expires);
  create table if not exists devices(        -- where people have signed in, also after they signed out
    token_hash text not null, uid text not null, expires integer not null, primary key(token_hash, uid)
  ) without rowid;
  create index if not exists devices_uid on devices(uid);
  create index if not exists devices_expires on devices(expires);
  create table if not exists mail_links(
    token_hash text primary key, kind text not null, uid text not null, address text not null,
    expires integer not null, used integer not null default 0
  ) without rowid;
  create index if not exists mail_links_uid on mail_links(uid);
  create index if not exists mail_links_expires on mail_links(expires);`;

/** Each line is a secret of somebody, and counts for a time. */
type Secrets = "logins" | "endings" | "devices" | "mail_links";

/** Whom a provider vouches for. */
export interface Identity {
  readonly provider: Provider;
  readonly subject: string;
  readonly email: string | null;
  readonly emailVerified: boolean;
  readonly name: string | null;
  /** The address of a photo. */
  readonly photo: string | null;
}

export interface AccountRow {
  readonly uid: string;
  readonly email: string | null;
  readonly email_verified: number;
  readonly password_hash: string | null;
  readonly display_name: string | null;
  readonly role: UserRole;
  readonly disabled: number;
  readonly created: number;
  readonly deleted_at: number | null;
}

interface Login {
  readonly uid: string;
  readonly expires: number;
  /** When this person last proved who they are, by password or provider. */
  readonly proven: number;
}

export type LinkKind = "verify" | "change" | "reset";

export interface MailLink {
  readonly kind: LinkKind;
  readonly uid: string;
  readonly address: string;
  readonly expires: number;
  /** 0 while it works, 1 when another one has taken its place, otherwise when it was followed. */
  readonly used: number;
}

/** Some megabytes. */
const MOST_FOUND = 50_000;

export type AccountChanges = Partial<Omit<AccountRow, "uid" | "created">>;

/** The tables of accounts, logins and mail links; the only place of this folder that speaks SQL. */
export class AccountTable {
  readonly #database: Database;
  readonly #now: () => number;
  readonly #sureNow: () => number;
  readonly #statements = new Map<string, ReturnType<Database["prepare"]>>();
  /** Each write of a document asks whether its owner is still there. */
  readonly #found = new Set<string>();

  /** `sureNow`: what ended before it has ended for sure, though the machine's clock may be wrong. */
  constructor(database: Database, now: () => number, sureNow: () => number) {
    this.#database = database;
    this.#now = now;
    this.#sureNow = sureNow;
    database.exec(TABLES);
  }

  #statement(sql: string) {
    const statement = this.#statements.get(sql) ?? this.#database.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }

  #one<Row>(sql: string, ...values: (string | number | null)[]) {
    return this.#statement(sql).get(...values) as Row | undefined;
  }

  #run(sql: string, ...values: (string | number | null)[]) {
    return Number(this.#statement(sql).run(...values).changes);
  }

  /** All of it or nothing: on a full disk nobody may lose the way in halfway. Not to be nested, and nothing in it waits. */
  inOneGo = <Result>(steps: () => Result): Result => inTransaction(this.#database, steps);

  add(): AccountRow {
    const uid = randomBytes(15).toString("base64url");
    this.#run("insert into accounts(uid, created) values (?, ?)", uid, this.#now());
    return this.get(uid)!;
  }

  get = (uid: string) => this.#one<AccountRow>("select * from accounts where uid = ?", uid);
  isGone(uid: string): boolean {
    if (this.#found.has(uid)) return false;
    if (!this.get(uid)) return true;
    if (this.#found.size >= MOST_FOUND) this.#found.clear();
    this.#found.add(uid);
    return false;
  }

  withEmail = (email: string) => this.#one<AccountRow>("select * from accounts where email = ?", email);

  admins = () =>
    this.#database
      .prepare("select uid from accounts where role = 'admin'")
      .all()
      .map((row) => (row as { uid: string }).uid);

  leaving = () =>
    this.#database
      .prepare("select uid from accounts where deleted_at is not null")
      .all()
      .map((row) => (row as { uid: string }).uid);

  change(uid: string, changes: AccountChanges): AccountRow {
    const fields = Object.keys(changes) as (keyof AccountChanges)[];
    const setters = fields.map((field) => `${field} = ?`).join(", ");
    this.#run(`update accounts set ${setters} where uid = ?`, ...fields.map((field) => changes[field]!), uid);
    return this.get(uid)!;
  }

  remove(uid: string) {
    this.#found.delete(uid);
    this.removeLogins(uid, "deleted");
    this.#run("update endings set reason = 'deleted' where uid = ?", uid);
    for (const table of ["identities", "devices", "mail_links", "accounts"]) {
      this.#run(`delete from ${table} where uid = ?`, uid);
    }
  }

  /** The end of a login or device that is used now: one that begins under a wrong clock outlasts it. */
  #fromNow = (time: number) => Math.max(this.#now(), this.#sureNow()) + time;

  /** Some of all accounts, in the order of their uids: strangers can make a million. */
  uidsAfter = (uid: string) =>
    this.#statement(`select uid from accounts where uid > ? order by uid limit ${READ_AT_ONCE}`)
      .all(uid)
      .map((row) => (row as { uid: string }).uid);

  /** The grace is over, or it is a guest without a login: nobody can get back to them. */
  isDueForRemoval = (uid: string) =>
    this.#one(
      `select 1 from accounts where uid = ? and (deleted_at <= ? or (
        password_hash is null
        and not exists (select 1 from identities where uid = accounts.uid)
        and not exists (select 1 from logins where uid = accounts.uid)))`,
      uid,
      Math.min(this.#now(), this.#sureNow()),
    ) !== undefined;

  withIdentity = (provider: Provider, subject: string) =>
    this.#one<AccountRow>(
      "select accounts.* from identities join accounts using (uid) where provider = ? and subject = ?",
      provider,
      subject,
    );
  addIdentity = ({ provider, subject, emailVerified }: Identity, uid: string) =>
    this.#run(
      "insert or replace into identities(provider, subject, uid, vouched) values (?, ?, ?, ?)",
      provider,
      subject,
      uid,
      Number(emailVerified),
    );
  /** Those that never said that the address is theirs: anybody can claim one. */
  removeDoubtful = (uid: string) => this.#run("delete from identities where uid = ? and vouched = 0", uid);
  providersOf = (uid: string) =>
    this.#statement("select provider from identities where uid = ? order by provider")
      .all(uid)
      .map((row) => (row as { provider: Provider }).provider);

  #removeExpired(from: Secrets, time: number) {
    const expired = `select token_hash from ${from} where expires <= ? limit ${EXPIRED_AT_ONCE}`;
    this.#run(`delete from ${from} where expires <= ? and token_hash in (${expired})`, time, time);
  }

  /** Anybody can sign in without end, and all that an account has goes in one step. */
  #keepLatest(of: "endings" | "devices", uid: string) {
    const older = `select token_hash from ${of} where uid = ? order by expires desc limit -1 offset ${MOST_SIGN_INS}`;
    this.#run(`delete from ${of} where uid = ? and token_hash in (${older})`, uid, uid);
  }

  /** Signs in and returns the token for the cookie. */
  addLogin(uid: string) {
    const token = newToken();
    this.#removeExpired("logins", this.#sureNow());
    this.removeLogins(uid, "signIns", MOST_SIGN_INS - 1);
    const expires = this.#fromNow(LOGIN_LASTS);
    this.#run("insert into logins values (?, ?, ?, ?)", hashToken(token), uid, expires, this.#now());
    return token;
  }

  login = (token: string) =>
    this.#one<Login>(
      "select uid, expires, proven from logins where token_hash = ? and expires > ?",
      hashToken(token),
      this.#sureNow(),
    );
  /** Once a day at most: each time waits for the disk. */
  renewLogin = (token: string) =>
    this.#run(
      "update logins set expires = ? where token_hash = ? and expires <= ?",
      this.#fromNow(LOGIN_LASTS),
      hashToken(token),
      this.#fromNow(LOGIN_LASTS - DAY),
    );
  proveLogin = (token: string) =>
    this.#run("update logins set proven = ? where token_hash = ?", this.#now(), hashToken(token));
  removeLogin = (token: string) => this.#run("delete from logins where token_hash = ?", hashToken(token));
  hasLogin = (uid: string) => this.#one("select 1 from logins where uid = ?", uid) !== undefined;

  /** All but the `latest`. The phones that were signed in can ask why. */
  removeLogins(uid: string, reason: SessionEnd, latest = 0) {
    const ended = this.#statement(
      "select token_hash from logins where uid = ? order by expires desc limit -1 offset ?",
    )
      .all(uid, latest)
      .map((row) => (row as { token_hash: string }).token_hash);
    if (ended.length === 0) return;
    this.#removeExpired("endings", this.#now());
    for (const hash of ended) {
      this.#run(
        "insert or replace into endings select token_hash, uid, ?, expires from logins where token_hash = ?",
        reason,
        hash,
      );
      this.#run("delete from logins where token_hash = ?", hash);
    }
    this.#keepLatest("endings", uid);
  }

  whyEnded = (token: string) =>
    this.#one<{ reason: SessionEnd }>("select reason from endings where token_hash = ?", hashToken(token))
      ?.reason ?? null;

  /** Remembers that this person signed in here. Returns the token of the device, a new one if it had none. */
  addDevice(uid: string, earlier: string | null) {
    const token = earlier ?? newToken();
    this.#removeExpired("devices", this.#sureNow());
    const expires = this.#fromNow(LOGIN_LASTS);
    this.#run("insert or replace into devices values (?, ?, ?)", hashToken(token), uid, expires);
    this.#keepLatest("devices", uid);
    return token;
  }

  removeDevices = (uid: string) => this.#run("delete from devices where uid = ?", uid);
  knowsDevice = (token: string, uid: string) =>
    this.#one("select 1 from devices where token_hash = ? and uid = ?", hashToken(token), uid) !== undefined;

  /** Returns the token for the mail. Older links to another address die: it may have been a stranger's. */
  addLink(kind: LinkKind, uid: string, address: string, lasts: number) {
    const token = newToken();
    this.#run("delete from mail_links where uid = ? and kind = ? and address <> ?", uid, kind, address);
    this.#removeExpired("mail_links", this.#now() - 30 * DAY);
    this.#run(
      "insert into mail_links values (?, ?, ?, ?, ?, 0)",
      hashToken(token),
      kind,
      uid,
      address,
      this.#now() + lasts,
    );
    return token;
  }

  link = (token: string) =>
    this.#one<MailLink>("select * from mail_links where token_hash = ?", hashToken(token));
  /** Uses up all links of this kind that the person got: a mail sent again brings a second one. */
  useLinks = (uid: string, kind: LinkKind) =>
    this.#run("update mail_links set used = 1 where uid = ? and kind = ?", uid, kind);
  noteFollowed = (token: string) =>
    this.#run("update mail_links set used = ? where token_hash = ?", this.#now(), hashToken(token));
}

export const accountOf = (row: AccountRow, providers: readonly Provider[]): Account => ({
  uid: row.uid,
  isGuest: row.password_hash === null && providers.length === 0,
  email: row.email,
  emailVerified: row.email_verified === 1,
  displayName: row.display_name,
  role: row.role,
  signInWith: [...(row.password_hash === null ? [] : (["password"] as const)), ...providers],
  deletedAt: row.deleted_at,
});
