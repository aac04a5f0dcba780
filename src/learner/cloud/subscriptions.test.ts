import { expect, test } from "vitest";
import type { Data, FoundDocument, Write } from "../../cloud/documents.ts";
import { pause } from "../../rules/time.ts";
import { PhoneCopy } from "./phoneCopy.ts";
import { subscriptionKey } from "./subscription.ts";
import { Subscriptions } from "./subscriptions.ts";

test.each([
  ["the document", "a/1"],
  ["a list", { collection: "a" }],
])(
  "after a break our own write counts once, whether the copy had it already or not: %s",
  async (_, target) => {
    const copy = new PhoneCopy(new Map(), true);
    const connection = { live: true, send: () => {}, nextTicket: () => 1 };
    const subscriptions = new Subscriptions(copy, new Map(), connection, () => {});
    const shown: unknown[] = [];
    subscriptions.follow(target, { changed: ({ documents }) => shown.push(documents.get("a/1")?.n) });
    subscriptions.caughtUp(["snap", 1, 5, [], 0]);
    const count = (at: number) => {
      const write: Write = { do: "merge", path: "a/1", changes: [[["n"], "inc", 1]], at };
      copy.addUnsent([write]);
      subscriptions.show(["a/1"]);
      return write;
    };
    const takenAfterBreak = async (write: Write, missed: FoundDocument[]) => {
      subscriptions.lost();
      subscriptions.heardOwn(write);
      await pause();
      subscriptions.caughtUp(["snap", 1, 9, missed, 1]);
      await pause();
      return copy.shown("a/1")?.n;
    };
    const first = count(5);
    await pause();
    expect(await takenAfterBreak(first, [{ path: "a/1", data: { n: 1 } }])).toBe(1);
    expect(new Set(shown.slice(shown.indexOf(1)))).toEqual(new Set([1]));
    // The news of it came before the line died, and only the answer was lost.
    const second = count(6);
    subscriptions.changed(8, [[1, [{ path: "a/1", data: { n: 2 } }], []]]);
    expect(await takenAfterBreak(second, [])).toBe(2);
  },
);

test("a document that leaves one list for another stays on the phone", () => {
  const copy = new PhoneCopy(new Map(), true);
  let ticket = 0;
  const connection = { live: true, send: () => {}, nextTicket: () => ++ticket };
  const subscriptions = new Subscriptions(copy, new Map(), connection, () => {});
  for (const state of ["open", "closed"])
    subscriptions.follow({ collection: "a", where: [["state", "==", state]] }, { changed: () => {} });
  subscriptions.caughtUp(["snap", 1, 5, [{ path: "a/1", data: { state: "open" } }], 1]);
  subscriptions.caughtUp(["snap", 2, 5, [], 0]);
  subscriptions.changed(6, [
    [1, [], ["a/1"]],
    [2, [{ path: "a/1", data: { state: "closed" } }], []],
  ]);
  expect(copy.shown("a/1")).toEqual({ state: "closed" });
});

test.each([
  ["something is written elsewhere", (subscriptions: Subscriptions) => subscriptions.show(["b/1"])],
  [
    "somebody else asks",
    (subscriptions: Subscriptions, told: (documents: ReadonlyMap<string, Data>) => void) =>
      subscriptions.follow("a/1", { changed: ({ documents, known }) => known && told(documents) }),
  ],
])("an unsent change never passes for the whole document, also when %s as it comes", async (_, meanwhile) => {
  const copy = new PhoneCopy(new Map(), true);
  copy.addUnsent([{ do: "merge", path: "a/1", changes: [[["notices"], "set", true]], at: 1 }]);
  const connection = { live: true, send: () => {}, nextTicket: () => 1 };
  const subscriptions = new Subscriptions(copy, new Map(), connection, () => {});
  const known: unknown[] = [];
  const told = (documents: ReadonlyMap<string, Data>) => known.push(documents.get("a/1"));
  subscriptions.follow("a/1", { changed: ({ documents, known }) => known && told(documents) });
  await pause();
  subscriptions.caughtUp(["snap", 1, 5, [{ path: "a/1", data: { name: "Mei" } }], 1]);
  meanwhile(subscriptions, told);
  await pause();
  expect(known.length).toBeGreaterThan(0);
  for (const document of known) expect(document).toEqual({ name: "Mei", notices: true });
});

test("a new document that the server took stands in its list also if nobody followed that just then", () => {
  const copy = new PhoneCopy(new Map(), true);
  const connection = { live: true, send: () => {}, nextTicket: () => 1 };
  const known = new Map([[subscriptionKey({ collection: "a" }), { epoch: "", v: 5 }]]);
  const subscriptions = new Subscriptions(copy, known, connection, () => {});
  for (const path of ["a/1", "b/1"]) {
    const write: Write = { do: "merge", path, data: { n: 1 }, at: 1 };
    copy.addUnsent([write]);
    subscriptions.heardOwn(write);
  }
  expect([copy.shown("a/1"), copy.shown("b/1")]).toEqual([{ n: 1 }, null]);
  subscriptions.close();
});
