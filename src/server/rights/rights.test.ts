/*
 * Puts the same questions to `Rights` as five people: the owner, a user whose uid is the start of
 * hers, an editor, an admin and somebody not signed in. Questions of access go through `who`,
 * which returns the names of those who were not refused, so a table row needs only a path, the
 * document's states and the expected names. The other tests look at what `admitted` leaves of a
 * write and what `withoutHidden` leaves of a document. Stored documents are literals, handed over
 * directly or through small read functions, so nothing has to be set up or cleared between tests.
 */
import { expect, test } from "vitest";
import type { Change, Data } from "../../cloud/documents.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { validQuery } from "../documents/index.ts";
import type { Person } from "../person.ts";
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
/**
 * His uid is the start of Ann's, so a rule that compared paths only up to the uid, without what
 * follows it, would open her documents to him.
 */
const asBob = new Rights(person("an_n"));
const asEditor = new Rights(person("ed", "editor"));
const asAdmin = new Rights(person("root", "admin"));
const asNobody = new Rights(null);

const allowed = (ask: () => void) => {
  try {
    ask();
    return true;
  } catch (error) {
    // Only "permission-denied" counts as a no. Any other error, such as the "resource-exhausted"
    // of `refuseGrown`, fails the test instead of passing for a refusal.
    expect(error).toMatchObject({ code: "permission-denied" });
    return false;
  }
};
/**
 * The order matters: `who` returns names in it, and the expected lists are compared entry by
 * entry.
 */
const EVERYBODY = { ann: asAnn, bob: asBob, editor: asEditor, admin: asAdmin, nobody: asNobody };
/** Who may? */
const who = (ask: (rights: Rights) => void) =>
  Object.entries(EVERYBODY)
    .filter(([, rights]) => allowed(() => ask(rights)))
    .map(([name]) => name);

/**
 * Bob's uid stands in `users`, so he reads this text without owning it, while the editor, who
 * isn't listed, is refused.
 */
const shared = { creator: ANN, users: ["an_n"] };
const byLink = { creator: ANN, visibility: ["privateShared", "shared"] };

// Each row is a path, the document as it stands and who may read it. Where the path itself names
// the owner, the data can be empty or null; elsewhere a field such as `creator` or `userId`
// decides. An inactive text that still has its title stays with its owner and admins, while the
// bare mark `active: false` is open to everybody signed in.
test.each<[string, Data | null, string[]]>([
  [`users/${ANN}/private/data`, {}, ["ann"]],
  [`users/${ANN}/private/teaching/classes/c1/lessons/t1`, {}, ["ann"]],
  [`learning_words/${ANN} | 好`, null, ["ann"]],
  [`cn_articles_user_progress/${ANN}_8031`, {}, ["ann"]],
  [`athena/${ANN}`, {}, ["ann"]],
  [`users/${ANN}`, {}, ["ann", "bob", "editor", "admin"]],
  ["cn_articles_private/t", shared, ["ann", "bob", "admin"]],
  ["cn_articles_private/t", byLink, ["ann", "bob", "editor", "admin"]],
  ["cn_articles_private/t", { creator: ANN }, ["ann", "admin"]],
  ["cn_articles_private/t", { creator: ANN, active: false, title: "茶" }, ["ann", "admin"]],
  ["cn_articles_private/t", { creator: ANN, active: false }, ["ann", "bob", "editor", "admin"]],
  ["app_info/data", {}, ["ann", "bob", "editor", "admin", "nobody"]],
  ["feedback/f", { userId: ANN }, ["ann", "admin"]],
  [`messages/${ANN}/m`, { authorId: "root" }, ["ann", "admin"]],
  [`chats/${ANN}`, {}, ["ann", "admin"]],
  ["shared_rows/t", {}, []],
  ["anything/else", {}, []],
])("%s is read by the right people", (path, data, people) => {
  expect(who((rights) => rights.mayRead(path, data))).toEqual(people);
});

