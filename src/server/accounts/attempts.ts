import { AccountError } from "../../cloud/accounts.ts";
import { MINUTE } from "../../content/time.ts";
import type { Database } from "../documents/index.ts";

/** How often something may be tried, and in which time. */
const LIMITS = {
  /** Passwords for one address from one place, or from a device that knows the person. */
  signIn: { count: 10, within: 15 * MINUTE },
  /** For one address from everywhere: slows a guessing crowd. Devices that know the person don't mind. */
  signInAnywhere: { count: 100, within: 60 * MINUTE },
  /** Wrong ones from one place, whatever the address; a school shares one. */
  place: { count: 300, within: 60 * MINUTE },
  mail: { count: 6, within: 60 * MINUTE },
  mailAnywhere: { count: 30, within: 60 * MINUTE },
  /** A large school on its first day. */
  newAccount: { count: 2000, within: 60 * MINUTE },
} as const;

export type Try = readonly [kind: keyof typeof LIMITS, who: string];

export interface Attempts {
  /** Counts one more for each of these. If one is at its end, none counts: "too-many-requests". */
  count(...tries: readonly Try[]): void;
  /** It was no guess after all. */
  takeBack(...tries: readonly Try[]): void;
  forget(...tries: readonly Try[]): void;
}

export function openAttempts(database: Database, now: () => number): Attempts {
  database.exec(`
    create table if not exists attempts(
      key text primary key, count integer not null, until integer not null) without rowid;
    create index if not exists attempts_until on attempts(until)`);
  const read = database.prepare("select count from attempts where key = ?");
  const write = database.prepare(`insert into attempts values (?, 1, ?)
    on conflict(key) do update set count = count + 1`);
  const lower = database.prepare("update attempts set count = count - 1 where key = ? and count > 0");
  const clear = database.prepare("delete from attempts where key = ?");
  const clearOld = database.prepare("delete from attempts where until <= ?");
  const keyOf = ([kind, who]: Try) => `${kind} ${who}`;

  return {
    count(...tries) {
      clearOld.run(now());
      const isAtEnd = (one: Try) => Number(read.get(keyOf(one))?.count ?? 0) >= LIMITS[one[0]].count;
      if (tries.some(isAtEnd)) throw new AccountError("too-many-requests");
      for (const one of tries) write.run(keyOf(one), now() + LIMITS[one[0]].within);
    },
    takeBack(...tries) {
      for (const one of tries) lower.run(keyOf(one));
    },
    forget(...tries) {
      for (const one of tries) clear.run(keyOf(one));
    },
  };
}
