import { expect, test } from "vitest";
import { Documents, openDatabase, Outboxes } from "../documents/index.ts";
import { migrateTables } from "./tables.ts";

test("a database from the first day opens, and whoever is leaving is signed out", () => {
  const database = openDatabase(":memory:");
  database.exec(`
    CREATE TABLE shares(who TEXT PRIMARY KEY, size INTEGER NOT NULL, until INTEGER) WITHOUT ROWID;
    INSERT INTO shares VALUES ('ann', 5, NULL), ('10.0.0.1', 7, 1000);
    CREATE TABLE refused(outbox TEXT, number INTEGER, error TEXT);
    INSERT INTO refused VALUES ('outbox', 3, 'permission-denied');
    CREATE TABLE outboxes(id TEXT PRIMARY KEY, uid TEXT NOT NULL, last INTEGER NOT NULL) WITHOUT ROWID;
    INSERT INTO outboxes VALUES ('outbox', 'ann', 3);
    CREATE TABLE identities(provider TEXT, subject TEXT, uid TEXT, PRIMARY KEY(provider, subject)) WITHOUT ROWID;
    CREATE TABLE accounts(
      uid TEXT PRIMARY KEY, email TEXT, email_verified INTEGER, password_hash TEXT, display_name TEXT, role TEXT,
      disabled INTEGER, created INTEGER, deleted_at INTEGER
    ) WITHOUT ROWID;
    INSERT INTO accounts(uid, deleted_at) VALUES ('ann', NULL), ('bob', 9000);
    CREATE TABLE logins(token_hash TEXT PRIMARY KEY, uid TEXT, expires INTEGER, proven INTEGER) WITHOUT ROWID;
    INSERT INTO logins VALUES ('a', 'ann', 9000, 0), ('b', 'bob', 9000, 0);
  `);
  // The second time there is nothing left to do.
  for (let start = 0; start < 2; start++) {
    const documents = new Documents(database, () => 1000);
    const outboxes = new Outboxes(database, documents);
    migrateTables(database);
    expect(outboxes.open("outbox", "ann", 3)?.answer(3)).toEqual(["permission-denied"]);
    expect(["ann", "10.0.0.1"].map(documents.sizeOf)).toEqual([5, 0]);
    expect(database.prepare("SELECT uid FROM logins").all()).toEqual([{ uid: "ann" }]);
    expect(database.prepare("SELECT vouched FROM identities").all()).toEqual([]);
  }
});
