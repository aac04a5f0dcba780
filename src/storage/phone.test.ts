import "fake-indexeddb/auto";
import { expect, test } from "vitest";
import type { Write } from "../cloud/documents.ts";
import { answer, PhoneDatabase, type Sealed } from "./database.ts";
import { DeviceStore } from "./deviceStore.ts";
import { Phone, phoneInPage } from "./phone.ts";
import { remote, serve } from "./remote.ts";

const key = (seed: number) => Array.from({ length: 32 }, (_, i) => (i * 7 + seed) % 256);
const write = (path: string): Write => ({ do: "set", path, data: { word: "你好" }, at: 1 });

async function opened(uid: string, seed = 1) {
  const phone = phoneInPage();
  await phone.keepKey(uid, key(seed));
  return phone;
}

/** The blocks as a thief would read them. */
async function storedBlocks() {
  const blocks = await new PhoneDatabase().run("blocks", "readonly", (store) =>
    answer<Sealed[]>(store.getAll()),
  );
  return blocks.map(({ bytes }) => new TextDecoder("latin1").decode(bytes)).join();
}

test("an area keeps its entries through a restart, encrypted, and apart from other people's", async () => {
  const phone = await opened("ada");
  const drafts = phone.area("ada", "drafts");
  const many = Array.from({ length: 500 }, (_, i) => [`secret${i}`, { text: `clear ${i}` }] as const);
  await drafts.put(many);
  await Promise.all([drafts.put([["a", 1]]), drafts.put([["b", 2]]), drafts.delete(["secret0"])]);

  const restarted = phoneInPage();
  expect(await restarted.hasKey("ada")).toBe(true);
  const held = await restarted.area("ada", "drafts").all();
  expect(held.size).toBe(501);
  expect(held.get("b")).toBe(2);
  expect(await restarted.area("ada", "drafts").get("secret7")).toEqual({ text: "clear 7" });
  expect(await storedBlocks()).not.toMatch(/secret|clear/);

  const other = await opened("bo", 9);
  expect((await other.area("bo", "drafts").all()).size).toBe(0);
});

test("two tabs change one block without losing either's entries", async () => {
  const tabs = [await opened("cy"), await opened("cy")];
  await Promise.all(
    tabs.flatMap((tab, t) =>
      Array.from({ length: 20 }, (_, i) => tab.area("cy", "local").put([[`${t}-${i}`, i]])),
    ),
  );
  expect((await opened("cy").then((phone) => phone.area("cy", "local").all())).size).toBe(40);
});

test("a transaction begins when the one before has ended, also if that failed", async () => {
  const database = new PhoneDatabase();
  const steps: string[] = [];
  const transact = (name: string, failure?: Error) =>
    database.run("keys", "readonly", async (keys) => {
      steps.push(`${name} begins`);
      await answer(keys.count());
      steps.push(`${name} ends`);
      if (failure) throw failure;
    });
  const first = transact("first", new Error("spoiled"));
  await Promise.all([expect(first).rejects.toThrow("spoiled"), transact("second"), transact("third")]);
  expect(steps).toEqual(["first", "second", "third"].flatMap((name) => [`${name} begins`, `${name} ends`]));
});

test("an open page goes on storing after another version of the app has raised the database's", async () => {
  const drafts = (await opened("flo")).area("flo", "drafts");
  await drafts.put([["letter", "Dear"]]);
  (await answer(indexedDB.open("vexilo", 2))).close();
  await drafts.put([["note", "Milk"]]);
  expect(await drafts.all()).toEqual(new Map(Object.entries({ letter: "Dear", note: "Milk" })));
});

test("signing out leaves only what was unsent, sealed until the same person returns", async () => {
  const phone = await opened("di");
  await phone.area("di", "local").put([["level", 3]]);
  await phone.area("di", "drafts").put([["letter", "Dear"]]);
  const outboxes = phone.outboxes("di");
  await outboxes.keep("box", 1);
  await outboxes.add("box", 1, [write("a/1")]);
  await outboxes.add("box", 2, [write("a/2")]);
  await outboxes.remove("box", [1]);
  await phone.forget("di");

  expect(await phone.hasKey("di")).toBe(false);
  await expect(phone.area("di", "drafts").all()).rejects.toThrow("locked");
  expect(await phone.outboxes("di").all()).toMatchObject([{ name: "box", waiting: 1 }]);

  const stranger = await opened("di", 2);
  expect(await stranger.outboxes("di").actions("box")).toEqual([[2, null]]);
  const returned = await opened("di");
  expect(await returned.outboxes("di").actions("box")).toEqual([[2, [write("a/2")]]]);
  expect((await returned.area("di", "local").all()).size).toBe(0);
  expect(await returned.area("di", "drafts").get("letter")).toBe("Dear");
});

test("the page reaches the store in another thread, failures included", async () => {
  const { port1, port2 } = new MessageChannel();
  const store = new DeviceStore();
  serve(port1, store);
  const line = remote<DeviceStore>(port2);
  const phone = new Phone({ person: line, texts: line, cloud: line });
  await phone.keepKey("ed", key(3));
  await phone.area("ed", "local").put([["a", [1]]]);
  expect(await phone.area("ed", "local").get("a")).toEqual([1]);
  await expect(phone.area("nobody", "local").put([["a", 1]])).rejects.toThrow("locked");
  port1.close();
});
