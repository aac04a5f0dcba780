import { inflateRawSync } from "node:zlib";
import { beforeEach, describe, expect, test, vi } from "vitest";
import type { Data, Value } from "../../cloud/documents.ts";
import type { FrameFromApp, FrameFromServer } from "../../cloud/protocol.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { Documents, openDatabase, Outboxes, type Database } from "../documents/index.ts";
import { Disk, Ledger, payerOf } from "../limits/index.ts";
import type { Person } from "../person.ts";
import { AppConnection, type SocketNeeds } from "./appConnection.ts";
import { Connections } from "./connections.ts";

let database: Database;
let documents: Documents;
let connections: Connections;
let needs: SocketNeeds;
let faults: string[];

const person = (uid: string, role: Person["role"] = "user"): Person => ({
  uid,
  email: `${uid}@example.org`,
  verified: true,
  role,
  guest: false,
  since: 0,
});

beforeEach(() => {
  database = openDatabase(":memory:");
  documents = new Documents(database, () => 1000);
  connections = new Connections();
  documents.whenSaved(connections.passOn);
  faults = [];
  const ledger = new Ledger(() => 1000);
  needs = {
    documents,
    outboxes: new Outboxes(database, documents),
    ledger,
    disk: new Disk(ledger, documents.sizeOf, () => 1000),
    callFunction: async (who, name, argument) => [who.uid, name, argument as Value],
    now: () => 1000,
    reportError: (tag, error) => faults.push(`${tag}: ${String(error)}`),
  };
});

const aLine = (who: Person | null) => ({
  payer: payerOf(who, "10.0.0.1"),
  leave: () => {},
  keep: () => {},
  whenRead: () => {},
});

/** An open app: says frames and keeps what it hears. */
function connect(who: Person | null, { outbox = `outbox-${who?.uid}`, first = 1 } = {}) {
  const heard: FrameFromServer[] = [];
  let parts: Buffer[] = [];
  const hear = (message: string | Buffer) => {
    if (typeof message !== "string" && message.length > 0) return void parts.push(message);
    const text = typeof message === "string" ? message : String(inflateRawSync(Buffer.concat(parts)));
    parts = [];
    heard.push(JSON.parse(text) as FrameFromServer);
  };
  /** What it shall read before it hears more. */
  let goOn: (() => void) | undefined;
  let isSlow = false;
  let closed: string | null = null;
  const connection = new AppConnection(needs, connections, who, {
    ...aLine(who),
    send(message) {
      hear(message);
      return !isSlow;
    },
    whenRead: (next) => (goOn = next),
    close: (reason) => (closed = reason),
  });
  /** What the server says until the writes of this turn are saved. */
  const sayRaw = async (...frames: string[]) => {
    heard.length = 0;
    for (const frame of frames) connection.hear(frame);
    documents.saveNow();
    // On a busy machine others hear of it some turns later.
    for (let turn = 0; turn < 5; turn++) await new Promise(setImmediate);
    return [...heard];
  };
  const say = (...frames: FrameFromApp[]) => sayRaw(...frames.map((frame) => JSON.stringify(frame)));
  connection.hear(JSON.stringify(["hello", outbox, first, who?.uid ?? null]));
  return {
    say,
    sayRaw,
    /** Since the last time that it said something. */
    heard,
    closed: () => closed,
    hello: heard[0],
    async stopReading() {
      isSlow = true;
      await say(["ping"]);
      heard.length = 0;
    },
    readAgain() {
      isSlow = false;
      goOn?.();
    },
  };
}

/** As large as one gets whose fields all have an end. */
const large = (length: number): Data =>
  Object.fromEntries(Array.from({ length: length / 20_000 }, (_, n) => [`f${n}`, "x".repeat(20_000)]));

const word = (uid: string, text: string) => `learning_words/${uid} | ${text}`;
const set = (number: number, path: string, data: Data, at = 500): FrameFromApp => [
  "write",
  number,
  [{ do: "set", path, data, at }],
];

