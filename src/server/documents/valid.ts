/** Frames have the form that the rest expects. What they say of documents is looked at by `admitted`, with their records. */

import type { Query, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { MOST_WRITES_IN_A_FRAME } from "../../cloud/protocol.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { isData } from "../../rules/records/kinds.ts";
import { isNamed, pathPattern } from "../collections/patterns.ts";

/** In characters. The longest name in one is a word, or the id of a sentence. */
const LONGEST_PATH = 200;

function refuse(message: string): never {
  throw new CloudError("invalid-argument", message);
}

const isText = (value: unknown): value is string => typeof value === "string";

const isName = (segment: string) => segment !== "" && segment !== "__proto__" && !/\p{Cc}/u.test(segment);

function isDocumentPath(path: unknown): path is string {
  if (!isText(path) || path.length > LONGEST_PATH || !path.isWellFormed()) return false;
  const segments = path.split("/");
  return segments.length > 1 && segments.every(isName);
}

/** Where nothing can be, nothing is: links get damaged on their way, and pages wait for the answer. */
export const canBeThere = (path: unknown): path is string => isDocumentPath(path) && isNamed(path);

/** What somebody sent. Nobody has looked at the values yet, so only `admittedWrite` can make a `Write` of it. */
export interface SentWrite extends Pick<Write, "do" | "path" | "at"> {
  readonly data?: Readonly<Record<string, unknown>>;
  readonly changes?: readonly unknown[];
}

function validWrite(write: unknown): SentWrite {
  if (!isData(write)) refuse("This is no write.");
  const { do: kind, path, data, changes, at } = write;
  if (kind !== "set" && kind !== "merge" && kind !== "update" && kind !== "delete") refuse("Unknown write.");
  if (data !== undefined && !isData(data)) refuse("A document holds named fields.");
  if (changes !== undefined && !Array.isArray(changes)) refuse("The changes are no list.");
  if (!Number.isFinite(at) || (at as number) < 0 || (at as number) > Number.MAX_SAFE_INTEGER)
    refuse("The moment of the write is missing.");
  if (!isDocumentPath(path)) refuse("This is no path of a document.");
  return {
    do: kind,
    path,
    ...(data && { data }),
    ...(changes && { changes: changes as readonly unknown[] }),
    at: Math.round(at as number),
  };
}

export function validWrites(writes: unknown): readonly SentWrite[] {
  if (!Array.isArray(writes) || writes.length === 0) refuse("There is nothing to write.");
  if (writes.length > MOST_WRITES_IN_A_FRAME) refuse("These are too many writes at once.");
  return writes.map(validWrite);
}

/** All questions of the app, with what the paths of their collections look like. */
const KNOWN = Object.values(QUERIES).map((ask) => ({ ask, fits: pathPattern(ask) }));

/** In characters: a name, an id, an address. */
const LONGEST_WANTED = 300;
const isWanted = (value: unknown): value is string =>
  isText(value) && value !== "" && value.length <= LONGEST_WANTED && value.isWellFormed();

/** Only what the app asks: all else could take as long as somebody likes. */
export function validQuery(query: unknown): Query {
  if (!isData(query)) refuse("This is no query.");
  const { collection, where = [], order, limit } = query;
  if (!isText(collection) || !Array.isArray(where)) refuse("This is no query.");
  const askedText = JSON.stringify([collection, where, order, limit]);
  for (const { ask, fits } of KNOWN) {
    const path = fits.exec(collection);
    if (!path) continue;
    // Asked again with the same values it must come to the same.
    let index = 0;
    const values = ask.compares.map(([, comparison]) => {
      const condition: unknown = where[index];
      index += comparison === "begins" ? 2 : 1;
      return Array.isArray(condition) ? (condition[2] as unknown) : undefined;
    });
    if (!values.every(isWanted)) continue;
    const knownQuery = (ask as (...values: string[]) => Query)(...path.slice(1), ...values);
    if (
      JSON.stringify([knownQuery.collection, knownQuery.where, knownQuery.order, knownQuery.limit]) ===
      askedText
    )
      return knownQuery;
  }
  throw new CloudError("permission-denied", "Nobody asks this question.");
}
