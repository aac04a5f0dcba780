import { AccountError } from "../../cloud/accounts.ts";
import type { Database } from "../documents/index.ts";

const MINUTE = 60_000;

/** How often something may be tried, and in which time. */
const LIMITS = {
  /** One address from one place. */
  signIn: { count: 10, within: 15 * MINUTE },
  /** One address from everywhere: slows a guessing crowd, and is high enough to lock nobody out. */
  signInAnywhere: { count: 100, within: 60 * MINUTE },
  /** One place, whatever the address; a school shares one. */
  place: { count: 300, within: 60 * MINUTE },
  mail: { count: 6, within: 60 * MINUTE },
  newAccount: { count: 300, within: 60 * MINUTE },
} as const;

export interface Attempts {
  /** Counts one more try; refuses with "too-many-requests". */
  count(kind: keyof typeof LIMITS, who: string): void;
  forget(kind: keyof typeof LIMITS, who: string): void;
}

export function openAttempts(database: Database, now: () => number): Attempts {
  database.exec(`create table if not exists attempts(
    key text primary key, count integer not null, until integer not null) without rowid`);
  const read = database.prepare("select count from attempts where key = ? and until > ?");
  const write = database.prepare(`insert into attempts values (?, 1, ?)
    on conflict(key) do update set count = count + 1`);
  const clear = database.prepare("delete from attempts where key = ?");
  const clearOld = database.prepare("delete from attempts where until <= ?");
  const keyOf = (kind: string, who: string) => `${kind} ${who}`;

  return {
    count(kind, who) {
      const { count, within } = LIMITS[kind];
      const key = keyOf(kind, who);
      const time = now();
      const row = read.get(key, time) as { count: number } | undefined;
      if (row && row.count >= count) throw new AccountError("too-many-requests");
      if (!row) clearOld.run(time);
      write.run(key, time + within);
    },
    forget: (kind, who) => void clear.run(keyOf(kind, who)),
  };
}
