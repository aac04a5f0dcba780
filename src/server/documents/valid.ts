/** Nothing that comes from outside gets past here in a form the rest does not expect. */
import type { Change, Comparison, Data, Query, Value, Write } from "../../cloud/documents.ts";
import { isData } from "../../rules/records/kinds.ts";
import { CloudError } from "../../cloud/errors.ts";
import { MOST_FIELDS, MOST_WRITES_IN_A_FRAME } from "../../cloud/protocol.ts";

const DEEPEST = 40;
const LONGEST_PATH = 1500;
const COMPARISONS = new Set<unknown>(["==", "!=", "<", "<=", ">", ">=", "in", "has"] satisfies Comparison[]);

function refuse(message: string): never {
  throw new CloudError("invalid-argument", message);
}

const isText = (value: unknown): value is string => typeof value === "string";

/** What JSON.parse returned, as a value: only depth, dangerous keys and half characters are left to check. */
export function validValue(value: unknown, depth = 0): Value {
  if (isText(value) && !value.isWellFormed()) refuse("A character is incomplete.");
  if (typeof value !== "object" || value === null) return value as Value;
  if (depth > DEEPEST) refuse("The data is nested too deeply.");
  if (Array.isArray(value)) for (const item of value) validValue(item, depth + 1);
  else {
    const names = Object.keys(value);
    if (names.length > MOST_FIELDS) refuse("These are too many fields.");
    for (const name of names) validValue((value as Data)[validName(name)], depth + 1);
  }
  return value as Value;
}

function validName(name: unknown): string {
  if (!isText(name) || name === "__proto__" || !name.isWellFormed()) refuse("This is no name for a field.");
  return name;
}

function validSegments(path: unknown): readonly string[] {
  if (!isText(path) || path.length > LONGEST_PATH || !path.isWellFormed()) refuse("This is no path.");
  const segments = path.split("/");
  if (segments.some((segment) => segment === "" || segment === "__proto__" || /\p{Cc}/u.test(segment))) {
    refuse("This is no path.");
  }
  return segments;
}

export function validDocumentPath(path: unknown): string {
  if (validSegments(path).length < 2) refuse("This path names a collection, not a document.");
  return path as string;
}

function validChange(change: unknown): Change {
  if (!Array.isArray(change)) refuse("This is no change.");
  const [path, kind, value] = change as unknown[];
  if (!Array.isArray(path) || path.length === 0 || path.length > DEEPEST) refuse("This is no field.");
  path.forEach(validName);
  switch (kind) {
    case "delete":
    case "now":
      break;
    case "set":
    case "atLeast":
      if (value === undefined) refuse("A value is missing.");
      validValue(value);
      break;
    case "inc":
      if (!Number.isFinite(value)) refuse("Only a number can be added.");
      break;
    case "union":
    case "remove":
      if (!Array.isArray(value)) refuse("A list is missing.");
      validValue(value);
      break;
    default:
      refuse("This kind of change is unknown.");
  }
  return change as unknown as Change;
}

function validWrite(write: unknown): Write {
  if (!isData(write)) refuse("This is no write.");
  const { do: kind, path, data, changes, at } = write;
  if (kind !== "set" && kind !== "merge" && kind !== "update" && kind !== "delete") refuse("Unknown write.");
  if (data !== undefined && !isData(data)) refuse("A document holds named fields.");
  if (changes !== undefined && !Array.isArray(changes)) refuse("The changes are no list.");
  if (!Number.isFinite(at) || (at as number) < 0) refuse("The moment of the write is missing.");
  return {
    do: kind,
    path: validDocumentPath(path),
    ...(data && { data: validValue(data) as Data }),
    ...(changes && { changes: changes.map(validChange) }),
    at: Math.round(at as number),
  };
}

export function validWrites(writes: unknown): readonly Write[] {
  if (!Array.isArray(writes) || writes.length === 0) refuse("There is nothing to write.");
  if (writes.length > MOST_WRITES_IN_A_FRAME) refuse("These are too many writes at once.");
  return writes.map(validWrite);
}

export function validQuery(query: unknown): Query {
  if (!isData(query)) refuse("This is no query.");
  const { collection, where = [], order, limit } = query;
  validSegments(collection);
  if (!Array.isArray(where) || where.length > 10) refuse("The conditions are no short list.");
  for (const condition of where) {
    if (!Array.isArray(condition) || !isFieldName(condition[0]) || !COMPARISONS.has(condition[1])) {
      refuse("This is no condition.");
    }
    const values: unknown = condition[1] === "in" ? condition[2] : [condition[2]];
    if (condition[1] === "has" && !isText(condition[2])) refuse("Lists are searched for texts only.");
    const isPlain = (value: unknown) =>
      value === null || ["string", "number", "boolean"].includes(typeof validValue(value));
    if (!Array.isArray(values) || values.length > 100 || !values.every(isPlain)) {
      refuse("This is nothing to compare with.");
    }
  }
  if (order !== undefined) {
    if (!Array.isArray(order) || !isFieldName(order[0]) || (order[1] !== "up" && order[1] !== "down")) {
      refuse("This is no order.");
    }
  }
  if (limit !== undefined && (!Number.isInteger(limit) || (limit as number) < 1)) refuse("This is no limit.");
  return query as unknown as Query;
}

/** Names that can stand in a query as they are. */
const isFieldName = (name: unknown) => isText(name) && /^[\w-]{1,100}$/.test(name) && name !== "__proto__";
