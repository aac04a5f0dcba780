/*
 * Checks how Reactions hands stored changes to reactions, and what the real reactions make of
 * them. Tests of the delivery use small reactions made on the spot; the others mostly start the
 * whole list with startReactions. They write documents, wait for settled and then read what was
 * derived. Each test begins with an empty database in memory, and a second Documents object on
 * that same database plays a restart.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { address } from "../../rules/records/address.ts";
import { drawAvatar } from "../avatars/drawAvatar.ts";
import { Documents, openDatabase, plant, type Database, type Seed } from "../documents/index.ts";
import { startReactions } from "./index.ts";
import { Reactions, type Reaction } from "./reactions.ts";
import { soughtNames } from "./soughtNames.ts";

let database: Database;
let documents: Documents;
/**
 * Throws the reported error on, with the tag as its message, so a test that expects no faults
 * doesn't pass over one.
 */
const failed = (tag: string, error: unknown) => {
  throw new Error(tag, { cause: error });
};

beforeEach(() => {
  database = openDatabase(":memory:");
  // The clock stands one second after the start of 1970. Therefore today is 19700101, and the
  // dates of 2027 in these tests are still to come.
  documents = new Documents(database, () => 1000);
});

test("what was not handled before a stop is handled after it, the rest is not repeated", async () => {
  const handled: string[] = [];
  const reaction: Reaction = {
    name: "test",
    follows: [address("shared_rows/{id}")],
    react: (_, { id }) => void handled.push(id!),
  };
  // Only the first path matches what the reaction follows, so stats/1 must not show up in handled.
  // Both are written before any Reactions object exists.
  await documents.put(
    { do: "set", path: "shared_rows/1", data: {} },
    { do: "set", path: "stats/1", data: {} },
  );
  const reactions = new Reactions(documents, [reaction], failed);
  await documents.put({ do: "set", path: "shared_rows/2", data: {} });
  await reactions.settled();
  expect(handled).toEqual(["1", "2"]);
  // Not awaited, so saveNow has to store it before the close. Row 3 must then be handled once, on
  // whichever side of the restart.
  void documents.put({ do: "set", path: "shared_rows/3", data: {} });
  documents.saveNow();
  await reactions.close();
  // Written while no reactions run. A deletion is a change like any other, so row 1 comes a second
  // time after the restart.
  await documents.put({ do: "delete", path: "shared_rows/1" });
  const again = new Reactions(new Documents(database, () => 1000), [reaction], failed);
  await again.settled();
  expect(handled).toEqual(["1", "2", "3", "1"]);
});

test("what failed is tried again, over a restart too, and holds up nobody else", async () => {
  // Only the timers are replaced, so the waits before another try can be skipped while promises go
  // on as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const faults: string[] = [];
  const handled: string[] = [];
  let isMended = false;
  const reaction: Reaction = {
    name: "test",
    follows: [address("shared_rows/{id}")],
    react(store, { id }) {
      if (id === "spoiled" && !isMended) throw new Error("spoiled");
      // The disk is full once, which the reaction doesn't wait for.
      if (id === "late" && !faults.includes("late")) {
        // The entry also serves as the mark that the fault has happened, so the next try goes
        // through.
        faults.push("late");
        // This fails without making react throw: the id is still pushed to handled. The run counts
        // as failed all the same, which is why late appears twice after a second.
        void store.alongside("x", () => {
          throw new Error("full");
        });
      }
      handled.push(id!);
    },
  };
  const start = () =>
    new Reactions(new Documents(database, () => 1000), [reaction], (_, error) => faults.push(String(error)));
  const add = (id: string) => documents.put({ do: "set", path: `shared_rows/${id}`, data: {} });
  await Promise.all(["spoiled", "late", "good"].map(add));
  const first = start();
  await first.settled();
  // The row that throws was written first, and the two others are handled nevertheless.
  expect(handled).toEqual(["good", "late"]);
  await vi.advanceTimersByTimeAsync(1000);
  await first.settled();
  expect(handled.filter((id) => id === "late")).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(100_000);
  await first.settled();
  expect(faults.filter((fault) => fault === "Error: spoiled").length).toBeGreaterThan(3);
  await first.close();

  // Emptied in place, because the reaction keeps pushing to this same array.
  handled.length = 0;
  // The first start still has the fault, the second is mended and gets a second of time. Only
  // spoiled may be handled, as good and late were finished before the restart.
  for (const wait of [0, 1000]) {
    isMended = wait > 0;
    const next = start();
    await next.settled();
    await vi.advanceTimersByTimeAsync(wait);
    await next.settled();
    await next.close();
  }
  expect(handled).toEqual(["spoiled"]);
  vi.useRealTimers();
});

