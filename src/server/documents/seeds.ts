import { createHash } from "node:crypto";
import type { Data, FoundDocument } from "../../cloud/documents.ts";
import type { Documents } from "./documentStore.ts";
import type { Database } from "./sqlite.ts";

/** Seed data: content that comes with the server, such as the lessons. */
export interface Seed {
  readonly name: string;
  /** Changes with the content: the same version is planted once. */
  readonly version: string;
  documents(): Iterable<FoundDocument>;
}

interface Planted {
  readonly path: string;
  readonly sum: string;
}

const sumOf = (data: Data) =>
  createHash("sha256").update(JSON.stringify(data)).digest("base64url").slice(0, 16);

/**
 * Fills an empty server, and replaces content that came with an earlier version. What people wrote since
 * stays: a document that differs from what was planted, or was deleted, belongs to them.
 */
export async function plant(database: Database, documents: Documents, seed: Seed) {
  const versionName = `seed ${seed.name}`;
  if (documents.remembered(versionName) === seed.version) return;
  database.exec(
    "CREATE TABLE IF NOT EXISTS planted(path TEXT PRIMARY KEY, seed TEXT NOT NULL, sum TEXT NOT NULL) WITHOUT ROWID",
  );
  const rows = database.prepare("SELECT path, sum FROM planted WHERE seed = ?").all(seed.name);
  const plantedSums = new Map((rows as unknown as Planted[]).map(({ path, sum }) => [path, sum]));
  const keep = database.prepare("INSERT OR REPLACE INTO planted VALUES (?, ?, ?)");
  const forget = database.prepare("DELETE FROM planted WHERE path = ?");
  /** Older than all that people do. */
  const at = 0;

  const isUntouched = (path: string) => {
    const data = documents.read(path);
    const sum = plantedSums.get(path);
    return data === null ? sum === undefined : sumOf(data) === sum;
  };
  const seedPaths = new Set<string>();
  for (const { path, data } of seed.documents()) {
    seedPaths.add(path);
    if (!isUntouched(path)) continue;
    void documents.write([{ do: "set", path, data, at }]);
    void documents.alongside(`planted ${path}`, () => keep.run(path, seed.name, sumOf(data)));
  }
  for (const path of plantedSums.keys()) {
    if (seedPaths.has(path)) continue;
    if (documents.read(path) !== null && isUntouched(path))
      void documents.write([{ do: "delete", path, at }]);
    void documents.alongside(`planted ${path}`, () => forget.run(path));
  }
  await documents.remember(versionName, seed.version);
}