test("what one phone writes, the other hears, before the writer gets its answer", async () => {
  const phone = connect(person("ann"));
  const tablet = connect(person("ann"), { outbox: "outbox-tablet" });
  const stranger = connect(person("bob"));
  const mine = { collection: "learning_words", where: [["user_id", "==", "ann"]] } as const;
  expect(await tablet.say(["listen", 7, mine, null])).toEqual([["snap", 7, 0, [], 0]]);
  expect(await stranger.say(["listen", 7, mine, null])).toEqual([["error", 7, "permission-denied"]]);

  await phone.say(["listen", 3, word("ann", "好"), null]);
  const heard = await phone.say(set(1, word("ann", "好"), { level: 1, user_id: "bob" }));
  const saved = { path: word("ann", "好"), data: { level: 1, user_id: "ann", updated: 500 } };
  expect(heard).toEqual([
    ["changes", 1, [[3, [saved], []]]],
    ["ack", 1, null],
  ]);
  expect(await tablet.say(["listen", 8, mine, 0])).toEqual([["snap", 8, 1, [saved], 1]]);
  expect(await tablet.say(["listen", 8, mine, 1])).toEqual([["snap", 8, 1, [], 1]]);
});

test("a question is answered with what fits into one piece: long lists are for those who follow them", async () => {
  const words = Array.from({ length: 10 }, (_, n) => word("ann", String(n)));
  const data = { user_id: "ann", ...large(100_000) };
  await documents.put(...words.map((path) => ({ do: "set", path, data }) as const));
  const mine = { collection: "learning_words", where: [["user_id", "==", "ann"]] } as const;
  const phone = connect(person("ann"));
  await phone.say(["query", 1, mine], ["listen", 2, mine, null]);
  await vi.waitFor(() => expect(phone.heard).toHaveLength(2));
  const [answer, followed] = phone.heard;
  expect([answer![2], followed![0]]).toMatchObject([{ length: 5 }, "part"]);
});

test("a document that a phone follows a thousand times is told once", async () => {
  const phone = connect(person("ann"));
  const path = "users/ann/private/data";
  await documents.put({ do: "set", path, data: large(900_000) });
  const listen = Array.from({ length: 999 }, (_, n): FrameFromApp => ["listen", n + 1, path, 1]);
  await phone.say(...listen);
  await phone.say(["write", 1, [{ do: "merge", path, data: { hsk: 1 }, at: 1000 }]]);
  await vi.waitFor(() => expect(phone.heard.map(([kind]) => kind)).toEqual(["changes", "ack"]));
  expect(JSON.stringify(phone.heard).length).toBeGreaterThan(900_000);
  expect(JSON.stringify(phone.heard).length).toBeLessThan(1_000_000);
});

const levelOf = (path: string, level: number) =>
  ({ do: "set", path, data: { level, user_id: "ann" } }) as const;

test("a phone that asks nothing hears of each change", async () => {
  const phone = connect(person("ann"));
  const path = word("ann", "好");
  await phone.say(["listen", 1, path, null]);
  phone.heard.length = 0;
  for (let level = 1; level <= 3; level++) {
    await documents.put(levelOf(path, level));
    await vi.waitFor(() =>
      expect(phone.heard.at(-1)).toMatchObject(["changes", level, [[1, [{ path, data: { level } }], []]]]),
    );
  }
  await documents.put({ do: "delete", path });
  await vi.waitFor(() => expect(phone.heard.at(-1)).toEqual(["changes", 4, [[1, [], [path]]]]));
});

