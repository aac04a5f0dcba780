import { beforeEach, expect, test } from "vitest";
import { SECOND } from "../../rules/time.ts";
import { Documents, openDatabase, Outboxes } from "../documents/index.ts";
import type { Person } from "../person.ts";
import { Disk, Ledger, payerOf } from "./index.ts";

const MEGABYTE = 1_000_000;
const person = (uid: string, more: Partial<Person> = {}): Person => ({
  uid,
  verified: true,
  role: "user",
  guest: false,
  since: 0,
  ...more,
});
let now = 0;
let documents: Documents;
let outboxes: Outboxes;
let disk: Disk;
let free: number;

beforeEach(() => {
  now = 1000;
  free = 1e12;
  const database = openDatabase(":memory:");
  documents = new Documents(database, () => now);
  outboxes = new Outboxes(database, documents);
  disk = new Disk(
    new Ledger(
      () => now,
      () => free,
    ),
    documents.sizeOf,
    () => now,
  );
});

/** How many megabytes (or less) fit in, and what ends it. */
function fill(who: Person, network = "school", isPicture = false, size = MEGABYTE) {
  for (let taken = 0; ; taken++) {
    try {
      disk.admit(who, payerOf(who, network), size, isPicture);
      documents.countSize(who.uid, size);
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
  documents.countSize("ann", -3 * MEGABYTE);
  expect(fill(ann)).toEqual([3, "resource-exhausted"]);
  const editor = person("ed", { role: "editor" });
  disk.admit(editor, payerOf(editor, "home"), 1000 * MEGABYTE);
});

test("all that is kept of somebody counts once, whoever wrote it, until it is gone", async () => {
  const text = "字".repeat(1000);
  const article = { do: "set", path: "cn_articles_private/t", data: { creator: "ann", text } } as const;
  const note = { do: "set", path: "users/ann/private/info", data: { device_info: text } } as const;
  const outbox = outboxes.open("outbox-ann", "ann", 1)!;
  const sizes = [];
  for (const write of [article, article, note]) {
    await documents.put(write);
    sizes.push(Math.floor(documents.sizeOf("ann") / 1000));
  }
  for (let number = 1; number <= 1002; number++) void outbox.executed(number, null, text);
  await new Promise(setImmediate);
  documents.saveNow();
  sizes.push(Math.floor(documents.sizeOf("ann") / 1_000_000));
  outboxes.forget("ann");
  await documents.put({ do: "delete", path: article.path }, { do: "delete", path: note.path });
  expect([...sizes, documents.sizeOf("ann") < 200]).toEqual([3, 3, 6, 3, true]);
});

test("guests of one network who take all they can leave enough for words, and others what they had", () => {
  const guest = (uid: string, since = 1) => person(uid, { guest: true, since });
  const attack = (size: number) => {
    for (let n = 0; n < 500; n++) fill(guest(`${size} ${n}`), "school", false, size);
  };
  const save = (who: Person) => disk.admit(who, payerOf(who, "school"), 500);
  attack(MEGABYTE);
  save(guest("ann"));
  expect(fill(guest("here since yesterday", 0))).toEqual([9, "unavailable"]);
  attack(10_000);
  attack(100);
  expect(() => save(guest("bob"))).toThrow("write too much");
  now += 5 * SECOND;
  save(guest("bob"));
});

test("new accounts of a hundred networks leave most of the disk, and room for a school that begins", () => {
  const before = (free = 40_000 * MEGABYTE);
  const attack = (name: string, more: Partial<Person>) => {
    for (let index = 0; index < 100; index++) {
      for (let n = 0; n < 60; n++) {
        const [taken] = fill(person(`${name} ${index} ${n}`, more), `10.0.0.${index}`);
        free -= Number(taken) * MEGABYTE;
      }
    }
  };
  attack("guest", { guest: true });
  attack("confirmed", {});
  expect(free).toBeGreaterThan(before * 0.7);
  for (let n = 0; n < 500; n++) {
    const pupil = person(`pupil ${n}`, { verified: false });
    disk.admit(pupil, payerOf(pupil, "school"), 60_000);
  }
  const old = person("here for long", { since: -100 });
  expect(fill(old, "10.0.0.1")).toEqual([50, "resource-exhausted"]);
});

test("whoever waits until a thousand accounts are old can't fill the disk either, and others go on saving", () => {
  const before = (free = 10_000 * MEGABYTE);
  for (let n = 0; n < 1000; n++) {
    const [taken] = fill(person(`attacker ${n}`, { since: -100 - (n % 10) }), "10.0.0.1");
    free -= Number(taken) * MEGABYTE;
  }
  expect(free).toBeGreaterThan(before * 0.5);
  expect(free).toBeLessThan(before * 0.8);
  for (let n = 0; n < 500; n++) {
    const pupil = person(`pupil ${n}`, { since: -50 });
    disk.admit(pupil, payerOf(pupil, "school"), 60_000);
  }
});