// Each row is a path, the document before and after, and who may make that change. Null before
// means creation. Null after means deletion, which `mayWrite` refuses to everyone, as it then has
// no condition to ask. Counts may rise or gain a day, as from 4 to 5, but not fall to 0.
test.each<[string, Data | null, Data | null, string[]]>([
  [`users/${ANN}`, { name: "a" }, { name: "b" }, ["ann"]],
  [`users/${ANN}`, { avatar: "<svg>" }, { avatar: "<svg>", name: "a" }, ["ann"]],
  [`users/${ANN}`, {}, { avatar: "<svg>" }, []],
  [`users/${ANN}`, {}, { avatar: { a: 1 } }, []],
  [`users/${ANN}`, {}, { avatar: "user_images/ann/1.jpg" }, ["ann"]],
  [`users/${ANN}/private/meta`, {}, { create_remaining: 99 }, []],
  [`users/${ANN}/private/data_summary`, {}, { days_used: [] }, ["ann"]],
  ["words/好", {}, { hsk: 2 }, ["editor", "admin"]],
  ["words/好", {}, { icon: {} }, ["admin"]],
  ["app_info/word_icons", {}, { 好: "" }, ["admin"]],
  ["cn_articles_lessons/1", {}, { active: false }, ["editor", "admin"]],
  ["cn_articles_private/t", shared, { ...shared, users: [] }, ["ann", "admin"]],
  ["cn_articles_private/t", { ...shared, active: false }, { ...shared, active: true }, []],
  [
    "cn_articles_stats/2027-1",
    { hsk1: { read: { 7: 4 } } },
    { hsk1: { read: { 7: 5, 8: 1 } } },
    ["ann", "bob", "editor", "admin"],
  ],
  ["cn_articles_stats/2027-1", { hsk1: { read: { 7: 4 } } }, { hsk1: { read: { 7: 0 } } }, []],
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
  // No `beside` is given, so a condition that looks up another document finds null here.
  expect(who((rights) => rights.mayWrite({ path, before, after }))).toEqual(people);
});

test("notes are taken only for lines that a text has", () => {
  const line = { id: "p_1", t_simplified: ["好"] };
  const texts: Readonly<Record<string, Data>> = {
    "cn_articles_private/p": { sentences: [line] },
    "cn_articles_private/gone": { sentences: [line], active: false },
    "cn_articles_lessons/8031": { t_simplified: ["好"], pinyin: "hǎo" },
  };
  // The path is by default made of both ids, so "p" and "p_1" give "p_p_1"; the third argument
  // breaks that match. One person who gets through is enough for true.
  const mayNote = (article_id: string, sentence_id: string, path = `${article_id}_${sentence_id}`) =>
    who((rights) =>
      rights.mayWrite(
        { path: `cn_articles_issues/${path}`, before: null, after: { article_id, sentence_id } },
        (text) => texts[text] ?? null,
      ),
    ).length > 0;
  expect([mayNote("p", "p_1"), mayNote("8031", "8031_1")]).toEqual([true, true]);
  // In turn: a line that the text lacks, a path that disagrees with the ids, a text that is
  // inactive, and a text that doesn't exist.
  const madeUp = [mayNote("p", "p_2"), mayNote("p", "p_1", "p_x"), mayNote("gone", "p_1"), mayNote("q", "")];
  expect(madeUp).toEqual([false, false, false, false]);
});

test("lists are read by the right people, and only those that the app asks for", () => {
  const words = QUERIES.ownWords(ANN);
  const cases: readonly (readonly [unknown, readonly string[]])[] = [
    [words, ["ann"]],
    [QUERIES.supportChats(), ["admin"]],
    [QUERIES.ownClasses(ANN), ["ann"]],
    [QUERIES.lessonsOfClass(ANN, "c"), ["ann"]],
    [QUERIES.ownFamily(ANN), ["ann"]],
    [QUERIES.messages(ANN), ["ann", "admin"]],
    [QUERIES.ownReports(ANN), ["ann", "admin"]],
    [QUERIES.reportsByTab("active"), ["admin"]],
    [QUERIES.peopleBySoughtName("A"), ["ann", "bob", "editor", "admin"]],
    // What anybody could make up.
    [{ ...words, where: [] }, []],
    [{ ...words, where: [...words.where!, ...words.where!] }, []],
    [{ ...words, where: [["user_id", "==", { a: 1 }]] }, []],
    [{ ...words, where: [["level", "==", 1]] }, []],
    [{ ...words, order: ["level", "up"] }, []],
    [{ collection: "cn_articles_private", where: [["creator", "==", ANN]] }, []],
    [{ collection: `messages/${ANN}/x` }, []],
    [{ ...QUERIES.peopleBySoughtName("A"), limit: 1000 }, []],
    [QUERIES.peopleBySoughtName(""), []],
    [
      {
        ...QUERIES.peopleBySoughtName("A"),
        where: [
          ["sought_name", ">=", "A"],
          ["sought_name", "<=", "B"],
        ],
      },
      [],
    ],
    [{ collection: "users", where: [["email", ">=", "m"]], order: ["name", "up"], limit: 10 }, []],
  ];
  for (const [query, people] of cases) {
    // `validQuery` runs inside the callback, so its own refusals must be "permission-denied" too.
    // The query is the message because one test covers all cases.
    expect(
      who((rights) => rights.mayList(validQuery(query))),
      JSON.stringify(query),
    ).toEqual(people);
  }
});

