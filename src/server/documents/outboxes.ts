import type { CloudErrorCode } from "../../cloud/errors.ts";
import type { Database } from "./database.ts";
import type { Documents } from "./documents.ts";

const TABLES = `
  CREATE TABLE IF NOT EXISTS outboxes(id TEXT PRIMARY KEY, uid TEXT NOT NULL, last INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS refused(outbox TEXT, number INTEGER, error TEXT, PRIMARY KEY(outbox, number)) WITHOUT ROWID;
`;

/** So many refusals are remembered for each phone. One that misses more of them learns it from the documents. */
const REFUSALS_KEPT = 1000;

const statements = (database: Database) => ({
  known: database.prepare("SELECT uid, last FROM outboxes WHERE id = ?"),
  executed: database.prepare("INSERT OR REPLACE INTO outboxes VALUES (?, ?, ?)"),
  refused: database.prepare("INSERT OR REPLACE INTO refused VALUES (?, ?, ?)"),
  answer: database.prepare("SELECT error FROM refused WHERE outbox = ? AND number = ?"),
  forgetAnswers: database.prepare("DELETE FROM refused WHERE outbox = ? AND number < ?"),
  forgetAllAnswers: database.prepare(
    "DELETE FROM refused WHERE outbox IN (SELECT id FROM outboxes WHERE uid = ?)",
  ),
  forget: database.prepare("DELETE FROM outboxes WHERE uid = ?"),
});

/**
 * Which writes of a phone were executed. The number is saved in the same transaction as the write, so a
 * write that is sent again after a break is never executed twice.
 */
export class Outboxes {
  readonly #documents: Documents;
  readonly #statements: ReturnType<typeof statements>;

  constructor(database: Database, documents: Documents) {
    this.#documents = documents;
    database.exec(TABLES);
    this.#statements = statements(database);
  }

  /** null: the outbox belongs to somebody else. `first` is the oldest write that the phone still holds. */
  open(id: string, uid: string, first: number): Outbox | null {
    this.#documents.saveNow();
    const known = this.#statements.known.get(id) as { uid: string; last: number } | undefined;
    if (known && known.uid !== uid) return null;
    this.#statements.forgetAnswers.run(id, first);
    // A server that started again knows nothing of what it did before.
    const last = Math.max(known?.last ?? 0, first - 1);
    return new Outbox(this.#statements, this.#documents, { id, uid, last });
  }

  forget(uid: string) {
    this.#statements.forgetAllAnswers.run(uid);
    this.#statements.forget.run(uid);
  }
}

export class Outbox {
  readonly #statements: ReturnType<typeof statements>;
  readonly #documents: Documents;
  readonly #id: string;
  readonly #uid: string;
  readonly #failures: number;
  #last: number;

  constructor(
    database: ReturnType<typeof statements>,
    documents: Documents,
    { id, uid, last }: { id: string; uid: string; last: number },
  ) {
    this.#statements = database;
    this.#documents = documents;
    this.#id = id;
    this.#uid = uid;
    this.#last = last;
    this.#failures = documents.failures;
  }

  /** A commit was lost since, maybe with a write of this outbox: only opening it again tells the truth. */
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
      void this.#documents.alongside(`refused ${this.#id} ${number}`, () => {
        this.#statements.refused.run(this.#id, number, error);
        this.#statements.forgetAnswers.run(this.#id, number - REFUSALS_KEPT);
      });
    }
    return this.#documents.alongside(`outbox ${this.#id}`, () =>
      this.#statements.executed.run(this.#id, this.#uid, number),
    );
  }

  /** What was said about an earlier write. */
  answer(number: number): CloudErrorCode | null {
    this.#documents.saveNow();
    const refused = this.#statements.answer.get(this.#id, number) as { error: CloudErrorCode } | undefined;
    return refused?.error ?? null;
  }
}
