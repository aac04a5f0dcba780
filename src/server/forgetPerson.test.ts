import { expect, test, vi } from "vitest";
import { COLLECTIONS } from "./collections/table.ts";
import { Documents, openDatabase, Outboxes, type Database } from "./documents/index.ts";
import { endAccount, forgetRest } from "./forgetPerson.ts";
import { startReactions } from "./reactions/index.ts";

const others = {
  files: { forgetPerson: async () => {} },
  connections: { end() {} },
  notices: { notifySoon() {} },
};

function aStorage() {
  const database = openDatabase(":memory:");
  const documents = new Documents(database, () => 1000);
  return { database, documents, outboxes: new Outboxes(database, documents), ...others };
}

/** What any table of the database says of Ann. */
function tracesOfAnn(database: Database) {
  const tables = database.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all();
  const rows = tables.flatMap(({ name }) => database.prepare(`SELECT * FROM ${String(name)}`).all());
  return rows.filter((row) => /\bann\b/.test(JSON.stringify(row)));
}

// Fails for a new line in the table of rights? Say there whose document it is: `owner`, `partOf` or "{uid}".
test("deleting a person reaches every collection that holds something of people", async () => {
  const { database, documents, outboxes } = aStorage();
  const personal = COLLECTIONS.filter(({ owner }) => owner !== null);
  const pathsOf = (uid: string) =>
    personal.map(({ of }) => of.address.replace("{uid}", uid).replaceAll(/\{\w+\}/g, `x-${uid}`));
  for (const uid of ["ann", "anna"]) {
    for (const [index, path] of pathsOf(uid).entries()) {
      const { owner, people = [] } = personal[index]!;
      const lists = people.map((field) => [field, ["ann", "anna"]]);
      const data = { ...(owner && { [owner]: uid }), ...Object.fromEntries(lists) };
      void documents.put({ do: "set", path, data });
    }
  }
  await endAccount("ann", { documents, outboxes, ...others });
  expect(tracesOfAnn(database)).toEqual([]);
  expect(pathsOf("anna").filter((path) => documents.read(path) === null)).toEqual([]);
});

test("of a forgotten person nothing stays, others keep theirs", async () => {
  const { database, documents, outboxes } = aStorage();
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
    await outboxes.open(`outbox-${uid}`, uid, 1)!.executed(1, null, "done");
    const word = `learning_words/${uid} | 离婚`;
    await documents.put({ ...own, path: word });
    await documents.put({ do: "delete", path: word });
  }
  await reactions.settled();
  expect(documents.read("users/ann/articles/private_1")).not.toBeNull();
  await endAccount("ann", { documents, outboxes, ...others });
  await reactions.settled();
  await reactions.close();

  expect(tracesOfAnn(database)).toEqual([]);
  expect(documents.read("users/anna")).toEqual({ user_id: "anna", following: ["bob"] });
});

test("a server that stopped while it forgot somebody goes on", async () => {
  const { database, ...storage } = aStorage();
  const words = Array.from({ length: 120 }, (_, n) => `learning_words/ann | ${n}`);
  await storage.documents.put(...words.map((path) => ({ do: "set", path, data: {} }) as const));
  const erase = vi.spyOn(storage.documents, "erase").mockRejectedValue(new Error("stopped"));
  await expect(endAccount("ann", storage)).rejects.toThrow("stopped");
  erase.mockRestore();
  await forgetRest(storage);
  expect(tracesOfAnn(database)).toEqual([]);
});

test("what goes while somebody is taken out of it stays away", async () => {
  const { documents, outboxes } = aStorage();
  const followed = Array.from({ length: 60 }, (_, n) => `profiles_aside/friend ${n}`);
  for (const path of followed) await documents.put({ do: "set", path, data: { followers: ["ann"] } });
  const last = followed.at(-1)!;
  documents.whenSaved(({ changes }) => {
    // The friend comes back.
    if (changes.some(({ path }) => path === followed[0])) void documents.erase([last]);
  });
  await endAccount("ann", { documents, outboxes, ...others });
  expect([documents.read(followed[0]!), documents.read(last)]).toEqual([{ followers: [] }, null]);
});

test("long documents of somebody who leaves go a few at a time: others have their turns between", async () => {
  const { documents, outboxes } = aStorage();
  const words = Array.from({ length: 30_000 }, (_, n) => `a long word ${n}`);
  for (let month = 0; month < 20; month++)
    await documents.put({ do: "set", path: `users/ann/cn_user_progress_words/${month}`, data: { words } });
  let most = 0;
  documents.whenSaved(({ changes }) => (most = Math.max(most, changes.length)));
  await endAccount("ann", { documents, outboxes, ...others });
  expect(documents.pathsFrom("users/ann/")).toEqual([]);
  expect(most).toBeLessThan(15);
});

test("many who leave together do it one after the other, with pauses for everybody else", async () => {
  const storage = aStorage();
  // Whatever the machine, all work takes its time.
  let clock = performance.now();
  vi.spyOn(performance, "now").mockImplementation(() => clock++);
  let pauses = 0;
  const others = () => {
    pauses++;
    next = setImmediate(others);
  };
  let next = setImmediate(others);
  await Promise.all(Array.from({ length: 50 }, (_, n) => endAccount(`guest-${n}`, storage)));
  clearImmediate(next);
  vi.restoreAllMocks();
  expect(pauses).toBeGreaterThan(100);
});
