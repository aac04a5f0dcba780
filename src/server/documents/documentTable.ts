import { randomBytes } from "node:crypto";
import type { Data, FoundDocument, Query, Value } from "../../cloud/documents.ts";
import type { EarlierEpochs } from "../../cloud/protocol.ts";
import { collectionOf } from "../../rules/records/address.ts";
import { isData } from "../../rules/records/kinds.ts";
import { COUNTED_FIELDS, INDEXED_FIELDS, INDEXED_LISTS } from "./indexes.ts";
import type { Dated, Moments } from "./moments.ts";
import { extract, ordering, selection, type Sql } from "./querySql.ts";
import { foldIn, inTransaction, type Database } from "./sqlite.ts";

/** `v` is the commit that last changed the row. `gone` remembers deletions, or a late write would undo them. */
const TABLES = `
  CREATE TABLE IF NOT EXISTS docs(path TEXT PRIMARY KEY, coll TEXT NOT NULL, data TEXT NOT NULL, moments, v INTEGER NOT NULL);
  CREATE INDEX IF NOT EXISTS docs_by_collection ON docs(coll, v);
  CREATE INDEX IF NOT EXISTS docs_by_commit ON docs(v);
  CREATE TABLE IF NOT EXISTS gone(path TEXT PRIMARY KEY, at INTEGER NOT NULL, v INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS members(coll TEXT, field TEXT, value TEXT, path TEXT, PRIMARY KEY(coll, field, value, path)) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS members_by_path ON members(path);
  CREATE TABLE IF NOT EXISTS meta(name TEXT PRIMARY KEY, value) WITHOUT ROWID;
`;

const indexSql = (collection: string, name: string, columns: readonly string[]) =>
  `CREATE INDEX IF NOT EXISTS docs_${collection}_${name} ON docs(${columns.join()}) WHERE coll = '${collection}'`;

/** Levels and numbers are short. Long texts in their place count as nothing, or each answer would sort them all. */
const ifShort = (field: string) => `iif(length(${extract(field)}) < 30, ${extract(field)}, NULL)`;

/** A phone that was away for more starts of the server asks for everything again. */
const EPOCHS_NAMED = 30;

export const fieldsOf = (data: Data, names: readonly string[]): Data =>
  Object.fromEntries(names.flatMap((name) => (Object.hasOwn(data, name) ? [[name, data[name]!]] : [])));

const textsIn = (data: Value | undefined, field: string) => {
  const items = isData(data) ? data[field] : [];
  return new Set(Array.isArray(items) ? items.filter((item) => typeof item === "string") : []);
};

/** In characters of SQL. Each of them takes some 25 bytes, and people can make up queries without end. */
const STATEMENTS_KEPT = 300_000;
/** Documents of a person are alike in far fewer ways, unless somebody makes them up. */
const MOST_GROUPS = 5000;
/** In characters; taken apart they need several times as much memory. */
const MOST_REMEMBERED = 3_000_000;
/** What a document takes beside its text, however short that is. */
const FRAME = 200;
const sizeOf = (path: string, { text }: Found) => text.length + path.length + FRAME;

interface Found extends Draft {
  readonly value: Data;
  readonly text: string;
  readonly v: number;
}

interface Row {
  readonly path: string;
  readonly data: string;
}

export interface FoundText {
  readonly text: string;
  readonly count: number;
  /** It was too long: the rest begins behind this cursor. */
  readonly upTo?: Cursor;
}

/** Documents that have the same in the fields by which they are counted. */
export interface Alike {
  readonly fields: Data;
  readonly count: number;
}

export interface FoundPaths {
  readonly paths: readonly string[];
  readonly upTo?: Cursor;
}

/** Of the matches in the order of their commits: behind commit `v`, and in the next one behind the path `after`. */
export interface Cursor {
  readonly v: number;
  readonly after: string;
}

/** A document as it is stored; without text there is none. */
export interface Draft extends Dated {
  readonly text: string | null;
  /** The moments as they are stored. */
  readonly dated: string | number;
  /** The commit that it is from, once it is saved. */
  readonly v?: number;
}

/** The rows of the documents; nothing here knows about rights or listeners. */
export class DocumentTable {
  readonly #database: Database;
  readonly #statements = new Map<string, ReturnType<Database["prepare"]>>();
  #statementsSize = 0;
  /** Those asked for last stand last. */
  readonly #latest = new Map<string, Found>();
  #latestSize = 0;
  readonly epoch = randomBytes(6).toString("base64url");
  readonly earlierEpochs: EarlierEpochs;
  #v: number;

