/*
 * Walks one storage area through 152 days. Each look opens the reads anew, so the moments must
 * survive in the area, while the followed path and the document matching the followed query never
 * become stale.
 */
import { expect, test } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { DAY } from "../../rules/time.ts";
import { MemoryArea } from "../testing/index.ts";
import { LastReads } from "./lastReads.ts";
import { subscriptionKey } from "./subscription.ts";

test("what nobody has read for long leaves the phone, and nothing that it follows", async () => {
  const area = new MemoryArea<number>();
  const documents = new Map<string, Data>([
    ["texts/forgotten", {}],
    ["texts/loved", {}],
    ["users/ann/private/data", {}],
    ["words/a", { user_id: "ann" }],
  ]);
  const words = subscriptionKey({ collection: "words", where: [["user_id", "==", "ann"]] });
  const staleOn = async (day: number) => {
    const reads = await LastReads.open(area);
    return reads.stale(documents, ["users/ann/private/data", words], day * DAY);
  };
  expect(await staleOn(1)).toEqual([]);
  expect(await staleOn(60)).toEqual([]);
  (await LastReads.open(area)).note("texts/loved", 61 * DAY);
  // Day 1 began the time for both texts. The limit is now 92 - 90 = 2: 1 lies before it, 61
  // doesn't.
  expect(await staleOn(92)).toEqual(["texts/forgotten"]);
  documents.delete("texts/forgotten");
  expect(await staleOn(150)).toEqual([]);
  // The limit is day 62, just past the reading on day 61; on day 150 it was 60.
  expect(await staleOn(152)).toEqual(["texts/loved"]);
});
