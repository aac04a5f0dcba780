import { beforeEach, expect, test } from "vitest";
import { DAY } from "../content/time.ts";
import type { Person } from "./person.ts";
import { Documents, openDatabase } from "./documents/index.ts";
import { Shares } from "./shares.ts";

const MEGABYTE = 1_000_000;
const person = (uid: string, more: Partial<Person> = {}): Person => ({
  uid,
  verified: true,
  role: "user",
  guest: false,
  ...more,
});
let now = 0;
let shares: Shares;

beforeEach(() => {
  now = 1000;
  const database = openDatabase(":memory:");
  shares = new Shares(database, new Documents(database, () => now), () => now);
});

/** How many megabytes fit in, and what ends it. */
function fill(who: Person, place = "school", isPicture = false) {
  for (let taken = 0; ; taken++) {
    try {
      shares.take(who, place, MEGABYTE, isPicture);
    } catch (error) {
      return [taken, (error as { code: string }).code];
    }
  }
}

test("pictures end before progress does, and what is removed makes room", async () => {
  const ann = person("ann");
  expect(fill(ann, "home", true)).toEqual([25, "resource-exhausted"]);
  expect(fill(ann)).toEqual([25, "resource-exhausted"]);
  await new Promise(setImmediate);
  shares.giveBack("ann", 3 * MEGABYTE);
  expect(fill(ann)).toEqual([3, "resource-exhausted"]);
  shares.take(person("ed", { role: "editor" }), "home", 1000 * MEGABYTE);
});

test("guests of one place end together, for a day, and their phones keep what they have", async () => {
  const all = Array.from({ length: 51 }, (_, n) => fill(person(`guest ${n}`, { guest: true })));
  expect(all.slice(-2)).toEqual([
    [10, "resource-exhausted"],
    [0, "unavailable"],
  ]);
  expect(fill(person("elsewhere", { guest: true }), "home")).toEqual([10, "resource-exhausted"]);
  await new Promise(setImmediate);
  now += DAY + 1;
  expect(fill(person("late", { guest: true }))).toEqual([10, "resource-exhausted"]);
});