test("what changes while a phone reads is told once, as it is by then, and behind older answers", async () => {
  const phone = connect(person("ann"));
  const mine = { collection: "learning_words", where: [["user_id", "==", "ann"]] } as const;
  const [one, other] = [word("ann", "一"), word("ann", "二")];
  await phone.say(["listen", 1, mine, null]);
  await phone.stopReading();
  for (let level = 1; level <= 50; level++) await documents.put(levelOf(one, level));
  await phone.say(["get", 2, one]);
  for (let level = 51; level <= 60; level++) await documents.put(levelOf(one, level), levelOf(other, level));
  expect(phone.heard).toEqual([]);
  phone.readAgain();
  await vi.waitFor(() => expect(phone.heard).toHaveLength(3));
  expect(phone.heard).toMatchObject([
    ["changes", 50, [[1, [{ data: { level: 60 } }], []]]],
    ["doc", 2, { level: 50 }],
    [
      "changes",
      60,
      [
        [1, [{ path: one }], []],
        [1, [{ path: other }], []],
      ],
    ],
  ]);
});

test("until all is told a phone knows no more than before, and one that misses too much asks anew", async () => {
  const phone = connect(person("ann"));
  const mine = { collection: "learning_words", where: [["user_id", "==", "ann"]] } as const;
  await phone.say(["listen", 1, mine, null]);
  await phone.stopReading();
  const put = (name: string) =>
    documents.put({ do: "set", path: word("ann", name), data: { user_id: "ann", ...large(100_000) } });
  for (const name of ["a", "b", "c"]) await put(name);
  phone.readAgain();
  await vi.waitFor(() =>
    expect(phone.heard.map(([kind, v]) => [kind, v])).toEqual([
      ["changes", 0],
      ["changes", 0],
      ["changes", 3],
    ]),
  );

  await phone.stopReading();
  for (let n = 0; n < 500; n++) void documents.put(levelOf(word("ann", String(n)), 1));
  await documents.saved;
  expect(phone.closed()).toBeNull();
  await documents.put(levelOf(word("ann", "last"), 1));
  expect(phone.closed()).toBe("unavailable");
});

test("who has written too much for today is heard later, refusals and functions included", async () => {
  let left = 1000;
  needs.disk.pay = (_person, _payer, size) => (left -= size) >= 0;
  const phone = connect(person("eve"));
  const name = "x".repeat(500);
  expect(await phone.say(["write", 1, { call: "f", argument: name }])).toEqual([
    ["ack", 1, null, ["eve", "f", name]],
  ]);
  expect(await phone.say(["write", 2, []])).toEqual([["ack", 2, "invalid-argument"]]);
  expect(await phone.say(["call", 3, "f", name])).toEqual([
    ["error", 3, "unavailable", "Too much was said."],
  ]);
  expect([await phone.say(["write", 3, []]), phone.closed()]).toEqual([[], "unavailable"]);
  expect(connect(person("eve")).hello).toMatchObject({ 3: 2 });
});

test("one person can't take all connections: the oldest app makes way", () => {
  const phones = Array.from({ length: 51 }, (_, n) => connect(person("eve"), { outbox: `outbox-${n}` }));
  connect(null);
  expect(phones.map((phone) => phone.closed()).filter(Boolean)).toEqual(["unavailable"]);
  expect(phones[0]!.closed()).toBe("unavailable");
});

test("support hears so much of one person in a day, and answers as much as it likes", async () => {
  needs.ledger.pay = (name) => name !== "messages";
  const say = (who: Person) => connect(who).say(set(1, `messages/ann/${who.uid}`, { message: "Hi!" }));
  expect([await say(person("ann")), await say(person("root", "admin"))]).toEqual([
    [["ack", 1, "resource-exhausted"]],
    [["ack", 1, null]],
  ]);
});

test("a phone that can't be told of a change is left, and the others hear it", async () => {
  const wire = {
    ...aLine(person("ann")),
    send: vi.fn<(text: string | Buffer) => boolean>(() => true),
    close: vi.fn<(reason: string) => void>(),
  };
  const broken = new AppConnection(needs, connections, person("ann"), wire);
  const phone = connect(person("ann"));
  broken.hear(JSON.stringify(["hello", "outbox-broken", 1, "ann"]));
  broken.hear(JSON.stringify(["listen", 1, word("ann", "好"), null]));
  await phone.say(["listen", 1, word("ann", "好"), null]);
  wire.send.mockImplementation(() => {
    throw new RangeError("Invalid string length");
  });
  expect(await phone.say(set(1, word("ann", "好"), { level: 1 }))).toHaveLength(2);
  await vi.waitFor(() => expect(wire.close).toHaveBeenCalledWith("internal"));
  expect(faults).toEqual(["tell: RangeError: Invalid string length"]);
});