const line = {
  id: "l1",
  group_id: "g1",
  t_simplified: ["早", "安"],
  t_pinyin: ["zǎo", "ān"],
  translation: "Morning",
};
const text = { title: "早安", date: "2027-01-31", category: "business", words: ["早"], sentences: [line] };

test("lists of lessons follow the lessons", async () => {
  const reactions = startReactions(documents, failed);
  const lesson = (hsk: number, active = true) =>
    documents.put({ do: "set", path: "cn_articles_lessons/7", data: { ...text, hsk, active } });
  // Shows the lists of levels 1 and 2 side by side. Undefined means that the list was never
  // written, an empty object that its last row was taken out.
  const rows = async () => {
    await reactions.settled();
    return [1, 2].map((level) => documents.read(`app_info/lessons_${level}`)?.["0"]);
  };
  const row = ["1|1|2", "Morning", "20270131", "早", "安"];
  await lesson(1);
  expect(await rows()).toEqual([{ 7: row }, undefined]);
  // Moving to level 2 touches both lists: the row leaves the first and enters the second, where
  // only the second number of its first cell differs.
  await lesson(2);
  expect(await rows()).toEqual([{}, { 7: ["1|2|2", ...row.slice(1)] }]);
  await lesson(2, false);
  expect(await rows()).toEqual([{}, {}]);
});

/**
 * An empty document is enough for somebody to exist here. Whoever has none, like nobody in the
 * next test, gets no list.
 */
const addPeople = (...uids: string[]) =>
  documents.put(...uids.map((uid) => ({ do: "set", path: `users/${uid}`, data: {} }) as const));

test("a text stands in its author's list, and in its readers' lists as long as it is shared", async () => {
  const reactions = startReactions(documents, failed);
  const list = async (uid: string, name = "shared_1") => {
    await reactions.settled();
    return documents.read(`users/${uid}/articles/${name}`)?.["0"];
  };
  const path = "cn_articles_private/p1";
  await addPeople("ann", "bob");
  const shared = { ...text, creator: "ann", stable: true, users: ["ann", "bob", "nobody"] };
  await documents.put({ do: "set", path, data: shared });
  // Ann is among the users of her own text, but an author's text doesn't go to the list of shared
  // ones.
  expect([await list("ann"), await list("nobody"), await list("bob")]).toEqual([
    undefined,
    undefined,
    // Its day is still to come: for others it is from today.
    { p1: expect.arrayContaining(["Morning", "19700101"]) },
  ]);
  await documents.put({ do: "merge", path, data: { users: [] } });
  expect(await list("bob")).toEqual({});
  // The author sees the real day of the text, though it is still to come, and keeps the row when
  // nobody else may read it.
  expect(await list("ann", "private_1")).toEqual({ p1: ["1|1|2", "Morning", "20270131", "早", "安"] });
  await documents.put({ do: "merge", path, data: { active: false } });
  expect(await list("ann", "private_1")).toEqual({});
});

test("of a deleted text only the note is left, also where it was deleted before this was so", async () => {
  const [old, fresh] = ["cn_articles_private/p1", "cn_articles_private/p2"];
  const left = { active: false, creator: "ann", category: "food" };
  const data = { ...text, creator: "ann", stable: true, category: "food", users: ["bob"] };
  // The first text was marked as deleted with all its content still there, and the third was
  // emptied but kept its notes. Both are stored before the reactions start, so they have to be
  // found then.
  await documents.put(
    { do: "set", path: old, data: { ...data, active: false } },
    { do: "set", path: fresh, data },
    { do: "set", path: "told_readers/p2", data: { readers: ["bob"] } },
    { do: "set", path: "cn_articles_issues/p2_l1", data: { simplified: "早安" } },
    // The server stopped when this one was emptied.
    { do: "set", path: "cn_articles_private/p3", data: left },
    { do: "set", path: "cn_articles_issues/p3_l1", data: { simplified: "早安" } },
  );
  const reactions = startReactions(documents, failed);
  await reactions.settled();
  const deletion = { do: "merge", path: fresh, data: { active: false }, at: 1000 } as const;
  await documents.write([deletion]);
  await reactions.settled();
  expect([documents.read(old), documents.read(fresh)]).toEqual([left, left]);
  // Besides the texts themselves, the record of readers and the notes have to go, for the text
  // deleted just now as well as for the one left half done.
  expect([...documents.pathsFrom("told_readers/"), ...documents.pathsFrom("cn_articles_issues/")]).toEqual(
    [],
  );
});

