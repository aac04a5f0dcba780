import { describe, expect, test } from "vitest";
import type { Change, Data, Query } from "../../cloud/documents.ts";
import type { Person } from "../person.ts";
import { COLLECTIONS } from "../collections/table.ts";
import { Rights } from "./rights.ts";

const person = (uid: string, role: Person["role"] = "user"): Person => ({
  uid,
  verified: true,
  role,
  guest: false,
  since: 0,
});
// Real ids hold "_" and "-" too, and one may begin like another.
const ANN = "an_n-1";
const asAnn = new Rights(person(ANN));
const asBob = new Rights(person("an_n"));
const asEditor = new Rights(person("ed", "editor"));
const asAdmin = new Rights(person("root", "admin"));
const asNobody = new Rights(null);

const allowed = (ask: () => void) => {
  try {
    ask();
    return true;
  } catch (error) {
    expect(error).toMatchObject({ code: "permission-denied" });
    return false;
  }
};
const EVERYBODY = { ann: asAnn, bob: asBob, editor: asEditor, admin: asAdmin, nobody: asNobody };
/** Who may? */
const who = (ask: (rights: Rights) => void) =>
  Object.entries(EVERYBODY)
    .filter(([, rights]) => allowed(() => ask(rights)))
    .map(([name]) => name);

const shared = { creator: ANN, users: ["an_n"] };
const byLink = { creator: ANN, visibility: ["privateShared", "shared"] };

test.each<[string, Data | null, string[]]>([
  [`users/${ANN}/private/data`, {}, ["ann"]],
  [`users/${ANN}/private/teaching/classes/c1/lessons/t1`, {}, ["ann"]],
  [`learning_words/${ANN} | 好`, null, ["ann"]],
  [`cn_articles_user_progress/${ANN}_8031`, {}, ["ann"]],
  [`athena/${ANN}`, {}, ["ann", "admin"]],
  [`users/${ANN}`, {}, ["ann", "bob", "editor", "admin"]],
  ["cn_articles_private/t", shared, ["ann", "bob", "admin"]],
  ["cn_articles_private/t", byLink, ["ann", "bob", "editor", "admin"]],
  ["cn_articles_private/t", { creator: ANN }, ["ann", "admin"]],
  ["app_info/data", {}, ["ann", "bob", "editor", "admin", "nobody"]],
  ["feedback/f", { userId: ANN }, ["ann", "admin"]],
  [`messages/${ANN}/m`, { authorId: "root" }, ["ann", "admin"]],
  [`chats/${ANN}`, {}, ["ann", "admin"]],
  ["shared_rows/t", {}, []],
  ["anything/else", {}, []],
])("%s is read by the right people", (path, data, people) => {
  expect(who((rights) => rights.mayRead(path, data))).toEqual(people);
});

