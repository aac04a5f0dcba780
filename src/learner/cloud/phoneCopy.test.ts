/*
 * Checks two promises of the phone's copy without a server: which unsent writes make a document's
 * state known, and that overlapping saves wait for each other.
 */
import { expect, test } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { pause } from "../../rules/time.ts";
import type { CopiedDocument } from "../../storage/phone.ts";
import { PhoneCopy } from "./phoneCopy.ts";

test("a new document is known on the phone before the server has it, one that is only added to isn't", () => {
  const copy = new PhoneCopy(new Map(), true);
  const added = { do: "merge", path: "words/a", data: { n: 1 }, at: 1 } as const;
  copy.addUnsent([added]);
  expect(copy.isDecided("words/a")).toBe(false);
  const made = { ...added, do: "set" } as const;
  copy.addUnsent([made]);
  expect(copy.isDecided("words/a")).toBe(true);
  // The merge is still unsent, so the answer falls back to false although a write for this path
  // remains.
  copy.removeUnsent([made]);
  expect(copy.isDecided("words/a")).toBe(false);
});

test("anyone who saves waits for what another save has under way", async () => {
  const stored = new Map<string, Data | undefined>();
  const store = async (changed: readonly CopiedDocument[]) => {
    await pause(5);
    for (const [path, data] of changed) stored.set(path, data);
  };
  const copy = new PhoneCopy(new Map(), true);
  copy.heard("words/a", { n: 1 });
  // Not awaited, so that the second save starts while the first still pauses in `store`. Returning
  // early, it would find `stored` empty.
  const first = copy.save(store);
  await copy.save(store);
  expect(stored.get("words/a")).toEqual({ n: 1 });
  await first;
});
