import { expect, test } from "vitest";
import { Documents, openDatabase, Outboxes } from "./documents/index.ts";
import { forgetPerson } from "./forgetPerson.ts";

test("of a forgotten person nothing stays, others keep theirs", async () => {
  const database = openDatabase(":memory:");
  const documents = new Documents(database, () => 1000);
  const outboxes = new Outboxes(database, documents);
  for (const uid of ["ann", "anna"]) {
    const own = { do: "set", data: { user_id: uid } } as const;
    await documents.put(
      { ...own, path: `users/${uid}`, data: { user_id: uid, following: ["ann", "bob"] } },
      { ...own, path: `users/${uid}/private/data` },
      { ...own, path: `learning_words/${uid} | 好` },
    );
    await outboxes.open(`outbox-${uid}`, uid, 1)!.executed(1, null);
  }
  await forgetPerson("ann", documents, outboxes);

  const tables = database.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all();
  const rows = tables.flatMap(({ name }) => database.prepare(`SELECT * FROM ${String(name)}`).all());
  expect(rows.filter((row) => /\bann\b/.test(JSON.stringify(row)))).toEqual([]);
  expect(documents.read("users/anna")).toEqual({ user_id: "anna", following: ["bob"] });
});