test.each<[string, Data | null, Data | null, string[]]>([
  [`users/${ANN}`, { name: "a" }, { name: "b" }, ["ann"]],
  [`users/${ANN}`, { avatar: "<svg>" }, { avatar: "<svg>", name: "a" }, ["ann"]],
  [`users/${ANN}`, {}, { avatar: "<svg>" }, []],
  [`users/${ANN}`, {}, { avatar: { a: 1 } }, []],
  [`users/${ANN}`, {}, { avatar: "user_images/ann/1.jpg" }, ["ann"]],
  [`users/${ANN}`, { followers: [] }, { followers: ["x"] }, []],
  [`users/${ANN}/private/meta`, {}, { create_remaining: 99 }, []],
  [`users/${ANN}/private/data_summary`, {}, { days_used: [] }, ["ann"]],
  [`users/${ANN}/private/data_summary`, {}, { articles_count_by_category: {} }, []],
  ["words/好", {}, { hsk: 2 }, ["editor", "admin"]],
  ["words/好", {}, { icon: {} }, ["admin"]],
  ["app_info/word_icons", {}, { 好: "" }, ["admin"]],
  ["cn_articles_lessons/1", {}, null, ["editor", "admin"]],
  ["cn_articles_private/t", shared, { ...shared, users: [] }, ["ann", "admin"]],
  [
    "cn_articles_stats/2027-1",
    { hsk1: { read: { 7: 4 } } },
    { hsk1: { read: { 7: 5, 8: 1 } } },
    ["ann", "bob", "editor", "admin"],
  ],
  ["cn_articles_stats/2027-1", { hsk1: { read: { 7: 4 } } }, { hsk1: { read: { 7: 0 } } }, []],
  ["cn_articles_stats/2027-1", {}, { hsk1: { read: { junk: 1 } } }, []],
  ["cn_articles_stats/2027-1", {}, { junk: 1 }, []],
  ["cn_articles_issues/7_1", { simplified: "好" }, { simplified: "junk" }, []],
  ["cn_articles_issues/7_1", { created: 1 }, { created: 2 }, ["ann", "bob", "editor", "admin"]],
  ["cn_articles_private/t", null, { users: Array(101).fill("x") }, []],
  ["stats/global", {}, { total_users: 0 }, []],
  ["feedback/f", { userId: ANN, messages: ["a"] }, { userId: ANN, messages: ["a", "b"] }, ["ann", "admin"]],
  ["feedback/f", { userId: ANN, messages: ["a"] }, { userId: ANN, messages: ["b"] }, []],
  ["feedback/f", { userId: ANN }, { userId: ANN, status: 3 }, ["admin"]],
  ["feedback/f", { userId: ANN }, null, []],
  [`messages/${ANN}/m`, null, { message: "Hi", authorId: "x", date: 1 }, ["ann", "admin"]],
  [`messages/${ANN}/m`, { message: "Hi" }, { message: "No" }, []],
  [`chats/${ANN}`, { seen: {} }, { seen: { [ANN]: 2 } }, ["ann"]],
  [`chats/${ANN}`, { asked: 1 }, { asked: 0 }, []],
])("%s is changed by the right people", (path, before, after, people) => {
  expect(who((rights) => rights.mayWrite({ path, before, after }))).toEqual(people);
});

test("what others read has a length", () => {
  const path = `users/${ANN}`;
  const change = (before: Data | null, after: Data) => () => asAnn.mayWrite({ path, before, after });
  expect(change(null, { name: "A".repeat(60) })).not.toThrow();
  expect(change(null, { name: "A".repeat(61) })).toThrow("too long");
  expect(change(null, { name: Array.from({ length: 30 }, () => "A") })).toThrow("too long");
  const old = "A".repeat(70);
  expect(change({ name: old }, { name: old, avatar: "kid_1" })).not.toThrow();
  expect(change({ name: old }, { name: old.slice(1) })).not.toThrow();
});

test("nobody but editors can fill a document with one field", () => {
  const long = "x".repeat(600_000);
  const endless = COLLECTIONS.flatMap(({ of, lengths = {}, owner, stamps = {} }) => {
    const path = of.address.replace("{uid}", ANN).replaceAll(/\{\w+\}/g, "x");
    const own = owner ? { [owner]: ANN } : {};
    const fields = [...Object.keys({ ...lengths, ...stamps }), "another"];
    return fields
      .filter((field) => field !== owner)
      .filter((field) =>
        [null, own].some((before) =>
          [long, [long], { [ANN]: long }].some((value) => {
            try {
              asAnn.mayWrite({ path, before, after: { ...own, [field]: value } });
              return true;
            } catch {
              return false;
            }
          }),
        ),
      )
      .map((field) => `${of.address}: ${field}`);
  });
  expect(endless).toEqual([]);
});