describe("an outbox", () => {
  test("delivers each write once, refusals included", async () => {
    const counted = (number: number): FrameFromApp => [
      "write",
      number,
      [{ do: "merge", path: "learning_chars/ann | 好", changes: [[["timesCorrect"], "inc", 1]], at: 5 }],
    ];
    const phone = connect(person("ann"));
    const refused = set(2, "stats/global", {});
    expect(await phone.say(counted(1), refused, counted(4), counted(3))).toEqual([
      ["gap", 2],
      ["ack", 1, null],
      ["ack", 2, "permission-denied"],
      ["ack", 3, null],
    ]);
    const again = connect(person("ann"), { first: 2 });
    expect(phone.closed()).toBe("replaced");
    expect(again.hello).toEqual(["hello", documents.epoch, 1, 3, 1000, "user", true, []]);
    expect(await again.say(refused, counted(3))).toEqual([
      ["ack", 2, "permission-denied"],
      ["ack", 3, null],
    ]);
    expect(documents.read("learning_chars/ann | 好")).toMatchObject({ timesCorrect: 2 });
  });

  test("belongs to one person", async () => {
    const phone = connect(person("ann"), { outbox: "outbox-shared" });
    await phone.say(set(1, word("ann", "a"), {}));
    const other = connect(person("bob"), { outbox: "outbox-shared" });
    expect([other.hello, other.closed()]).toEqual([["error", 0, "permission-denied"], "permission-denied"]);
    expect(phone.closed()).toBeNull();
  });

  test("loses nothing when the disk is full in the middle of its writes", async () => {
    const phone = connect(person("ann"));
    database.exec(
      `PRAGMA max_page_count = ${Number((database.prepare("PRAGMA page_count").get() as Data).page_count) + 5}`,
    );
    const words = Array.from({ length: 400 }, (_, n) => `${"茶".repeat(100)}${n}`);
    const big = set(1, "users/ann/cn_user_progress_words/2027_01", { hsk1: { studied: { 31: words } } });
    // The question in between saves at once, so the next write would come after a lost one.
    const heard = await phone.say(
      big,
      ["query", 1, QUERIES.peopleBySoughtName("x")],
      set(2, word("ann", "b"), {}),
    );
    expect(heard.filter(([kind]) => kind === "ack")).toEqual([]);
    expect(phone.closed()).toBe("unavailable");
    expect(connect(person("ann")).hello).toEqual(["hello", documents.epoch, 0, 0, 1000, "user", true, []]);
  });
});

test("what a damaged disk refuses stays on the phone", async () => {
  const phone = connect(person("ann"));
  vi.spyOn(documents, "readWithText").mockImplementation(() => {
    throw Object.assign(new Error("malformed"), { code: "ERR_SQLITE_ERROR", errcode: 11 });
  });
  expect(await phone.say(["get", 1, word("ann", "a")])).toEqual([["error", 1, "unavailable"]]);
  vi.spyOn(documents, "write").mockImplementation((): never => documents.readWithText("") as never);
  expect(await phone.say(set(1, word("ann", "a"), {}))).toEqual([]);
  expect(phone.closed()).toBe("unavailable");
});

test("a reader whose right to a text ends hears of it, and nothing of the text", async () => {
  const text = "cn_articles_private/t1";
  const author = connect(person("ann"));
  await documents.put({
    do: "set",
    path: text,
    data: { creator: "ann", users: ["bob"], title: "早安" },
    at: 0,
  });
  const reader = connect(person("bob"));
  expect(await reader.say(["listen", 1, text, null])).toMatchObject([["snap", 1, 1, [{ path: text }], 1]]);
  await author.say(["write", 1, [{ do: "merge", path: text, data: { users: [] }, at: 600 }]]);
  expect(await reader.say(["get", 2, text])).toEqual([["error", 2, "permission-denied"]]);
});

