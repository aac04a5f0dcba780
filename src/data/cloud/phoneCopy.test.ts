/*
 * Checks that a second save, with nothing told in between, resolves only once the first one's slow
 * write has landed.
 */
import { expect, test } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { MemoryArea } from "../testing/index.ts";
import { PhoneCopy } from "./phoneCopy.ts";

test("whoever saves waits for what another save has under way", async () => {
  const area = new MemoryArea<Data>();
  const put = area.put.bind(area);
  area.put = async (entries) => {
    // Keeps the first write open, so that the second save overlaps it.
    await new Promise((resolve) => setTimeout(resolve, 5));
    await put(entries);
  };
  const copy = new PhoneCopy(new Map(), area, true);
  copy.tell("words/a", { n: 1 });
  const first = copy.save();
  await copy.save();
  // Looked at before `first` is awaited: afterwards the entry would prove nothing about the second
  // save.
  expect(area.entries.get("words/a")).toEqual({ n: 1 });
  await first;
});
