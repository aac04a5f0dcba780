import type { CloudErrorCode } from "../../cloud/errors.ts";
import type { Database } from "./database.ts";
import type { Documents } from "./documents.ts";

const TABLES = `
  CREATE TABLE IF NOT EXISTS outboxes(id TEXT PRIMARY KEY, uid TEXT NOT NULL, last INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS refused(outbox TEXT, number INTEGER, error TEXT, PRIMARY KEY(outbox, number)) WITHOUT ROWID;
`;

/**
 * Which writes of a phone were executed. The number is saved in the same transaction as the write, so a
 * write that is sent again after a break is never executed twice.
 */
export class Outboxes {
  readonly #database: Database;
  readonly #documents: Documents;

  constructor(database: Database, documents: Documents) {
    this.#database = database;
    this.#documents = documents;
    database.exec(TABLES);
  }

  /** null: the outbox belongs to somebody else. `first` is the oldest write that the phone still holds. */
  open(id: string, uid: string, first: number): Outbox | null {
    this.#documents.saveNow();
    const known = this.#database.prepare("SELECT uid, last FROM outboxes WHERE id = ?").get(id) as
      | { uid: string; last: number }
      | undefined;
    if (known && known.uid !== uid) return null;
    this.#database.prepare("DELETE FROM refused WHERE outbox = ? AND number < ?").run(id, first);
    // A server that started anew knows nothing of what it did before.
    const last = Math.max(known?.last ?? 0, first - 1);
    return new Outbox(this.#database, this.#documents, { id, uid, last });
  }

  forget(uid: string) {
    this.#database
      .prepare("DELETE FROM refused WHERE outbox IN (SELECT id FROM outboxes WHERE uid = ?)")
      .run(uid);
    this.#database.prepare("DELETE FROM outboxes WHERE uid = ?").run(uid);
  }
}

export class Outbox {
  readonly #database: Database;
  readonly #documents: Documents;
  readonly #id: string;
  readonly #uid: string;
  readonly #failures: number;
  #last: number;

  constructor(database: Database, documents: Documents, known: { id: string; uid: string; last: number }) {
    this.#database = database;
    this.#documents = documents;
    this.#id = known.id;
    this.#uid = known.uid;
    this.#last = known.last;
    this.#failures = documents.failures;
  }

  /** A commit was lost since, maybe with a write of this outbox: only opening it anew tells the truth. */
  get isBroken() {
    return this.#documents.failures !== this.#failures;
  }

  get last() {
    return this.#last;
  }

  /** To be called in the same turn as the write itself. Resolves when both are saved. */
  executed(number: number, error: CloudErrorCode | null): Promise<void> {
    this.#last = number;
    if (error) {
      void this.#documents.alongside(`refused ${this.#id} ${number}`, () =>
        this.#database
          .prepare("INSERT OR REPLACE INTO refused VALUES (?, ?, ?)")
          .run(this.#id, number, error),
      );
    }
    return this.#documents.alongside(`outbox ${this.#id}`, () =>
      this.#database
        .prepare("INSERT OR REPLACE INTO outboxes VALUES (?, ?, ?)")
        .run(this.#id, this.#uid, number),
    );
  }

  /** What was said about an earlier write. */
  answer(number: number): CloudErrorCode | null {
    this.#documents.saveNow();
    const refused = this.#database
      .prepare("SELECT error FROM refused WHERE outbox = ? AND number = ?")
      .get(this.#id, number) as { error: CloudErrorCode } | undefined;
    return refused?.error ?? null;
  }
}
