import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { DatabaseSyncInstance } from "@photostructure/sqlite";

/** Node brings SQLite along from 22.13 on; for earlier versions the package has the same interface, and goes with them. */
type Library = typeof import("@photostructure/sqlite");
const builtIn = process.getBuiltinModule("node:sqlite") as Library | undefined;
const { DatabaseSync } = builtIn ?? (await import("@photostructure/sqlite"));

export type Database = DatabaseSyncInstance;

/**
 * `file` may be ":memory:". An answered write must outlive a power cut, so synchronous = FULL. A program that copies
 * each change elsewhere locks the database for a moment now and then. What is deleted is overwritten in the file.
 */
export function openDatabase(file: string): Database {
  const database = new DatabaseSync(file);
  database.exec(
    `PRAGMA busy_timeout = 5000; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON;
     PRAGMA secure_delete = ON`,
  );
  return database;
}

/**
 * Reads one row of a database, called `there` in the query, and leaves everything as it is. `isAlone`: without the log
 * that lies beside the file.
 */
export function lookInto(file: string, isAlone: boolean, query: string) {
  const address = `${pathToFileURL(file).href}?${isAlone ? "immutable=1" : "mode=ro"}`.replaceAll("'", "''");
  const database = new DatabaseSync(":memory:");
  try {
    // A statement of its own would hold the file for as long as this process lives.
    database.exec(`ATTACH '${address}' AS there; CREATE TABLE found AS ${query}; DETACH there`);
    return database.prepare("SELECT * FROM found").get();
  } finally {
    database.close();
  }
}

/**
 * Brings what stands only in the log into the file itself, and empties the log. False: the disk is full, or a program
 * that copies the database still needs the log. Nothing is lost then, and nobody waits for it.
 */
export function foldIn(database: Database): boolean {
  database.exec("PRAGMA busy_timeout = 0");
  try {
    return database.prepare("PRAGMA wal_checkpoint(TRUNCATE)").get()?.busy === 0;
  } catch (error) {
    if (isDiskFault(error)) return false;
    throw error;
  } finally {
    database.exec("PRAGMA busy_timeout = 5000");
  }
}

const BUSY = 5;
const FULL = 13;
/** SQLite's codes for a disk that is full, damaged or out of reach, or memory that is: nothing we did wrong. */
const FAULTS = new Set([5, 6, 7, 8, 10, 11, 13, 14, 15, 26]);

export const isFullDisk = (error: unknown) =>
  (error as { errcode?: number }).errcode === FULL || (error as { code?: unknown }).code === "ENOSPC";

const READ_ONLY = 8;
const NOT_OPENED = 14;

/** Nothing is lost: the files belong to another user of the machine, as after a start with sudo. */
export const isWriteProtected = (error: unknown) =>
  [READ_ONLY, NOT_OPENED].includes(Number((error as { errcode?: number }).errcode) & 0xff);

/** What was refused for such a fault may succeed another time. */
export function isDiskFault(error: unknown): boolean {
  const { code, errcode } = error as { code?: unknown; errcode?: number };
  return code === "ERR_SQLITE_ERROR" && FAULTS.has(Number(errcode) & 0xff);
}

const inTheMiddle = new WeakSet<Database>();

/** Whoever asks was called from inside of `inTransaction`. */
export const isInTransaction = (database: Database) => inTheMiddle.has(database);

/** All of it or nothing. Not to be nested, and nothing in it may wait. */
export function inTransaction<Result>(database: Database, work: () => Result): Result {
  database.exec("BEGIN IMMEDIATE");
  inTheMiddle.add(database);
  try {
    const result = work();
    database.exec("COMMIT");
    return result;
  } catch (error) {
    try {
      database.exec("ROLLBACK");
    } catch {
      // A full disk has ended the transaction already.
    }
    throw error;
  } finally {
    inTheMiddle.delete(database);
  }
}

/**
 * Two servers on one folder would each miss what the other saves. The lock is the system's: it ends with the
 * process, however that ends. Returns the way to give it back.
 */
export function lockFolder(folder: string): () => void {
  const lock = new DatabaseSync(join(folder, "lock"));
  try {
    lock.exec("BEGIN EXCLUSIVE");
  } catch (error) {
    lock.close();
    throw (error as { errcode?: number }).errcode === BUSY ? new FolderInUse(folder) : error;
  }
  return () => lock.close();
}

export class FolderInUse extends Error {
  constructor(folder: string) {
    super(`Another server uses the folder ${folder}. Stop it, or choose another folder with DATA.`);
    this.name = "FolderInUse";
  }
}
