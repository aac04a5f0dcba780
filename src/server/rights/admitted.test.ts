import { expect, test, vi } from "vitest";
import type { Change, Data } from "../../cloud/documents.ts";
import { LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import { longest } from "../../rules/testing/largest.ts";
import { COLLECTION_ROWS } from "../collections/patterns.ts";
import type { Person } from "../person.ts";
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
  const days = { "2027-01-31": [2, 1], yesterday: [999, 999] };
  expect(admitted(PROGRESS, { day_progress: days }, [["day_progress", "__proto__"], "set", [1, 1]])).toEqual([
    { day_progress: { "2027-01-31": [2, 1] } },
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
  ["a number without an end", PROGRESS, undefined, [[["day_progress", "2027-01-31"], "set", [Infinity, 0]]]],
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
