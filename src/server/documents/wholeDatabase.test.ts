import {
  cpSync,
  existsSync,
  mkdtempSync,
  readdirSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { Documents } from "./documentStore.ts";
import type { Database } from "./sqlite.ts";
import { openWhole } from "./wholeDatabase.ts";

let folder: string;
const file = () => join(folder, "vexilo.db");
const copy = () => join(folder, "copy.db");
let told: string[];

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "whole-"));
  told = [];
});
afterEach(() => rmSync(folder, { recursive: true }));

/** Writes so many documents, and more about each than before. */
async function write(documents: Documents, count: number) {
  for (let n = 0; n < count; n++)
    await documents.put({ do: "merge", path: `stats/${n}`, data: { [documents.v]: "茶".repeat(20) } });
}

function start(): { database: Database; documents: Documents } {
  const database = openWhole(file(), (sentence) => told.push(sentence));
  return { database, documents: new Documents(database, () => 1000) };
}

function stop({ database, documents }: ReturnType<typeof start>) {
  documents.emptyLog();
  database.close();
}

/** The machine dies: what stands in the files stays as it is. */
function kill({ database }: ReturnType<typeof start>) {
  const left = join(folder, "left");
  cpSync(file(), join(left, "vexilo.db"));
  cpSync(`${file()}-wal`, join(left, "vexilo.db-wal"));
  database.close();
  for (const one of readdirSync(folder)) if (one.startsWith("vexilo.db")) rmSync(join(folder, one));
  cpSync(left, folder, { recursive: true });
}

test.each([
  ["of a server that was stopped", 3, () => cpSync(file(), copy())],
  ["of a server that was stopped, long ago", 2000, () => cpSync(file(), copy())],
  [
    "that SQLite made of a running one",
    3,
    ({ database }: { database: Database }) => database.exec(`VACUUM INTO '${copy()}'`),
  ],
])("a copy %s is put back beside the log of a crash, and is what it was", async (name, more, makeCopy) => {
  let server = start();
  await write(server.documents, 300);
  if (name.includes("stopped")) stop(server);
  makeCopy(server);
  if (name.includes("stopped")) server = start();
  await write(server.documents, more);
  kill(server);
  cpSync(copy(), file());

  server = start();
  expect(server.documents.v).toBe(300);
  expect(told).toEqual([expect.stringContaining("another copy")]);
  await write(server.documents, 3);
  stop(server);
  expect(start().documents.v).toBe(303);
  expect(told).toHaveLength(1);
});

test("after a crash everything is there, and after a stop it stands in the one file", async () => {
  let server = start();
  await write(server.documents, 300);
  kill(server);
  server = start();
  expect([server.documents.v, told]).toEqual([300, []]);
  await write(server.documents, 3);
  stop(server);
  rmSync(`${file()}-wal`, { force: true });
  expect(start().documents.v).toBe(303);
});

test.each([
  ["half of it is missing", () => truncateSync(file(), 40_960)],
  [
    "it is something else",
    () => writeFileSync(file(), "No database, but as long as the head of one. ".repeat(100)),
  ],
])("a spoiled database is told, and stays as it is: %s", async (_, spoil) => {
  const server = start();
  await write(server.documents, 300);
  stop(server);
  spoil();
  const { size } = statSync(file());
  expect(start).toThrow("Putting a copy back");
  expect(statSync(file()).size).toBe(size);
});

test("nobody else on the machine reads a database that was there before", () => {
  writeFileSync(file(), "", { mode: 0o644 });
  start();
  const files = readdirSync(folder).filter((one) => existsSync(join(folder, one)));
  expect(files.map((one) => [one, statSync(join(folder, one)).mode & 0o077])).toEqual(
    files.map((one) => [one, 0]),
  );
});