test("others see a person without the address, which nobody makes up", async () => {
  await documents.put({ do: "set", path: "users/ann", data: { email: "ann@example.org" }, at: 0 });
  const ann = connect(person("ann"));
  await ann.say(set(1, "users/ann", { name: "Ann", email: "bob@example.org" }));
  const search = QUERIES.peopleByAddress("ann@example.org");
  const [answer] = await connect(person("bob")).say(["query", 1, search]);
  expect(answer).toEqual([
    "docs",
    1,
    [{ path: "users/ann", data: { name: "Ann", user_id: "ann", updated: 500 } }],
  ]);
  expect(await ann.say(["get", 1, "users/ann"])).toMatchObject([["doc", 1, { email: "ann@example.org" }]]);
});

test.each<[string, string, FrameFromServer]>([
  ["no JSON", "[", ["error", 0, "invalid-argument", "The frame is no JSON."]],
  ["no list", "{}", ["error", 0, "invalid-argument", "The frame is no list with a name."]],
  ["an unknown kind", '["dance",1]', ["error", 1, "invalid-argument", "This kind of frame is unknown."]],
  ["no document", '["get",1,"users"]', ["doc", 1, null]],
  ["a link with a slash too many", '["get",1,"shared_profiles/a/b"]', ["doc", 1, null]],
  ["a link that was broken in two", '["listen",1,"users/an\\nn",null]', ["snap", 1, 0, [], 0]],
  [
    "SQL in a field",
    `["query",1,{"collection":"words","where":[["a'--","==",1]]}]`,
    ["error", 1, "permission-denied", "Nobody asks this question."],
  ],
  [
    "a giant",
    `["get",1,"${"x".repeat(1_000_000)}"]`,
    ["error", 0, "resource-exhausted", "The frame is too large."],
  ],
  [
    "a frame that takes long to read",
    `["get",1,[${"[],".repeat(30_000)}0]]`,
    ["error", 0, "resource-exhausted", "The frame has too many parts."],
  ],
  [
    "half a character in a name",
    '["write",1,[{"do":"merge","path":"users/ann","at":1,"data":{"name":"Ann \\ud83d"}}]]',
    ["ack", 1, "invalid-argument"],
  ],
  [
    "a write without its moment",
    '["write",1,[{"do":"set","path":"users/ann/private/a"}]]',
    ["ack", 1, "invalid-argument"],
  ],
  [
    "endless depth",
    `["write",1,[{"do":"set","path":"users/ann","at":1,"data":{"name":${"[".repeat(5000)}${"]".repeat(5000)}}}]]`,
    ["ack", 1, "invalid-argument"],
  ],
])("%s gets a clear answer and leaves nothing behind", async (_, text, answer) => {
  const phone = connect(person("ann"));
  expect(await phone.sayRaw(text)).toEqual([answer]);
  expect([documents.v, faults]).toEqual([0, []]);
});

test("functions know who calls", async () => {
  const argument: Value = { a: 1 };
  expect(await connect(person("ann")).say(["call", 5, "greet", argument])).toEqual([
    ["result", 5, ["ann", "greet", argument]],
  ]);
});

test("people are found by name, but nobody reads through all of them, with new guests neither", async () => {
  const search: FrameFromApp = ["query", 1, QUERIES.peopleBySoughtName("Bob")];
  const found = async (who: Person) => {
    const heard = await connect(who).say(...Array<FrameFromApp>(301).fill(search));
    expect(heard.at(-1)!.slice(0, 3)).toEqual(["error", 1, "resource-exhausted"]);
    return heard.filter(([kind]) => kind === "docs").length;
  };
  let byGuests = 0;
  for (let n = 0; n < 20; n++) byGuests += await found({ ...person(`guest-${n}`), guest: true });
  expect([byGuests, await found(person("ann"))]).toEqual([50, 300]);
});