test("a text is gone at once, however many notes others have left to it", async () => {
  const path = "cn_articles_private/p1";
  await documents.put({ do: "set", path, data: { ...text, creator: "ann", stable: true } });
  for (let n = 0; n < 300; n++)
    void documents.put({ do: "set", path: `cn_articles_issues/p1_${n}`, data: { simplified: "早安" } });
  const reactions = startReactions(documents, failed);
  await reactions.settled();
  // The 300 notes before the deletion; each save then adds how many are left.
  const left = [300];
  const still: unknown[] = [];
  documents.whenSaved(() => {
    left.push(documents.pathsFrom("cn_articles_issues/").length);
    // As soon as the first notes are missing, the title must be gone too: the text is emptied
    // before its notes are erased. Otherwise it could still be read while the notes go.
    if (left.at(-1)! < 300) still.push(documents.read(path)?.title);
  });
  await documents.put({ do: "merge", path, data: { active: false } });
  await reactions.settled();
  expect([left.at(-1), new Set(still)]).toEqual([0, new Set([undefined])]);
  // In portions.
  expect(Math.max(...left.slice(1).map((notes, index) => left[index]! - notes))).toBeLessThanOrEqual(50);
});

test("strangers can't fill somebody's list of shared texts", async () => {
  const reactions = startReactions(documents, failed);
  await documents.put({ do: "set", path: "users/bob", data: { following: ["friend"] } });
  const share = (creator: string, id: string) =>
    documents.put({
      do: "set",
      path: `cn_articles_private/${id}`,
      data: { ...text, creator, stable: true, users: ["bob"] },
    });
  // Seven strangers take turns, so each shares only eight or nine texts. The limit must therefore
  // hold for strangers together and not just for one of them.
  for (let n = 0; n < 60; n++) await share(`stranger ${n % 7}`, `s${n}`);
  await share("friend", "f");
  await reactions.settled();
  const shared = Object.keys(documents.read("users/bob/articles/shared_1")!["0"] as Data);
  // Fifty texts of strangers stay, and the one from a person whom bob follows still finds room: 50
  // + 1 = 51.
  expect([shared.length, shared.includes("f")]).toEqual([51, true]);
});

test("who has a full list, or gets too much of somebody, keeps no text from the others", async () => {
  const faults: string[] = [];
  let left = 3;
  const ledger = {
    // Whatever goes to eva is refused before left is touched, so her refusals use up none of the
    // three payments.
    pay: (_name: string, _payer: unknown, _size?: number, to?: string) => to !== "eva" && left-- > 0,
  };
  await addPeople("max", "eva", "bob");
  const reactions = startReactions(documents, (_, error) => faults.push(String(error)), ledger);
  // Leaves so little room in the list that another row doesn't fit.
  await documents.put({ do: "set", path: "users/max/articles/shared_1", data: { x: "x".repeat(999_980) } });
  const title = { ...line, t_simplified: Array(90).fill("早") as string[] };
  const data = { ...text, creator: "ann", stable: true, users: ["max", "eva", "bob"], sentences: [title] };
  await documents.put({ do: "set", path: "cn_articles_private/p1", data });
  await reactions.settled();
  const rowOf = (uid: string) => (documents.read(`users/${uid}/articles/shared_1`)?.["0"] as Data)?.p1;
  expect([rowOf("max"), rowOf("eva")]).toEqual([undefined, undefined]);
  // As much of the title as fits into one.
  expect(rowOf("bob")).toHaveLength(3 + 50);
  expect(faults).toEqual([expect.stringContaining("resource-exhausted")]);
  await reactions.close();
});

