import type { Change, Value, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { changeAt, merge, newest, replace, type Dated } from "./moments.ts";

/** What a write makes of a document. `now` is the server's clock; no tap can lie after it. */
export function carryOut(write: Write, old: Dated, now: number): Dated {
  const at = Math.min(write.at, now);
  switch (write.do) {
    case "delete":
      return newest(old.moments) > at ? old : { value: undefined, moments: at };
    case "set":
      return changed(replace(old, write.data ?? {}, at), write.changes, at, now);
    case "update":
      if (old.value === undefined) throw new CloudError("not-found");
      return changed(merge(old, write.data ?? {}, at), write.changes, at, now);
    case "merge":
      return changed(merge(old, write.data ?? {}, at), write.changes, at, now);
  }
}

function changed(document: Dated, changes: readonly Change[] = [], at: number, now: number): Dated {
  // Nothing to change in what was deleted after the tap.
  if (document.value === undefined) return document;
  return changes.reduce(
    (done, change) => changeAt(done, change[0], at, (field) => changeField(field, change, at, now)),
    document,
  );
}

function changeField(field: Dated, change: Change, at: number, now: number): Dated {
  const moments = Math.max(newest(field.moments), at);
  switch (change[1]) {
    case "set":
      return replace(field, change[2], at);
    case "delete":
      return replace(field, undefined, at);
    case "now":
      return replace(field, now, at);
    // The order of these does not matter, so they count even if they arrive late.
    case "inc":
      return { value: (typeof field.value === "number" ? field.value : 0) + change[2], moments };
    case "union":
      return { value: union(listOf(field.value), change[2]), moments };
    case "remove": {
      const removed = new Set(change[2].map(keyOf));
      return { value: listOf(field.value).filter((item) => !removed.has(keyOf(item))), moments };
    }
  }
}

const listOf = (value: Value | undefined): readonly Value[] => (Array.isArray(value) ? value : []);
const keyOf = (item: Value) => (typeof item === "string" ? item : `\u0000${JSON.stringify(item)}`);

function union(list: readonly Value[], more: readonly Value[]): Value[] {
  const known = new Set(list.map(keyOf));
  const added = more.filter((item) => {
    const key = keyOf(item);
    return !known.has(key) && known.add(key);
  });
  return [...list, ...added];
}
