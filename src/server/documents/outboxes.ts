import type { Value } from "../../cloud/documents.ts";
import type { CloudErrorCode } from "../../cloud/errors.ts";
import { sum } from "../../rules/lists.ts";
import type { Documents } from "./documentStore.ts";
import type { Database } from "./sqlite.ts";

const TABLES = `
  CREATE TABLE IF NOT EXISTS outboxes(id TEXT PRIMARY KEY, uid TEXT NOT NULL, last INTEGER NOT NULL) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS outboxes_by_person ON outboxes(uid);
  CREATE TABLE IF NOT EXISTS answers(outbox TEXT, number INTEGER, answer TEXT, PRIMARY KEY(outbox, number)) WITHOUT ROWID;
`;

/** So many answers are remembered for each phone. One that misses more of them learns it from the documents. */
const ANSWERS_KEPT = 1000;
/** More phones than a person has, and browsers that forget theirs. With the next one all others begin anew. */
const MOST_OUTBOXES = 50;

/** What was said about an action: why it was refused, or what its function replied. */
export type ActionResult = readonly [error: CloudErrorCode | null, reply?: Value];

const statements = (database: Database) => ({
  outbox: database.prepare("SELECT uid, last FROM outboxes WHERE id = ?"),
  count: database.prepare("SELECT count(*) AS count FROM outboxes WHERE uid = ?"),
  executed: database.prepare("INSERT OR REPLACE INTO outboxes VALUES (?, ?, ?)"),
  answered: database.prepare("INSERT OR REPLACE INTO answers VALUES (?, ?, ?)"),
  answer: database.prepare("SELECT answer FROM answers WHERE outbox = ? AND number = ?"),
  forgetAnswers: database.prepare(
    "DELETE FROM answers WHERE outbox = ? AND number < ? RETURNING octet_length(answer) AS size",
  ),
  forgetAllAnswers: database.prepare(
    `DELETE FROM answers WHERE outbox IN (SELECT id FROM outboxes WHERE uid = ?)
     RETURNING octet_length(answer) AS size`,
  ),
  forget: database.prepare("DELETE FROM outboxes WHERE uid = ?"),
});

const sizeOfAll = (deleted: readonly unknown[]) =>
  sum((deleted as { size: number }[]).map(({ size }) => size));

/**
 * Makes writes idempotent: knows which actions of a phone were executed. The number is saved in the same transaction as
 * a write, so what is sent again after a break is never executed twice.
 */
export class Outboxes {
  /** Their functions are running. Nobody may open them before their end, or these would run twice. */
  readonly busy = new Set<string>();
  readonly #documents: Documents;
  readonly #statements: ReturnType<typeof statements>;

  constructor(database: Database, documents: Documents) {
    this.#documents = documents;
    database.exec(TABLES);
    this.#statements = statements(database);
  }

  /** null: the outbox belongs to somebody else. `first` is the oldest action that the phone still holds. */
  open(id: string, uid: string, first: number): PhoneOutbox | null {
    this.#documents.saveNow();
    const outbox = this.#statements.outbox.get(id) as { uid: string; last: number } | undefined;
    if (outbox && outbox.uid !== uid) return null;
    if (!outbox && Number(this.#statements.count.get(uid)?.count) >= MOST_OUTBOXES) this.forget(uid);
    const deletedRows = this.#statements.forgetAnswers.all(id, first);
    if (deletedRows.length > 0) this.#documents.countSize(uid, -sizeOfAll(deletedRows));
    // A server that started again knows nothing of what it did before.
    const last = Math.max(outbox?.last ?? 0, first - 1);
    return new PhoneOutbox(this.#statements, this.#documents, { id, uid, last });
  }

  forget(uid: string) {
    this.#documents.countSize(uid, -sizeOfAll(this.#statements.forgetAllAnswers.all(uid)));
    this.#statements.forget.run(uid);
  }
}

export class PhoneOutbox {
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
  executed(number: number, ...answer: ActionResult): Promise<void> {
    this.#last = number;
    const [error, reply = null] = answer;
    if (error !== null || reply !== null) {
      const text = JSON.stringify(answer);
      this.#documents.countSize(this.#uid, Buffer.byteLength(text));
      void this.#documents.alongside(`answer ${this.#id} ${number}`, () => {
        this.#statements.answered.run(this.#id, number, text);
        const deletedRows = this.#statements.forgetAnswers.all(this.#id, number - ANSWERS_KEPT);
        if (deletedRows.length > 0) this.#documents.countSize(this.#uid, -sizeOfAll(deletedRows));
      });
    }
    return this.#documents.alongside(`outbox ${this.#id}`, () =>
      this.#statements.executed.run(this.#id, this.#uid, number),
    );
  }

  /** What was said about an earlier action. */
  answer(number: number): ActionResult {
    this.#documents.saveNow();
    const row = this.#statements.answer.get(this.#id, number) as { answer: string } | undefined;
    return row ? (JSON.parse(row.answer) as ActionResult) : [null];
  }
}
