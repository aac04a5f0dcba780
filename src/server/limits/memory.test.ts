import { expect, test, vi } from "vitest";
import { Memory } from "./memory.ts";

const MEGABYTE = 1_000_000;

const phone = (name: string, { crowd = "people", network = "school", unread = 0 } = {}) => ({
  name,
  payer: { network, crowd, uid: name.split(" ")[0]! },
  unread,
  leave: vi.fn<() => void>(),
});

const whoLeft = (phones: readonly ReturnType<typeof phone>[]) =>
  phones.filter(({ leave }) => leave.mock.calls.length > 0).map(({ name }) => name);

test("where the memory of a network is full, many small phones of one guest make way for a single larger one", () => {
  const memory = new Memory();
  const flood = Array.from({ length: 5000 }, (_, n) => phone(`eve ${n}`, { crowd: "newcomers" }));
  for (const one of flood) expect(memory.take(one, 7900)).toBe(true);
  const ann = phone("ann");
  for (let n = 0; n < 60; n++) expect(memory.take(ann, 16_000)).toBe(true);
  expect(whoLeft(flood).length).toBeGreaterThan(20);
  expect(whoLeft([ann])).toEqual([]);
  // With more than all others she has to go herself.
  expect(memory.take(ann, 80 * MEGABYTE)).toBe(false);
});

test("phones that read nothing don't fill the memory, however short what they are sent", () => {
  const memory = new Memory();
  const phones = Array.from({ length: 200 }, (_, n) => phone(`eve ${n}`, { crowd: "newcomers" }));
  const reader = phone("ann", { crowd: "newcomers" });
  for (let n = 0; n < 10; n++) {
    for (const one of phones) {
      if (one.leave.mock.calls.length > 0) continue;
      one.unread += 95_000;
      memory.sent(one);
    }
    // Was read before anybody looked again.
    reader.unread = 400_000;
    memory.sent(reader);
    reader.unread = 0;
  }
  const unread = phones.reduce((sum, one) => sum + (one.leave.mock.calls.length > 0 ? 0 : one.unread), 0);
  expect(unread).toBeLessThan(40 * MEGABYTE);
  expect(unread).toBeGreaterThan(30 * MEGABYTE);
  expect(whoLeft([reader])).toEqual([]);
});

test("networks with much make way for others when all together take too much", () => {
  const memory = new Memory();
  const phones = ["a", "b", "c", "d"].map((network) => phone(`eve ${network}`, { network }));
  phones.forEach((one, n) => memory.take(one, (n === 2 ? 39 : 36) * MEGABYTE));
  const ann = phone("ann", { network: "home" });
  expect(memory.take(ann, 15 * MEGABYTE)).toBe(true);
  expect(whoLeft([...phones, ann])).toEqual(["eve c"]);
});
