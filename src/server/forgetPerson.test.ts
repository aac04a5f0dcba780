import { expect, test } from "vitest";
import { Documents, openDatabase, Outboxes } from "./documents/index.ts";
import { forgetPerson } from "./forgetPerson.ts";
import { startReactions } from "./reactions/index.ts";

test("of a forgotten person nothing stays, others keep theirs", async () => {
  const database = openDatabase(":memory:");
  const documents = new Documents(database, () => 1000);
  const outboxes = new Outboxes(database, documents);
  const reactions = startReactions(documents, (tag) => expect.fail(tag));
  const line = { id: "l1", group_id: "g1", t_simplified: ["早"], t_pinyin: ["zǎo"] };
  const text = { date: "2027-01-31", stable: true, creator: "ann", users: ["anna"], sentences: [line] };
  await documents.put(
    { do: "set", path: "cn_articles_private/t1", data: text },
    { do: "set", path: "cn_articles_private/t2", data: { ...text, creator: "anna", users: ["ann"] } },
  );
  for (const uid of ["ann", "anna"]) {
    const own = { do: "set", data: { user_id: uid } } as const;
    await documents.put(
      { ...own, path: `users/${uid}`, data: { user_id: uid, following: ["ann", "bob"] } },
      { ...own, path: `users/${uid}/private/data` },
      { ...own, path: `learning_words/${uid} | 好` },
    );
    await outboxes.open(`outbox-${uid}`, uid, 1)!.executed(1, null);
  }
  await reactions.settled();
  expect(documents.read("users/ann/articles/private_1")).not.toBeNull();
  await forgetPerson("ann", documents, outboxes);
  await reactions.close();

  const tables = database.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all();
  const rows = tables.flatMap(({ name }) => database.prepare(`SELECT * FROM ${String(name)}`).all());
  expect(rows.filter((row) => /\bann\b/.test(JSON.stringify(row)))).toEqual([]);
  expect(documents.read("users/anna")).toEqual({ user_id: "anna", following: ["bob"] });
});
