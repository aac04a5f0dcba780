import type { Database } from "./sqlite.ts";

const TABLE = "CREATE TABLE IF NOT EXISTS shares(who TEXT PRIMARY KEY, size INTEGER NOT NULL) WITHOUT ROWID";

/** Storage used by each person, in bytes. Only the commit that writes or deletes something changes it. */
export class Sizes {
  readonly #read;
  readonly #add;
  readonly #forget;

  constructor(database: Database) {
    database.exec(TABLE);
    this.#read = database.prepare("SELECT size FROM shares WHERE who = ?");
    this.#add = database.prepare(
      `INSERT INTO shares(who, size) VALUES (?, max(0, ?))
       ON CONFLICT(who) DO UPDATE SET size = max(0, size + ?)`,
    );
    this.#forget = database.prepare("DELETE FROM shares WHERE who = ?");
  }

  of(who: string): number {
    return Number((this.#read.get(who) as { size: number } | undefined)?.size ?? 0);
  }

  add(who: string, more: number) {
    this.#add.run(who, more, more);
  }

  forget(who: string) {
    this.#forget.run(who);
  }
}
