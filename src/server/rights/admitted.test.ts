import { expect, test, vi } from "vitest";
import { applyWrite } from "../../cloud/apply.ts";
import type { Change, Data, Value } from "../../cloud/documents.ts";
import { isCloudError } from "../../cloud/errors.ts";
import { LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import {
  anything,
  flag,
  isData,
  isList,
  list,
  mapOf,
  oneOf,
  switches,
  text,
  whole,
} from "../../rules/records/kinds.ts";
import { field, record } from "../../rules/records/record.ts";
import type { Shape } from "../../rules/records/shape.ts";
import { longest } from "../../rules/testing/largest.ts";
import { COLLECTION_ROWS } from "../collections/patterns.ts";
import { validWrites } from "../documents/index.ts";
import type { Person } from "../person.ts";
import { admittedWrite } from "./admitted.ts";
import { Rights } from "./rights.ts";

const ann: Person = { uid: "ann", verified: true, role: "user", guest: false, since: 0 };
const rights = new Rights(ann);

/** What gets in of a write, without what the server adds. */
function admitted(path: string, data?: Data, ...changes: Change[]) {
  const write = { do: "merge", path, at: 5, ...(data && { data }), changes } as const;
  const { data: { user_id: _, updated: __, ...known } = {}, changes: said } = rights.admitted(
    write,
    10,
    () => null,
  );
  return [known, said];
}

const PROGRESS = "users/ann/private/progress";
const STATISTICS = "users/ann/private/data_summary";

test("what no record knows is left out and noted, the rest of the write stays", () => {
  const log = vi.spyOn(console, "warn").mockImplementation(() => {});
  const profile = { avatar: "kid_2", followers: ["bob"], made_up: { a: 1 }, ["my secret"]: 1 };
  expect(admitted("users/ann", profile, [["streak"], "set", 999], [["avatar"], "set", "kid_1"])).toEqual([
    { avatar: "kid_2" },
    [[["avatar"], "set", "kid_1"]],
  ]);
  const days = { "2027-01-31": ["茶"], yesterday: ["茶"] };
  expect(admitted(PROGRESS, { today_new: days }, [["today_new", "__proto__"], "union", ["茶"]])).toEqual([
    { today_new: { "2027-01-31": ["茶"] } },
    [],
  ]);
  const told = log.mock.calls.flat().join();
  expect(told).toContain('users/{uid} has no place for "made_up"');
  // Whoever makes a name up may have something to hide, and nobody misses what only the server writes.
  expect(told).not.toMatch(/secret|yesterday|followers/);
});

test("phones that say more than today's lose nothing of the rest", () => {
  const lessons = [["articles_completed", "hsk1"], "set", 999] as const;
  const sessions = [["exercise_sessions_completed", "2027-5"], "inc", 1] as const;
  expect(admitted(STATISTICS, {}, lessons, sessions)).toEqual([{}, [sessions]]);
  // A date that was taken back.
  expect(admitted("users/ann/private/data", { birthday: null })).toEqual([{ birthday: null }, []]);
});

test.each<[string, string, Data | undefined, Change[]]>([
  ["a text for a list", PROGRESS, { today_new: { "2027-01-31": "茶" } }, []],
  [
    "a number without an end",
    STATISTICS,
    undefined,
    [[["exercise_sessions_completed", "2027-5"], "inc", Infinity]],
  ],
  ["half a character", "users/ann", { name: "\ud83d" }, []],
  ["a name that fills the screen", "users/ann", { name: "A".repeat(61) }, []],
  [
    "a hundred thousand words",
    PROGRESS,
    undefined,
    [[["today_new", "2027-01-31"], "union", Array(100_000).fill("茶")]],
  ],
  ["nothing for a list", PROGRESS, undefined, [[["today_new", "2027-01-31"], "union", null as never]]],
  ["a counter made of words", "learning_chars/ann | 好", undefined, [[["inWords"], "inc", 1]]],
])("%s is refused", (_, path, data, changes) => {
  expect(() => admitted(path, data, ...changes)).toThrow(/not of its kind|too long/);
});

const inner = record("Inner", { count: field("count", whole, 0) });
/** A field of each kind, with a value that it may hold, and what else may come to stand there. */
const FIELDS: Readonly<Record<Shape["is"], readonly [Shape, Value, (stored: Value) => boolean]>> = {
  flag: [flag.shape, true, (stored) => typeof stored === "boolean"],
  number: [whole.shape, 3, (stored) => Number.isFinite(stored)],
  code: [oneOf(["a", "b"]).shape, "a", (stored) => !isData(stored) && !isList(stored) && isShort(stored)],
  text: [text.shape, "茶", (stored) => typeof stored === "string" && isShort(stored)],
  list: [list(text).shape, ["茶"], (stored) => isList(stored) && stored.every((one) => isText(one))],
  places: [
    switches(2).shape,
    [true],
    (stored) => isList(stored) && stored.length <= 2 && stored.every(isFlag),
  ],
  map: [mapOf(whole).shape, { 茶: 1 }, (stored) => isData(stored) && Object.values(stored).every(isCount)],
  fields: [
    inner.shape,
    { count: 1 },
    (stored) =>
      isData(stored) && Object.entries(stored).every(([key, one]) => key === "count" && isCount(one)),
  ],
  nothing: [anything.shape, "the server's", (stored) => stored === "the server's"],
};
const isShort = (stored: Value) => JSON.stringify(stored).length <= 202;
/** In lists and maps null stands for nothing. */
const isText = (stored: Value) => stored === null || (typeof stored === "string" && isShort(stored));
const isFlag = (stored: Value) => stored === null || typeof stored === "boolean";
const isCount = (stored: Value) => stored === null || Number.isFinite(stored);

const LONG = "茶".repeat(30_000);
/** As they come over the line, where 1e999 is a number. */
const SENT: readonly unknown[] = [
  undefined,
  NaN,
  LONG,
  "茶",
  "1",
  "\ud83d",
  [LONG],
  [["茶"]],
  [1, true, null],
  Array(5000).fill("茶"),
  ...["null", "true", "1", "-0.5", "1e999", "-1e999", "1.7e308", "[1e999]", "{}", "[]"].map((one) =>
    JSON.parse(one),
  ),
  ...["__proto__", "constructor", "toString", "count", "茶"].flatMap((name) =>
    ["1", "1e999", `"${LONG}"`, "[[1]]", '{"count":{"count":1}}'].map((one) =>
      JSON.parse(`{"${name}":${one}}`),
    ),
  ),
];
/** Fails to compile for a new kind of change? Whoever sends it is refused until `admittedChange` knows it. */
const KINDS: Readonly<Record<Change[1], true>> = {
  set: true,
  delete: true,
  now: true,
  inc: true,
  atLeast: true,
  union: true,
  remove: true,
  places: true,
};

test("whatever is sent in whatever way, each field holds only what is of its kind", () => {
  const document: Shape = {
    is: "fields",
    of: Object.fromEntries(Object.entries(FIELDS).map(([name, [shape]]) => [name, shape])),
  };
  const held = Object.fromEntries(Object.entries(FIELDS).map(([name, [, value]]) => [name, value]));
  const wrong = new Set<string>();
  const outcomes = { changed: 0, refused: 0 };
  const send = (said: object) => {
    try {
      const [sent] = validWrites([{ do: "merge", path: "a/b", at: 5, ...said }]);
      const write = admittedWrite(document, sent!, () => {});
      // Twice: two large numbers could make one without an end.
      const stored = applyWrite(applyWrite(held, write, 10), write, 10)!;
      for (const [name, value] of Object.entries(stored))
        if (value !== null && !FIELDS[name as Shape["is"]]?.[2](value))
          wrong.add(`${name}: ${JSON.stringify(said).slice(0, 100)}`);
      outcomes.changed++;
    } catch (error) {
      if (!isCloudError(error)) throw error;
      outcomes.refused++;
    }
  };
  for (const value of SENT) {
    send({ data: value });
    send({ changes: value });
    for (const name of [...Object.keys(FIELDS), "__proto__", "constructor"]) {
      send({ data: Object.fromEntries([[name, value]]) });
      for (const kind of [...Object.keys(KINDS), "toString", value])
        for (const path of [
          [name],
          [name, "count"],
          [name, "__proto__"],
          [name, "count", "count"],
          name,
          value,
        ])
          for (const before of [value, []]) send({ changes: [[path, kind, value, before]] });
    }
  }
  expect([...wrong]).toEqual([]);
  expect(outcomes.changed).toBeGreaterThan(1000);
  expect(outcomes.refused).toBeGreaterThan(1000);
});

test("lists and maps end, however slowly they grow; what is too long from earlier may become shorter", () => {
  const path = "users/ann/private/data_access";
  const tokens = (length: number) => ({ tokens: Array.from({ length }, (_, n) => `t${n}`) });
  const change = (before: number, after: number) => () =>
    rights.mayWrite({ path, before: tokens(before), after: tokens(after) });
  expect(change(49, 50)).not.toThrow();
  expect(change(50, 51)).toThrow("too long");
  expect(change(70, 69)).not.toThrow();
});

// Fails for a new record? Give its longest list or map another end: `list(text, 20)`, or `upTo(20_000, …)` for both together.
test("whatever people write, the document has room for it", () => {
  const endless = COLLECTION_ROWS.filter(({ shape }) => longest(shape) > LARGEST_DOCUMENT);
  expect(endless.map(({ address }) => address)).toEqual([]);
});