describe("lists", () => {
  const named = (from: string, to: string): Query["where"] => [
    ["name", ">=", from],
    ["name", "<=", to],
  ];
  test.each<[string, Query, string[]]>([
    ["own words", { collection: "learning_words", where: [["user_id", "==", ANN]] }, ["ann"]],
    ["everybody's words", { collection: "learning_words" }, []],
    ["own classes", { collection: `users/${ANN}/private/teaching/classes` }, ["ann"]],
    ["own texts", { collection: "cn_articles_private", where: [["creator", "==", ANN]] }, ["ann", "admin"]],
    [
      "who reads a shared text",
      {
        collection: "cn_articles_private",
        where: [
          ["id", "==", "t"],
          ["visibility", "has", "shared"],
          ["users", "has", "bob"],
        ],
      },
      ["admin"],
    ],
    ["own chat", { collection: `messages/${ANN}` }, ["ann", "admin"]],
    ["the inbox", { collection: "chats" }, ["admin"]],
    ["own threads", { collection: "feedback", where: [["userId", "==", ANN]] }, ["ann", "admin"]],
    ["everybody's threads", { collection: "feedback", where: [["tabState", "==", "active"]] }, ["admin"]],
    ["all people", { collection: "users", limit: 10 }, []],
    ["all people by a trick", { collection: "users", where: [["name", "!=", "x"]], limit: 10 }, []],
    ["people by birthday", { collection: "users", where: [["birthday", "==", "2000-01-01"]], limit: 1 }, []],
    ["addresses by guessing", { collection: "users", where: [["email", ">", "m"]], limit: 10 }, []],
    ["all people, one after the other", { collection: "users", where: [["name", ">=", "A"]], limit: 10 }, []],
    ["people by no name at all", { collection: "users", where: named("", "\uffff"), limit: 10 }, []],
    ["many people by name", { collection: "users", where: named("A", "A\uffff"), limit: 1000 }, []],
    [
      "people by name",
      { collection: "users", where: named("A", "A\uffff"), limit: 10 },
      ["ann", "bob", "editor", "admin"],
    ],
  ])("%s", (_, query, people) => {
    expect(who((rights) => rights.mayList(query))).toEqual(people);
  });
});

test("who wrote a text is the server's word, also when somebody else changes it", () => {
  const claim = { do: "merge", path: "cn_articles_private/t", data: { creator: "x" }, at: 5 } as const;
  const stamp = (before: Data | null) => asAdmin.stamped(claim, 10, () => before).data;
  expect([stamp(null), stamp({ creator: ANN })]).toEqual([
    { creator: "root", updated: 10 },
    { creator: ANN, updated: 10 },
  ]);
  const change = [["creator"], "set", "x"] as const;
  expect(asAnn.stamped({ ...claim, changes: [change] }, 10, () => null).changes).toEqual([]);
});

test("a phone whose clock runs ahead writes nothing of tomorrow", () => {
  const write = { do: "merge", path: `learning_words/${ANN} | 好`, data: {}, at: 99 } as const;
  expect(asAnn.stamped(write, 10, () => null).data).toEqual({ user_id: ANN, updated: 10 });
});

test.each([
  [`users/${ANN}`, { name: "Ann" }, { birthday: "2000-01-01", email: "a@b.c", time_zone: "Europe/Vienna" }],
  ["cn_articles_private/t", { title: "茶", creator: ANN }, { users: ["bob", "eva"], students: ["mia"] }],
])("of %s strangers see only what is meant for them", (path, open, hidden) => {
  const found = { path, data: { ...open, ...hidden } };
  const seen = Object.entries(EVERYBODY).map(([name, rights]) => [name, rights.withoutHidden(found).data]);
  expect(Object.fromEntries(seen)).toEqual({
    ann: found.data,
    bob: open,
    editor: open,
    admin: found.data,
    nobody: open,
  });
});

test("nobody speaks in another's name, nor as support", () => {
  const lie = { text: "Hi", userId: "root", role: 2, timestamp: 1 };
  const said = (rights: Rights, ...changes: Change[]) =>
    rights.stamped(
      { do: "update", path: "feedback/f", data: { messages: [lie] }, changes, at: 5 },
      10,
      () => ({
        userId: ANN,
        created: 3,
      }),
    );
  const own = { text: "Hi", userId: ANN, role: 0, timestamp: 10 };
  expect(said(asAnn, [["messages"], "union", [lie]], [["messages"], "set", [lie]])).toMatchObject({
    data: { userId: ANN, created: 3 },
    changes: [[["messages"], "union", [own]]],
  });
  expect(said(asAnn).data).not.toHaveProperty("messages");
  expect(said(asEditor, [["messages"], "union", [lie]]).changes).toEqual([
    [["messages"], "union", [{ ...own, userId: "ed" }]],
  ]);
  expect(said(asAdmin, [["messages"], "union", [lie]]).changes).toEqual([
    [["messages"], "union", [{ ...lie, timestamp: 10 }]],
  ]);
});