  constructor(database: Database) {
    this.#database = database;
    database.exec(TABLES);
    for (const [collection, field] of INDEXED_FIELDS)
      database.exec(indexSql(collection, field, [extract(field), "v"]));
    for (const [collection, [owner, ...fields]] of COUNTED_FIELDS)
      database.exec(indexSql(collection, "alike", [extract(owner), ...fields.map(ifShort)]));
    this.#run("INSERT OR IGNORE INTO meta VALUES ('v', 0)");
    this.#v = Number(this.meta("v"));
    this.earlierEpochs = this.#beginEpoch();
    const lists = JSON.stringify(INDEXED_LISTS);
    if (this.meta("lists") !== lists) this.#indexLists(lists);
  }

  get v() {
    return this.#v;
  }

  #beginEpoch(): EarlierEpochs {
    const last = this.meta("epoch");
    const named = JSON.parse(String(this.meta("earlier epochs") ?? "[]")) as EarlierEpochs;
    const earlier =
      last === undefined ? [] : [...named, [String(last), this.#v] as const].slice(-EPOCHS_NAMED);
    const sql = "INSERT OR REPLACE INTO meta VALUES ('epoch', ?), ('earlier epochs', ?)";
    this.#run(sql, this.epoch, JSON.stringify(earlier));
    if (foldIn(this.#database)) this.keepMeta("epoch in the file", this.epoch);
    return earlier;
  }

  meta = (name: string) =>
    this.#row<{ value: string | number }>("SELECT value FROM meta WHERE name = ?", name)?.value;

  keepMeta(name: string, value: string | number) {
    this.#run("INSERT OR REPLACE INTO meta VALUES (?, ?)", name, value);
  }

  keepVersion(v: number) {
    this.#run("UPDATE meta SET value = ? WHERE name = 'v'", v);
    this.#v = v;
  }

  /** After a commit that failed; `v` is the one before. */
  goBackTo(v: number) {
    this.#v = v;
    this.#latest.clear();
    this.#latestSize = 0;
  }

  read(path: string): Draft {
    const document = this.find(path);
    if (document) return document;
    const at = this.#row<{ at: number }>("SELECT at FROM gone WHERE path = ?", path)?.at ?? 0;
    return { value: undefined, moments: at, text: null, dated: at };
  }

  find(path: string): Found | undefined {
    const latest = this.#latest.get(path);
    if (latest) {
      this.#latest.delete(path);
      this.#latest.set(path, latest);
      return latest;
    }
    const row = this.#row<{ data: string; moments: string | number; v: number }>(
      "SELECT data, moments, v FROM docs WHERE path = ?",
      path,
    );
    if (!row) return undefined;
    const { data: text, moments: dated, v } = row;
    const moments = typeof dated === "number" ? dated : (JSON.parse(dated) as Moments);
    const document = { value: JSON.parse(text) as Data, moments, text, dated, v };
    this.#remember(path, document);
    return document;
  }

  /** What was in use last is in use again soon: all phones follow the same lists, and one writes to few documents. */
  #remember(path: string, document: Found) {
    this.#forget(path);
    this.#latestSize += sizeOf(path, document);
    this.#latest.set(path, document);
    for (const oldest of this.#latest.keys()) {
      if (this.#latestSize <= MOST_REMEMBERED) return;
      this.#forget(oldest);
    }
  }

  #forget(path: string) {
    const document = this.#latest.get(path);
    if (!document) return;
    this.#latestSize -= sizeOf(path, document);
    this.#latest.delete(path);
  }

  write(path: string, before: Value | undefined, draft: Draft, v: number) {
    const { value, text, dated } = draft;
    const collection = collectionOf(path);
    for (const [name, field] of INDEXED_LISTS) {
      if (name !== collection) continue;
      const [old, now] = [textsIn(before, field), textsIn(value, field)];
      // Somebody may have ten thousand followers, and one comes at a time.
      for (const item of old) {
        if (now.has(item)) continue;
        // With all that the key of the table has: otherwise each one would look through the whole list.
        this.#run(
          "DELETE FROM members WHERE coll = ? AND field = ? AND value = ? AND path = ?",
          collection,
          field,
          item,
          path,
        );
      }
      for (const item of now) {
        if (old.has(item)) continue;
        // Texts with half a character in them can be different here and the same there.
        this.#run("INSERT OR IGNORE INTO members VALUES (?, ?, ?, ?)", collection, field, item, path);
      }
    }
    if (text === null) {
      this.#forget(path);
      this.#run("DELETE FROM docs WHERE path = ?", path);
      this.#run("INSERT OR REPLACE INTO gone VALUES (?, ?, ?)", path, dated, v);
      return;
    }
    this.#run(
      `INSERT INTO docs VALUES (?, ?, ?, ?, ?)
       ON CONFLICT(path) DO UPDATE SET data = excluded.data, moments = excluded.moments, v = excluded.v`,
      path,
      collection,
      text,
      dated,
      v,
    );
    this.#remember(path, { ...draft, value: value as Data, text, v });
  }

  /** With `since` only what changed after that commit. */
  list(query: Query, since?: number): FoundDocument[] {
    const { text, values } = selection(query, since);
    const order = ordering(query);
    const rows = this.#statement(`SELECT path, data FROM docs ${text}${order.text}`).all(
      ...values,
      ...order.values,
    ) as unknown as Row[];
    return rows.map(({ path, data }) => ({ path, data: JSON.parse(data) as Data }));
  }

  /** The next matches as JSON, as many as make a list of this length: of thousands none is taken apart. */
  listPart(query: Query, from: Cursor, length: number): FoundText {
    const { rows, ...rest } = this.#nextRows<Row>(
      "path, data",
      query,
      from,
      length,
      ({ data }) => data.length,
    );
    const texts = rows.map(({ path, data }) => `{"path":${JSON.stringify(path)},"data":${data}}`);
    return { text: `[${texts.join()}]`, count: texts.length, ...rest };
  }

  /** The next of them, as many as have so many characters together. */
  listPathsPart(query: Query, from: Cursor, length: number): FoundPaths {
    const { rows, ...rest } = this.#nextRows("path", query, from, length, ({ path }) => path.length);
    return { paths: rows.map(({ path }) => path), ...rest };
  }

  /** Matches in the order of their commits, until they are as long together as `length`. */
  #nextRows<Found extends Pick<Row, "path">>(
    columns: string,
    query: Query,
    { v, after }: Cursor,
    length: number,
    lengthOf: (row: Found) => number,
  ): { readonly rows: readonly Found[]; readonly upTo?: Cursor } {
    const { text, values } = selection(query, v);
    const sql = `SELECT ${columns}, v FROM docs ${text} AND (v > ? OR path > ?) ORDER BY v, path`;
    const rows: (Found & { readonly v: number })[] = [];
    let room = length;
    for (const row of this.#statement(sql).iterate(...values, v + 1, after)) {
      const last = rows.at(-1);
      if (last && room <= 0) return { rows, upTo: { v: last.v - 1, after: last.path } };
      const next = row as unknown as Found & { readonly v: number };
      rows.push(next);
      room -= lengthOf(next);
    }
    return { rows };
  }

  /** Only these fields, without taking the rest apart. */
  fields(path: string, names: readonly string[]): Data | null {
    const latest = this.#latest.get(path);
    if (latest) return fieldsOf(latest.value, names);
    const columns = names.map((name, index) => `data -> '$."${name}"' AS f${index}`);
    const row = this.#row<Readonly<Record<string, string | null>>>(
      `SELECT ${columns.join()} FROM docs WHERE path = ?`,
      path,
    );
    if (!row) return null;
    const fields = names.flatMap((name, index) => {
      const text = row[`f${index}`];
      return typeof text === "string" ? [[name, JSON.parse(text) as Value] as const] : [];
    });
    return Object.fromEntries(fields);
  }

  /** What changed in a collection after a commit, the oldest first, some `count` at a time; whole commits only. */
  changedNext(
    collection: string,
    since: number,
    count: number,
  ): readonly (FoundDocument & { readonly v: number })[] {
    const next = "SELECT v FROM docs WHERE coll = ? AND v > ? ORDER BY v LIMIT ?";
    const sql = `SELECT path, data, v FROM docs WHERE coll = ? AND v > ? AND v <= (SELECT max(v) FROM (${next})) ORDER BY v`;
    const values = [collection, since];
    const rows = this.#statement(sql).all(...values, ...values, count) as unknown as (Row & { v: number })[];
    return rows.map(({ path, data, v }) => ({ path, data: JSON.parse(data) as Data, v }));
  }

  listPaths(query: Query): string[] {
    const { text, values } = selection(query);
    const rows = this.#statement(`SELECT path FROM docs ${text}`).all(...values) as unknown as Row[];
    return rows.map(({ path }) => path);
  }

  count(query: Query): number {
    const { text, values }: Sql = selection(query);
    return this.#row<{ matches: number }>(`SELECT count(*) AS matches FROM docs ${text}`, ...values)!.matches;
  }

  /** Reads no document: all of it stands in the index. */
  countAlike(collection: string, uid: string): Alike[] {
    const [owner, ...fields] = COUNTED_FIELDS.get(collection)!;
    const { text, values } = selection({ collection, where: [[owner, "==", uid]] });
    const columns = fields.map(ifShort).join();
    const sql = `SELECT count(*), ${columns} FROM docs ${text} GROUP BY ${columns} LIMIT ${MOST_GROUPS}`;
    return this.#statement(sql)
      .all(...values)
      .map((row) => {
        const [count, ...fieldValues] = Object.values(row as Readonly<Record<string, Value>>);
        const present = fields.flatMap((field, at) =>
          fieldValues[at] === null ? [] : [[field, fieldValues[at]!] as const],
        );
        return { count: Number(count), fields: Object.fromEntries(present) };
      });
  }

  /** Paths of what was written or deleted after a commit, in that order. */
  pathsSince(v: number): string[] {
    const sql = "SELECT path, v FROM docs WHERE v > ? UNION SELECT path, v FROM gone WHERE v > ? ORDER BY v";
    return (this.#statement(sql).all(v, v) as unknown as Row[]).map(({ path }) => path);
  }

  /** The next ones in the order of the paths. */
  pathsAfter(path: string, count: number): string[] {
    const sql = "SELECT path FROM docs WHERE path > ? ORDER BY path LIMIT ?";
    return (this.#statement(sql).all(path, count) as unknown as Row[]).map((row) => row.path);
  }

  /** All that begin like this, or the next ones behind `after`. */
  pathsFrom(beginning: string, after = "", count = -1): string[] {
    const sql = "SELECT path FROM docs WHERE path >= ? AND path < ? AND path > ? ORDER BY path LIMIT ?";
    const end = `${beginning}\u{10FFFF}`;
    return (this.#statement(sql).all(beginning, end, after, count) as unknown as Row[]).map(
      ({ path }) => path,
    );
  }

  forgetDeletion(path: string) {
    this.#run("DELETE FROM gone WHERE path = ?", path);
  }

  /** Of all whose paths begin like this. */
  forgetDeletions(beginning: string) {
    this.#run("DELETE FROM gone WHERE path >= ? AND path < ?", beginning, `${beginning}\u{10FFFF}`);
  }

  /** A list that is newly indexed would otherwise be missing for all documents that are there already. */
  #indexLists(lists: string) {
    inTransaction(this.#database, () => {
      this.#run("DELETE FROM members");
      for (const [collection, field] of INDEXED_LISTS) {
        this.#run(
          `INSERT OR IGNORE INTO members SELECT coll, ?, item.value, docs.path
           FROM docs, json_each(data, '$."${field}"') AS item
           WHERE coll = ? AND json_type(data, '$."${field}"') = 'array' AND item.type = 'text'`,
          field,
          collection,
        );
      }
      this.keepMeta("lists", lists);
    });
  }

  #run(sql: string, ...values: (string | number | null)[]) {
    this.#statement(sql).run(...values);
  }

  #row<Found>(sql: string, ...values: (string | number | null)[]): Found | undefined {
    return this.#statement(sql).get(...values) as Found | undefined;
  }

  #statement(sql: string) {
    let statement = this.#statements.get(sql);
    if (!statement) {
      // Queries of many forms may come; starting again is simpler than finding the oldest.
      if (this.#statementsSize > STATEMENTS_KEPT) {
        this.#statements.clear();
        this.#statementsSize = 0;
      }
      this.#statementsSize += sql.length;
      statement = this.#database.prepare(sql);
      this.#statements.set(sql, statement);
    }
    return statement;
  }
}
