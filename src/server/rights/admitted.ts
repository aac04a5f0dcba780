/**
 * Input validation: nothing behind it sees a name, a form or a length that the tables of records and functions don't
 * know.
 *
 * Names that no record has are left out and noted, since a refusal costs the phone all that it sent along. What isn't
 * of its kind, or too long, is refused.
 */

import type { Change, FieldPath, Value, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { isData, isList, type ReportFault } from "../../rules/records/kinds.ts";
import { type KeyShape, LONGEST_CODE, type Shape } from "../../rules/records/shape.ts";
import type { SentWrite } from "../documents/index.ts";

/** Of the field in which it stands: values are private. */
function refuse(field: string, why = "is not of its kind"): never {
  throw new CloudError("invalid-argument", `"${field}" ${why}.`);
}
const TOO_LONG = "is too long";

const isKey = (key: string, shape: KeyShape) =>
  key.length <= (shape.is === "code" ? LONGEST_CODE : shape.most) &&
  (shape.is === "code" || !shape.pattern || shape.pattern.test(key)) &&
  key !== "__proto__" &&
  key.isWellFormed();

/** Whether people write this field. All others are the server's. */
export const isForPeople = (document: Shape, field: string) =>
  (shapeBelow(document, field) ?? { is: "nothing" }).is !== "nothing";

/** What may stand under a name; undefined where nobody knows it. */
function shapeBelow(shape: Shape, name: string): Shape | undefined {
  if (shape.is === "fields") {
    if (Object.hasOwn(shape.of, name)) return shape.of[name];
    return shape.others && shapeBelow(shape.others, name);
  }
  return shape.is === "map" && isKey(name, shape.keys) ? shape.of : undefined;
}

const lengthOf = (value: Value | undefined) => (value === undefined ? 0 : JSON.stringify(value).length);

/** The value as far as it is known; undefined where nothing of it is. `field` is the one in which it stands. */
export function admitted(
  shape: Shape,
  sent: unknown,
  field: string,
  leftOut: ReportFault,
): Value | undefined {
  const value = inShape(shape, sent, field, leftOut);
  const longest = "longest" in shape ? shape.longest : undefined;
  if (longest !== undefined && lengthOf(value) > longest) refuse(field, TOO_LONG);
  return value;
}

function inShape(shape: Shape, sent: unknown, field: string, leftOut: ReportFault): Value | undefined {
  // Absent, as for a date that was taken back.
  if (sent === null) return null;
  switch (shape.is) {
    case "nothing":
      return undefined;
    case "flag":
      return typeof sent === "boolean" ? sent : refuse(field);
    case "number":
      // Larger ones are no exact figures, and two of them can make one that can't be stored.
      return typeof sent === "number" && Math.abs(sent) <= Number.MAX_SAFE_INTEGER ? sent : refuse(field);
    case "code":
      if (typeof sent === "boolean" || Number.isFinite(sent)) return sent as Value;
      return inShape({ is: "text", most: LONGEST_CODE }, sent, field, leftOut);
    case "text":
      if (typeof sent !== "string" || !sent.isWellFormed()) refuse(field);
      if (sent.length > shape.most) refuse(field, TOO_LONG);
      return !shape.pattern || shape.pattern.test(sent) ? sent : refuse(field);
    case "list":
    case "places": {
      if (!Array.isArray(sent)) refuse(field);
      if (shape.is === "list" && sent.length > shape.most) refuse(field, TOO_LONG);
      // Each place keeps its meaning.
      if (shape.is === "places")
        return shape.of
          .slice(0, sent.length)
          .map((of, index) => admitted(of, sent[index], field, leftOut) ?? null);
      const entries: Value[] = [];
      for (const entry of sent as unknown[]) {
        const value = admitted(shape.of, entry, field, leftOut);
        if (value !== undefined) entries.push(value);
      }
      return entries;
    }
    case "fields":
    case "map": {
      if (!isData(sent)) refuse(field);
      const names = Object.keys(sent);
      if (shape.is === "map" && names.length > shape.most) refuse(field, TOO_LONG);
      const entries: Record<string, Value> = {};
      for (const name of names) {
        const below = shapeBelow(shape, name);
        if (!below) leftOut(`an entry of "${field}"`);
        const value = below && admitted(below, sent[name], field, leftOut);
        if (value !== undefined) entries[name] = value;
      }
      return entries;
    }
  }
}

const isFieldPath = (path: unknown): path is FieldPath =>
  Array.isArray(path) && path.length > 0 && path.every((name) => typeof name === "string");

/** What one change says, as far as it is known: put together anew, of parts that were looked at. */
function admittedChange(document: Shape, sent: unknown, leftOut: ReportFault): Change[] {
  const [path, kind, operand, before]: readonly unknown[] = Array.isArray(sent) ? sent : [];
  if (!isFieldPath(path)) refuse("A change", "names no field");
  const field = path[0]!;
  const shape = path.reduce<Shape | undefined>((above, name) => above && shapeBelow(above, name), document);
  if (!shape) leftOut(path.length > 1 ? `an entry of ${describe(field)}` : describe(field));
  if (!shape || shape.is === "nothing") return [];
  const value = (of: unknown) => admitted(shape, of, field, leftOut);
  const list = (of: unknown) => {
    const items = value(of);
    return isList(items) ? items : refuse(field);
  };
  switch (kind) {
    case "delete":
      return [[path, kind]];
    case "set": {
      const newValue = value(operand);
      return newValue === undefined ? [] : [[path, kind, newValue]];
    }
    case "now":
      return shape.is === "number" ? [[path, kind]] : refuse(field);
    case "inc": {
      const more = shape.is === "number" ? value(operand) : undefined;
      return typeof more === "number" ? [[path, kind, more]] : refuse(field);
    }
    case "union":
    case "remove":
      return shape.is === "list" ? [[path, kind, list(operand)]] : refuse(field);
    case "places":
      return shape.is === "places" ? [[path, kind, list(operand), list(before)]] : refuse(field);
    default:
      return refuse(field, "can't be changed like this");
  }
}

/** People make names up, and some are private. */
const describe = (field: string) => (/^\w{1,40}$/.test(field) ? `"${field}"` : "a field");

/** What a write says, as far as the records of its document know it. */
export function admittedWrite(
  document: Shape,
  { data, changes, ...write }: SentWrite,
  leftOut: ReportFault,
): Write {
  if (document.is === "nothing") throw new CloudError("permission-denied");
  const fields = Object.entries(data ?? {}).flatMap(([field, sent]) => {
    const shape = shapeBelow(document, field);
    if (!shape) leftOut(describe(field));
    const value = shape && admitted(shape, sent, field, leftOut);
    return value === undefined ? [] : [[field, value] as const];
  });
  return {
    ...write,
    ...(data && { data: Object.fromEntries(fields) }),
    ...(changes && { changes: changes.flatMap((change) => admittedChange(document, change, leftOut)) }),
  };
}

const sizeOf = (value: Value | undefined) =>
  Array.isArray(value) ? value.length : isData(value) ? Object.keys(value).length : 0;

function refuseLonger(field: string): never {
  throw new CloudError("resource-exhausted", `"${field}" ${TOO_LONG}.`);
}

/** Lists and maps grow by one entry at a time. What was too long before there was an end may stay, and become shorter. */
export function refuseGrown(
  shape: Shape,
  before: Value | undefined,
  after: Value | undefined,
  field: string,
) {
  if (after === before || after === undefined) return;
  const isLonger = (most: number | undefined, length: (value: Value | undefined) => number) =>
    most !== undefined && length(after) > most && length(after) > length(before);
  if ("most" in shape && shape.is !== "text" && isLonger(shape.most, sizeOf)) refuseLonger(field);
  if ("longest" in shape && isLonger(shape.longest, lengthOf)) refuseLonger(field);
  if ((shape.is !== "map" && shape.is !== "fields") || !isData(after)) return;
  const oldFields = isData(before) ? before : {};
  for (const name in after) {
    const earlier = Object.hasOwn(oldFields, name) ? oldFields[name] : undefined;
    // Of years of days one is new.
    const below = after[name] === earlier ? undefined : shapeBelow(shape, name);
    if (below) refuseGrown(below, earlier, after[name], field);
  }
}