test("a profile shows what anybody with the link may open, never what chosen people got", async () => {
  const reactions = startReactions(documents, failed);
  const path = "cn_articles_private/p1";
  // The fields are merged into the same text, so later calls need to name only what changes.
  const inProfile = async (fields: Data) => {
    await documents.put({ do: "merge", path, data: fields });
    await reactions.settled();
    return documents.read("users/ann")?.shared_articles;
  };
  await documents.put({ do: "set", path: "users/ann", data: { name: "Ann" } });
  const chosen = { ...text, creator: "ann", stable: true, users: ["bob"], visibility: ["privateShared"] };
  expect(await inProfile(chosen)).toBeUndefined();
  const row = [expect.any(String), "Morning", "20270131", "早", "安"];
  // One open kind of visibility is enough, even beside the one for chosen people. Without it the
  // row is taken out again and the empty object stays.
  expect(await inProfile({ visibility: ["shared", "privateShared"] })).toEqual({ p1: row });
  expect(await inProfile({ visibility: ["privateShared"] })).toEqual({});
  await inProfile({ visibility: ["public"] });
  expect(await inProfile({ active: false })).toEqual({});
});

test("what is deleted while its author is leaving isn't in the profile when they come back", async () => {
  const reactions = startReactions(documents, failed);
  const path = "cn_articles_private/p1";
  const data = { ...text, creator: "ann", stable: true, visibility: ["public"] };
  // Ann has no document under users: her profile lies aside while she is leaving. The row has to
  // be removed there, or it would come back with her.
  await documents.put(
    { do: "set", path: "profiles_aside/ann", data: { shared_articles: { p1: ["1"] } } },
    { do: "set", path, data },
  );
  await reactions.settled();
  expect(documents.read("profiles_aside/ann")).toHaveProperty("shared_articles.p1");
  await documents.put({ do: "merge", path, data: { active: false } });
  await reactions.settled();
  expect(documents.read("profiles_aside/ann")).toEqual({ shared_articles: {} });
});

test("the name of a follower who is gone leaves the notices", async () => {
  const reactions = startReactions(documents, failed);
  const notice = (address: string) => ({ title: "News", body: "", address, date: 5 });
  const path = "users/ann/private/notices";
  // Only the first notice leads to bob. The last one leads to no person at all and has to stay as
  // well.
  const latest = [notice("/person/bob"), notice("/person/eva"), notice("/")];
  await documents.put(
    { do: "set", path: "told_follows/ann", data: { followers: ["bob", "eva"] } },
    { do: "set", path, data: { latest } },
  );
  await documents.put({
    do: "merge",
    path: "told_follows/ann",
    changes: [[["followers"], "remove", ["bob"]]],
  });
  await reactions.settled();
  expect(documents.read(path)).toEqual({ latest: latest.slice(1) });
});

test("a profile shows figures of private documents", async () => {
  const reactions = startReactions(documents, failed);
  const summary = { words_studied: { hsk1: [1, 2, 0, 0, 0], hsk2: [4, 0, 0, 0, 0] } };
  await documents.put({ do: "set", path: "users/ann/private/data_summary", data: summary });
  // The progress names the lesson but no category, so business can only come from the lesson.
  await documents.put({ do: "set", path: "cn_articles_lessons/7", data: { ...text, hsk: 1 } });
  const progress = { user_id: "ann", text_id: "7", completed_date: 900 };
  await documents.put({ do: "set", path: "cn_articles_user_progress/ann_7", data: progress });
  // The figures take more than one step: the completed text is first counted in the private
  // statistics, and the profile is made from these. Waiting once has to cover both.
  await reactions.settled();
  expect(documents.read("users/ann")).toMatchObject({
    user_id: "ann",
    total_words_studied: 7,
    articles_count_by_category: { business: 1 },
    total_articles_completed: 1,
  });
});

test("a new version of the content leaves alone what people wrote", async () => {
  const seed = (version: string, contents: Record<string, number>): Seed => ({
    name: "test",
    version,
    documents: () => Object.entries(contents).map(([id, n]) => ({ path: `shared_rows/${id}`, data: { n } })),
  });
  // Written before the first planting, so this row belongs to somebody although the content has
  // one of the same name.
  await documents.put({ do: "set", path: "shared_rows/mine", data: { n: 0 } });
  await plant(database, documents, seed("1", { mine: 1, old: 1, same: 1, edited: 1, deleted: 1 }));
  await documents.put(
    { do: "merge", path: "shared_rows/edited", data: { n: 5 } },
    { do: "delete", path: "shared_rows/deleted" },
  );
  // Only same is still as it was planted, so it goes from 1 to 2. The rows mine and edited keep 0
  // and 5, deleted doesn't return, old is taken out because this version lacks it, and new is
  // added.
  await plant(database, documents, seed("2", { mine: 2, same: 2, edited: 2, deleted: 2, new: 2 }));
  const found = documents.find({ collection: "shared_rows" }).map(({ path, data }) => [path, data.n]);
  expect(Object.fromEntries(found)).toEqual({
    "shared_rows/mine": 0,
    "shared_rows/same": 2,
    "shared_rows/edited": 5,
    "shared_rows/new": 2,
  });
});