test("who wrote a text is the server's word, also when somebody else changes it", () => {
  const claim = { do: "merge", path: "cn_articles_private/t", data: { creator: "x" }, at: 5 } as const;
  const stamp = (before: Data | null) => asAdmin.admitted(claim, 10, () => before).data;
  // Without a stored document the writer's uid is taken; with one, its creator stays. The "x" that
  // was sent never counts, and `updated` is the 10 of arrival, not the 5 of `at`.
  expect([stamp(null), stamp({ creator: ANN })]).toEqual([
    { creator: "root", updated: 10 },
    { creator: ANN, updated: 10 },
  ]);
  const change = [["creator"], "set", "x"] as const;
  // A field can also be set through `changes`, so the claim has to vanish there as well.
  expect(asAnn.admitted({ ...claim, changes: [change] }, 10, () => null).changes).toEqual([]);
});

test("whoever writes a whole document keeps what only the server writes in it", () => {
  const held = { name: "Anna", topics: ["x"], avatar: "1", followers: ["bob"] };
  const write = { do: "set", path: `users/${ANN}`, data: { name: "Ann", followers: [] }, at: 5 } as const;
  const { data } = asAnn.admitted(write, 10, () => held);
  // `followers` is the server's, so the stored list outlives the empty one that was sent. `avatar`
  // is people's, so a "set" that doesn't mention it removes it.
  expect(data).toMatchObject({ name: "Ann", followers: ["bob"] });
  expect(data).not.toHaveProperty("avatar");
});

test("a phone whose clock runs ahead writes nothing of tomorrow", () => {
  const write = { do: "merge", path: `learning_words/${ANN} | 好`, data: {}, at: 99 } as const;
  // With `at` 99 and `now` 10 the stamp is 10. The owner's id is filled in although the data was
  // empty.
  expect(asAnn.admitted(write, 10, () => null).data).toEqual({ user_id: ANN, updated: 10 });
});

test.each([
  [`users/${ANN}`, { name: "Ann" }, { birthday: "2000-01-01", email: "a@b.c", time_zone: "Europe/Vienna" }],
  ["cn_articles_private/t", { title: "茶", creator: ANN }, { users: ["bob", "eva"], students: ["mia"] }],
])("of %s strangers see only what is meant for them", (path, open, hidden) => {
  const found = { path, data: { ...open, ...hidden } };
  // `withoutHidden` only strips fields and doesn't ask whether somebody may read, so even the
  // person not signed in gets the open part.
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
    rights.admitted(
      { do: "update", path: "feedback/f", data: { messages: [lie] }, changes, at: 5 },
      10,
      () => ({
        userId: ANN,
        created: 3,
      }),
    );
  const own = { text: "Hi", userId: ANN, role: 0, timestamp: 10 };
  // The union is kept with a new signature, but the "set" is dropped: it would replace what others
  // have said.
  expect(said(asAnn, [["messages"], "union", [lie]], [["messages"], "set", [lie]])).toMatchObject({
    data: { userId: ANN, created: 3 },
    changes: [[["messages"], "union", [own]]],
  });
  expect(said(asAnn).data).not.toHaveProperty("messages");
  // Editors sign with role 0, like learners; only admins speak as support.
  expect(said(asEditor, [["messages"], "union", [lie]]).changes).toEqual([
    [["messages"], "union", [{ ...own, userId: "ed" }]],
  ]);
  // For root the claimed uid and role are true, so only the timestamp changes, from 1 to 10.
  expect(said(asAdmin, [["messages"], "union", [lie]]).changes).toEqual([
    [["messages"], "union", [{ ...lie, timestamp: 10 }]],
  ]);
});
