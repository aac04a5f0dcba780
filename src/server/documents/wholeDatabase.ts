import { chmodSync, existsSync, renameSync, rmSync, statSync } from "node:fs";
import { lookInto, openDatabase, type Database } from "./sqlite.ts";

export class SpoiledDatabase extends Error {
  constructor(file: string) {
    super(
      `The database ${file} is spoiled. Put a copy in its place, as README.md says under "Putting a copy back".`,
    );
    this.name = "SpoiledDatabase";
  }
}

/**
 * Opens the server's own database if it is whole. A server that was ended in the middle leaves its log behind, and SQLite
 * lays that over whatever file stands beside it: also over a copy that somebody has put back, which spoils it. Such a
 * log is put aside, and `tell` says so.
 */
export function openWhole(file: string, tell: (sentence: string) => void): Database {
  const log = `${file}-wal`;
  // Earlier versions let everybody on the machine read them, and so do some ways to copy.
  for (const one of [file, log, `${file}-shm`]) if (existsSync(one)) chmodSync(one, 0o600);
  if (existsSync(file)) {
    const hasLog = (statSync(log, { throwIfNoEntry: false })?.size ?? 0) > 0;
    const isRight = isWhole(file, !hasLog) && !(hasLog && isOfAnother(file));
    if (!isRight) {
      if (!hasLog || !isWhole(file, true)) throw new SpoiledDatabase(file);
      const aside = `${log}-of-another-copy`;
      renameSync(log, aside);
      rmSync(`${file}-shm`, { force: true });
      tell(`${log} belongs to another copy of the database. It is called ${aside} now: delete it.`);
    }
  }
  return openDatabase(file);
}

/** undefined: it can't be read that far. */
function look(file: string, isAlone: boolean, query: string) {
  try {
    return lookInto(file, isAlone, query);
  } catch (error) {
    if (UNREADABLE.has(Number((error as { errcode?: number }).errcode) & 0xff)) return undefined;
    throw error;
  }
}

/** SQLite's codes for a table that is missing, a damaged file and one that is no database. */
const UNREADABLE = new Set([1, 11, 26]);

const isWhole = (file: string, isAlone: boolean) =>
  look(file, isAlone, "SELECT quick_check FROM pragma_quick_check(NULL, 'there')")?.quick_check === "ok";

const NOTES = `
  SELECT (SELECT value FROM there.meta WHERE name = 'epoch') AS epoch,
    (SELECT value FROM there.meta WHERE name = 'epoch in the file') AS "in file"`;

/** Each start has its epoch in the file itself before it notes so in the log. */
function isOfAnother(file: string): boolean {
  const alone = look(file, true, NOTES);
  const withLog = look(file, false, NOTES);
  if (typeof alone?.epoch !== "string" || typeof withLog?.epoch !== "string") return false;
  return withLog.epoch === withLog["in file"] && withLog.epoch !== alone.epoch;
}