test("awards follow from what any phone tells, and a streak counts that began and broke in a tunnel", async () => {
  const reactions = startReactions(documents, failed);
  // Ten words on each of 31 days in a row. The next day told of is 2027-01-31 with 3 words, so
  // this streak is over when the server first hears of it.
  const days = Object.fromEntries(
    Array.from({ length: 31 }, (_, index) => [`2026-12-${String(index + 1).padStart(2, "0")}`, [10, 0]]),
  );
  const awards = async () => {
    await reactions.settled();
    const { awards_progress: progress = {} } = documents.read("users/ann") ?? {};
    return Object.entries(progress as Record<string, Data>).map(([id, { completed }]) => [id, completed]);
  };
  // The usage of 3600 seconds makes one full hour. The entry whose value isn't a number must
  // neither stop the sum nor change it.
  await documents.put(
    {
      do: "set",
      path: "users/ann/private/progress",
      data: { day_progress: { ...days, "2027-01-31": [3, 0] } },
    },
    { do: "set", path: "athena/ann", data: { usage: { "2027-01-31T10:00:00": 3600, spoiled: "?" } } },
  );
  expect(await awards()).toEqual([
    ["67", [true, false, false, false, false]],
    ["68", [true, true, ...Array.from({ length: 8 }, () => false)]],
  ]);
  // The last lesson of a section, and of its topic, in a week long past.
  const path = "users/ann/private/data_summary";
  // Five lessons done and none open, so section 4 is complete. One change brings two awards, and
  // the earlier ones may stand beside them.
  const data = { learning_path_progress: { "2026_50": { hsk1: { 4: [5, 0] } } } };
  await documents.put({ do: "merge", path, data });
  expect(await awards()).toContainEqual(["26", [true]]);
  expect(await awards()).toContainEqual(["70", [true, false, false, false]]);
});

test("a reaction that is new looks at all documents, without holding up the start", async () => {
  const paths = Array.from({ length: 2500 }, (_, n) => `shared_rows/${n}`);
  await documents.put(...paths.map((path) => ({ do: "set", path, data: {} }) as const));
  const seen = new Set<string>();
  const reaction: Reaction = {
    name: "new",
    follows: [address("shared_rows/{id}")],
    react: (_, __, path) => void seen.add(path),
  };
  const reactions = new Reactions(documents, [reaction], failed);
  // Checked without any await after the constructor: looking through the 2500 documents must not
  // have begun by then.
  expect(seen.size).toBe(0);
  await reactions.settled();
  expect(seen.size).toBe(2500);
  await reactions.close();
  // The same name on the same database: that all documents were looked at is remembered, so react
  // must not be called even once.
  await new Reactions(documents, [{ ...reaction, react: () => expect.fail("again") }], failed).settled();
});

test("people are found by their names in either script", async () => {
  await documents.put({ do: "set", path: "users/mei", data: { name: "陳美玲 Mei" } });
  const simplify = (name: string) => name.replace("陳", "陈");
  await new Reactions(documents, [soughtNames(simplify)], failed).settled();
  // The sought name is in lower case as well as in the other script, so Mei becomes mei.
  expect(documents.read("users/mei")).toMatchObject({ sought_name: "陈美玲 mei" });
});

test("a profile that holds a drawing names the choice instead, and loses what somebody made up", async () => {
  const drawing = drawAvatar("older adult_7");
  await documents.put(
    { do: "set", path: "users/ann", data: { avatar: drawing } },
    { do: "set", path: "users/eve", data: { avatar: "<svg><use/></svg>", name: "Eve" } },
  );
  // The drawings were stored before the start. The one that drawAvatar makes is traced back to its
  // choice, and the other matches none, so its field goes while the name stays.
  await startReactions(documents, failed).settled();
  expect([documents.read("users/ann"), documents.read("users/eve")]).toEqual([
    { avatar: "older adult_7" },
    { name: "Eve" },
  ]);
});
