import { asNumber, isData, isList } from "../rules/records/kinds.ts";
import { type Change, type Data, type FieldPath, LONG_AGO, type Value, type Write } from "./documents.ts";
import { CloudError } from "./errors.ts";

/** Are two values the same content? The order of fields doesn't count. */
export function sameValue(a: Value | undefined, b: Value | undefined): boolean {
  if (a === b) return true;
  if (isList(a) && isList(b)) return a.length === b.length && a.every((item, i) => sameValue(item, b[i]));
  if (!isData(a) || !isData(b)) return false;
  const keys = Object.keys(a);
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && sameValue(a[key], b[key]))
  );
}

/** The same for the same content. Lists of thousands are compared by it, instead of each item with each. */
function nameOf(value: Value): Value {
  if (typeof value === "string") return `'${value}`;
  if (typeof value !== "object" || value === null) return value;
  const inOrder = (_: string, part: Value) =>
    isData(part) ? Object.fromEntries(Object.entries(part).toSorted(([a], [b]) => (a < b ? -1 : 1))) : part;
  return JSON.stringify(value, inOrder);
}

const countIn = (stored: Value | undefined) => {
  const number = asNumber(stored);
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
};

const higher = (old: Value | undefined, value: Value): Value => {
  if (isData(value)) {
    const oldFields = isData(old) ? old : {};
    const parts = Object.entries(value).map(([name, part]) => [name, higher(oldFields[name], part)] as const);
    return { ...oldFields, ...Object.fromEntries(parts) };
  }
  if (isList(value)) return value.map((part, index) => higher(isList(old) ? old[index] : undefined, part));
  return typeof value === "number" ? Math.max(countIn(old) ?? value, value) : value;
};

/** What one change makes of the value that stands in its field. */
export function changedValue(old: Value | undefined, change: Change, now: number): Value | undefined {
  switch (change[1]) {
    case "set":
      return change[2];
    case "delete":
      return undefined;
    case "now":
      return now;
    case "inc":
      return (countIn(old) ?? 0) + change[2];
    case "atLeast":
      return higher(old, change[2]);
    case "union": {
      const items = isList(old) ? old : [];
      const names = new Set(items.map(nameOf));
      return [...items, ...change[2].filter((item) => names.size < names.add(nameOf(item)).size)];
    }
    case "remove": {
      const removedNames = new Set(change[2].map(nameOf));
      return isList(old) ? old.filter((item) => !removedNames.has(nameOf(item))) : [];
    }
    case "places": {
      const [, , list, before] = change;
      const items = isList(old) ? old : before;
      return list.map((value, index) => (sameValue(value, before[index]) ? (items[index] ?? value) : value));
    }
  }
}

function withChange(data: Data, change: Change, now: number, path: FieldPath = change[0]): Data {
  const [field, ...rest] = path;
  if (field === undefined) return data;
  const old = Object.hasOwn(data, field) ? data[field] : undefined;
  const value =
    rest.length === 0
      ? changedValue(old, change, now)
      : withChange(isData(old) ? old : {}, change, now, rest);
  if (value !== undefined) return { ...data, [field]: value };
  const { [field]: _gone, ...others } = data;
  return others;
}

function merged(old: Data, newData: Data): Data {
  const result: Record<string, Value> = { ...old };
  for (const [field, value] of Object.entries(newData)) {
    const oldValue = Object.hasOwn(old, field) ? old[field] : undefined;
    result[field] = isData(oldValue) && isData(value) ? merged(oldValue, value) : value;
  }
  return result;
}

/**
 * The document after the write; null: there is none. Pure, so the server decides with it and the phone
 * shows with it what is still on its way. It doesn't ask which change is newer, except for what fills in gaps.
 */
export function applyWrite(old: Data | null, write: Write, now: number): Data | null {
  if (write.do === "delete") return null;
  if (write.do === "update" && !old) throw new CloudError("not-found");
  const [oldData, data] = [old ?? {}, write.data ?? {}];
  const laid = write.at === LONG_AGO ? merged(data, oldData) : merged(oldData, data);
  const base = write.do === "set" ? data : laid;
  return (write.changes ?? []).reduce((data, change) => withChange(data, change, now), base);
}
