import { expect, test } from "vitest";
import { applyWrite } from "./apply.ts";
import type { Change, Data, Write } from "./documents.ts";
import { arranged, matches } from "./match.ts";

const write = (kind: Write["do"], data?: Data, ...changes: Change[]): Write => ({
  do: kind,
  path: "words/a",
  at: 5,
  ...(data && { data }),
  changes,
});

test.each<[string, Data | null, Write, Data | null]>([
  ["set replaces", { a: 1, b: 2 }, write("set", { a: 3 }), { a: 3 }],
  [
    "merge goes deep, lists are values",
    { m: { x: 1 }, l: [1] },
    write("merge", { m: { y: 2 }, l: [] }),
    { m: { x: 1, y: 2 }, l: [] },
  ],
  [
    "a counter that is stored as text goes on",
    { n: "12" },
    write("merge", undefined, [["n"], "inc", 2]),
    { n: 14 },
  ],
  ["merge creates", null, write("merge", undefined, [["n", "a.b"], "inc", 2]), { n: { "a.b": 2 } }],
  [
    "a list as a set",
    { l: [{ a: 1 }, 2] },
    write("update", undefined, [["l"], "union", [{ a: 1 }, 3]], [["l"], "remove", [2]]),
    { l: [{ a: 1 }, 3] },
  ],
  [
    "switches one by one, those of another phone stay",
    { l: [true, false, true] },
    write("update", undefined, [["l"], "places", [false, true, true], [true, true, true]]),
    { l: [false, false, true] },
  ],
  [
    "a field goes, the time comes",
    { a: { b: 1, c: 2 } },
    write("update", undefined, [["a", "b"], "delete"], [["t"], "now"]),
    { a: { c: 2 }, t: 9 },
  ],
  ["delete", { a: 1 }, write("delete"), null],
])("%s", (_, old, change, after) => expect(applyWrite(old, change, 9)).toEqual(after));

test("an update needs its document, and a field can't reach the prototype", () => {
  expect(() => applyWrite(null, write("update", { a: 1 }), 9)).toThrow("not-found");
  applyWrite({}, write("merge", undefined, [["__proto__", "polluted"], "set", true]), 9);
  expect({}).not.toHaveProperty("polluted");
});

test("a query tells kinds apart and brings its order", () => {
  const contents: Data[] = [{ n: 2, l: ["a"] }, { n: 10, l: ["b"] }, { n: "5" }, {}];
  const documents = contents.map((data, i) => ({ path: `c/${i}`, data }));
  const found = (where: NonNullable<Parameters<typeof matches>[0]["where"]>) =>
    documents
      .filter(({ path, data }) => matches({ collection: "c", where }, path, data))
      .map(({ path }) => path);
  expect(found([["n", ">=", 2]])).toEqual(["c/0", "c/1"]);
  expect(found([["l", "has", "b"]])).toEqual(["c/1"]);
  expect(arranged({ collection: "c", order: ["n", "down"], limit: 1 }, documents.slice(0, 2))).toEqual([
    documents[1],
  ]);
});
