/*
 * Acts out a broken connection by hand, with a stub that sends nothing: an increment is made after
 * the loss and confirmed before anything missed arrives. Whoever follows the document, by path or
 * through a list, must go on seeing it.
 */
import { expect, test } from "vitest";
import type { Write } from "../../cloud/documents.ts";
import { pause } from "../../rules/time.ts";
import { MemoryArea } from "../testing/index.ts";
import { Followings } from "./followings.ts";
import { PhoneCopy } from "./phoneCopy.ts";

test.each([
  ["the document", "a/1"],
  ["a list", { collection: "a" }],
])("a write that the server takes before it tells what we missed stays in view: %s", async (_, target) => {
  const copy = new PhoneCopy(new Map(), new MemoryArea(), true);
  const connection = { live: true, send: () => {}, nextTicket: () => 1 };
  const followings = new Followings(copy, new Map(), connection, () => {});
  const shown: unknown[] = [];
  followings.follow(target, { changed: ({ documents }) => shown.push(documents.get("a/1")?.n) });
  followings.caughtUp(["snap", 1, 5, [], 0]);
  await pause();
  followings.lost();
  const write: Write = { do: "merge", path: "a/1", changes: [[["n"], "inc", 1]], at: 5 };
  copy.addUnsent([write]);
  followings.show(["a/1"]);
  copy.removeUnsent([write]);
  followings.heardOwn(write);
  followings.lookAgain(["a/1"]);
  await pause();
  // Values before the first 1 don't count. A later one, such as undefined, would give [1,
  // undefined] and fail.
  expect(shown.slice(shown.indexOf(1))).toEqual([1]);
});
