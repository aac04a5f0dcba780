import { beforeEach, describe, expect, test } from "vitest";
import type { Comparison, Data, Query, Value, Write } from "../../cloud/documents.ts";
import { arranged, matches } from "../../cloud/match.ts";
import { LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import { Documents, type Commit } from "./documentStore.ts";
import { selection } from "./querySql.ts";
import { openDatabase, type Database } from "./sqlite.ts";

let now = 100;
let database: Database;
let documents: Documents;
let commits: Commit[];

function open() {
  documents = new Documents(database, () => now);
  commits = [];
  documents.whenSaved((commit) => commits.push(commit));
}

beforeEach(() => {
  now = 100;
  database = openDatabase(":memory:");
  open();
});

const write = (kind: Write["do"], path: string, at: number, data?: Data): Write => ({
  do: kind,
  path,
  at,
  ...(data && { data }),
});

test("the writes of one turn make one commit", async () => {
  const counted: Write = { ...write("merge", "a/1", 50), changes: [[["n"], "inc", 1]] };
  await Promise.all([
    documents.write([write("set", "a/1", 40, { n: 1 })]),
    documents.write([counted]),
    documents.write([counted, write("set", "a/2", 40, {})]),
  ]);
  expect(commits).toMatchObject([
    {
      v: 1,
      changes: [
        { path: "a/1", before: null, after: { n: 3 } },
        { path: "a/2", before: null, after: {} },
      ],
    },
  ]);
});

test("a refused message leaves nothing behind", async () => {
  const refused = [write("set", "a/1", 40, {}), write("update", "a/2", 40, {})];
  expect(() => documents.write(refused)).toThrow("not-found");
  const judge = ({ path }: { path: string }) => {
    if (path === "a/2") throw new Error("not yours");
  };
  const judged = [write("set", "a/1", 40, {}), write("set", "a/2", 40, {})];
  expect(() => documents.write(judged, judge)).toThrow("not yours");
  documents.saveNow();
  expect([documents.read("a/1"), commits, documents.v]).toEqual([null, [], 0]);
});

test("one message holds up nobody: many changes are quick, and there is an end to its work", async () => {
  // Takes minutes where each change copies the document.
  const counts = Array.from({ length: 9000 }, (_, n) => [[`f${n}`], "inc", 1] as const);
  await documents.write([{ ...write("merge", "a/1", 50), changes: counts }]);
  expect(Object.keys(documents.read("a/1")!)).toHaveLength(9000);

  const noise = "x".repeat(900_000);
  const large = (n: number) => documents.write([write("set", `a/large ${n}`, 50, { noise })], () => {});
  await Promise.all([1, 2].map(large));
  const touch = (count: number) =>
    Array.from({ length: count }, (_, n) => write("merge", `a/large ${1 + (n % 2)}`, 60, { n }));
  await documents.write(touch(1), () => {});
  expect(() => documents.write(touch(500), () => {})).toThrow("Too much");
  // The server itself may.
  await documents.write(touch(3));
});

test("a document has an end, however it gets there", async () => {
  const half = "x".repeat(LARGEST_DOCUMENT / 2);
  await documents.write([write("set", "a/1", 50, { half })]);
  expect(() => documents.write([write("merge", "a/1", 60, { other: half })])).toThrow("resource-exhausted");
  expect(documents.read("a/1")).toEqual({ half });
});

test("what others use stays in memory while somebody writes the same again and again", async () => {
  await documents.put({ do: "set", path: "users/bob", data: { name: "Bob" } });
  const held = documents.read("users/bob");
  const data = { text: "x".repeat(100_000) };
  for (let n = 0; n < 50; n++) {
    await documents.put({ do: "set", path: "users/ann/private/data", data: { ...data, n } });
  }
  expect(documents.read("users/bob")).toBe(held);
});

describe("a late write", () => {
  test("changes only what nobody changed since", async () => {
    await documents.write([write("merge", "a/1", 50, { new: 5, other: 5 })]);
    await documents.write([write("merge", "a/1", 40, { new: 4, more: 4 })]);
    open();
    await documents.write([write("set", "a/1", 45, { new: 1, set: 1 })]);
    expect(documents.read("a/1")).toEqual({ new: 5, other: 5, set: 1 });
  });

  test("does not bring back what was deleted, nor delete what is newer", async () => {
    await documents.write([write("set", "a/1", 40, { n: 1 })]);
    await documents.write([write("delete", "a/1", 50)]);
    await documents.write([write("merge", "a/1", 45, { n: 2 })]);
    expect(documents.read("a/1")).toBeNull();
    await documents.write([write("set", "a/1", 60, { n: 3 })]);
    await documents.write([write("delete", "a/1", 55)]);
    expect(documents.read("a/1")).toEqual({ n: 3 });
  });

  test("is none because the server's clock was set back", async () => {
    await documents.write([write("merge", "a/1", 90, { n: 1 })]);
    now = 50;
    await documents.write([write("merge", "a/1", 49, { n: 2 })]);
    expect(documents.read("a/1")).toEqual({ n: 2 });
  });

  test("from a clock that runs ahead does not lock a field", async () => {
    await documents.write([write("set", "a/1", 1e15, { n: 1 })]);
    now = 101;
    await documents.write([write("merge", "a/1", 101, { n: 2 })]);
    expect(documents.read("a/1")).toEqual({ n: 2 });
  });
});

test("the database finds, counts and orders exactly what `matches` does", async () => {
  const values: Value[] = [
    null,
    true,
    false,
    0,
    1,
    2.5,
    -1,
    "",
    "0",
    "a",
    "b",
    "[]",
    [],
    ["a"],
    [1, "b"],
    {},
  ];
  // One collection with an index of its own for the field, one without, and one with lists.
  for (const [collection, field] of [
    ["things", "field"],
    ["learning_words", "user_id"],
    ["families", "family_users"],
  ] as const) {
    const contents: Data[] = [...values.map((value) => ({ [field]: value })), {}];
    const all = contents.map((data, index) => ({ path: `${collection}/${index}`, data }));
    await documents.write(all.map(({ path, data }) => write("set", path, 50, data)));
    const plain = values.filter((value) => typeof value !== "object");
    const conditions: [string, Comparison, Value][] = [
      ...(["==", "<=", ">", ">="] as const).flatMap((comparison) =>
        plain.map((value): [string, Comparison, Value] => [field, comparison, value]),
      ),
      ...(collection === "families" ? [[field, "has", "a"] as [string, Comparison, Value]] : []),
    ];
    for (const condition of conditions) {
      const query: Query = { collection, where: [condition] };
      const expected = arranged(
        query,
        all.filter(({ path, data }) => matches(query, path, data)),
      );
      expect(documents.find(query), JSON.stringify(query)).toEqual(expected);
      expect(documents.count(query), JSON.stringify(query)).toBe(expected.length);
    }
    expect(
      documents.find({ collection, where: [[field, ">", 0]], order: [field, "down"], limit: 1 }),
    ).toEqual([{ path: `${collection}/5`, data: { [field]: 2.5 } }]);
  }
});

test.each<[string, Query, string]>([
  [
    "people by name",
    { collection: "users", where: [["sought_name", ">=", "an"]], limit: 10 },
    "docs_users_sought_name",
  ],
  ["what is due", { collection: "reminders", where: [["due", "<=", 5]] }, "docs_reminders_due"],
  [
    "own words",
    { collection: "learning_words", where: [["user_id", "==", "ann"]] },
    "docs_learning_words_user_id",
  ],
  ["everybody", { collection: "users", limit: 10 }, "docs_by_collection"],
])("%s: the database looks in the right index", (_, query, index) => {
  const { text, values } = selection(query);
  const plan = database.prepare(`EXPLAIN QUERY PLAN SELECT path FROM docs ${text}`).all(...values);
  expect(JSON.stringify(plan)).toContain(index);
});

test("a query by a list's item sees who was added and taken out", async () => {
  const shared: Query = { collection: "cn_articles_private", where: [["users", "has", "u1"]] };
  await documents.put({
    do: "set",
    path: "cn_articles_private/a",
    data: { users: ["u1", "u1", "u2", "\ud800", "\ud801"] },
  });
  expect(documents.count(shared)).toBe(1);
  await documents.put({ do: "merge", path: "cn_articles_private/a", data: { users: ["u2"] } });
  expect(documents.find(shared)).toEqual([]);
});

test("a list that is indexed from now on is found in documents that were there before", async () => {
  const path = "cn_articles_private/old";
  await documents.put({ do: "set", path, data: { users: ["ann", 5, "ann"] } });
  database.exec("DELETE FROM members; UPDATE meta SET value = '[]' WHERE name = 'lists'");
  const query: Query = { collection: "cn_articles_private", where: [["users", "has", "ann"]] };
  const opened = new Documents(database, () => 1000);
  expect(opened.find(query).map((found) => found.path)).toEqual([path]);
});

test("catching up brings what changed since", async () => {
  await documents.put(
    { do: "set", path: "shared_rows/1", data: { n: 1 } },
    { do: "set", path: "shared_rows/2", data: { n: 2 } },
  );
  const seen = documents.v;
  await documents.put(
    { do: "merge", path: "shared_rows/2", data: { n: 3 } },
    { do: "set", path: "stats/1", data: {} },
  );
  const changed = [{ path: "shared_rows/2", data: { n: 3 } }];
  expect(documents.changedSince({ collection: "shared_rows" }, seen)).toEqual(changed);
  expect(documents.readSince("shared_rows/2", seen)).toEqual({ data: { n: 3 }, isNew: true });
  expect(documents.readSince("shared_rows/1", seen)).toEqual({ data: { n: 1 }, isNew: false });
});

test("each start begins an epoch, and names the last ones with their last commits", async () => {
  const { epoch } = documents;
  await documents.put({ do: "set", path: "stats/1", data: {} });
  open();
  expect(documents.earlierEpochs).toEqual([[epoch, 1]]);
  for (let start = 0; start < 40; start++) open();
  expect(documents.earlierEpochs).toHaveLength(30);
  expect(documents.earlierEpochs.map(([named]) => named)).not.toContain(documents.epoch);
});

test("edits lie over computed documents", async () => {
  documents.compute("words", {
    read: (id) => (id === "好" ? { simplified: "好", rank: 1 } : null),
  });
  await documents.write([write("update", "words/好", 50, { icon: "👍" })]);
  const word = { simplified: "好", rank: 1, icon: "👍" };
  expect(documents.read("words/好")).toEqual(word);
  expect(commits[0]!.changes[0]!.before).toEqual({ simplified: "好", rank: 1 });
  expect(() => documents.write([write("update", "words/坏", 50, {})])).toThrow("not-found");
});

test("a full disk is told, and later writes go on", async () => {
  database.exec("PRAGMA max_page_count = 60");
  const text = "x".repeat(400_000);
  await expect(documents.write([write("set", "a/1", 50, { text })])).rejects.toMatchObject({
    code: "unavailable",
  });
  expect([documents.read("a/1"), documents.v, commits]).toEqual([null, 0, []]);
  await documents.write([write("set", "a/1", 50, { text: "short" })]);
  expect(documents.v).toBe(1);
});

test("what a message adds is counted once, also when several change a document in one turn", async () => {
  let size = 0;
  const say = (...writes: Write[]) => documents.write(writes, undefined, (more) => (size += more));
  void say(write("set", "a/1", 50, { text: "x".repeat(1000) }));
  await say(write("merge", "a/1", 60, { n: 1 }));
  expect(size).toBeGreaterThan(1000);
  expect(size).toBeLessThan(1300);
  await say(write("delete", "a/1", 70));
  expect(size).toBeLessThan(100);
});

test("words that hold a long text in place of a level count together, and none of the texts is sorted", async () => {
  const level = "茶".repeat(20_000);
  for (let n = 0; n < 500; n++)
    void documents.put({
      do: "set",
      path: `learning_words/ann | ${n}`,
      data: { user_id: "ann", level: `${n}${level}` },
    });
  void documents.put({ do: "set", path: "learning_words/ann | 茶", data: { user_id: "ann", level: 3 } });
  expect(documents.countAlike("learning_words", "ann")).toEqual([
    { count: 500, fields: {} },
    { count: 1, fields: { level: 3 } },
  ]);
});

test("what was once counted in characters is taken back in characters, and counts in bytes once it changes", async () => {
  const path = "users/ann/private/info";
  const keep = (text: string) => documents.put({ do: "set", path, data: { text } });
  await keep("茶".repeat(1000));
  // As it was left then.
  database.exec("UPDATE shares SET size = 1200; DELETE FROM meta WHERE name = 'in characters'");
  open();
  await keep("茶".repeat(2000));
  expect(Math.round(documents.sizeOf("ann") / 1000)).toBe(6);
  open();
  await keep("茶".repeat(1000));
  expect(Math.round(documents.sizeOf("ann") / 1000)).toBe(3);
});
