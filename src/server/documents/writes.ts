import { changedValue } from "../../cloud/apply.ts";
import { type Change, type Data, LONG_AGO, type Value, type Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { isData } from "../../rules/records/kinds.ts";
import { changeAll, merge, newest, replace, type Dated } from "./moments.ts";

/** What a write makes of a document. `now` is the server's clock; no tap can lie after it. */
export function carryOut(write: Write, stored: Dated, now: number): Dated {
  const at = Math.min(write.at, now);
  // The server's clock was set back: a moment to come would keep everybody's changes out until then.
  const old = newest(stored.moments) > now ? { ...stored, moments: 0 } : stored;
  switch (write.do) {
    case "delete":
      return newest(old.moments) > at ? old : { value: undefined, moments: at };
    case "set":
      return changed(replace(old, write.data ?? {}, at), write.changes, at, now);
    case "update":
    case "merge": {
      if (write.do === "update" && old.value === undefined) throw new CloudError("not-found");
      const { data = {} } = write;
      return changed(
        merge(old, at === LONG_AGO ? lackedBy(old.value, data) : data, at),
        write.changes,
        at,
        now,
      );
    }
  }
}

/** What fills a gap. All that stands there is newer than long ago, also if it came in the same way. */
const lackedBy = (stored: Value | undefined, data: Data): Data =>
  !isData(stored)
    ? data
    : Object.fromEntries(
        Object.entries(data).flatMap(([name, value]): [string, Value][] => {
          if (!Object.hasOwn(stored, name)) return [[name, value]];
          return isData(value) && isData(stored[name]) ? [[name, lackedBy(stored[name], value)]] : [];
        }),
      );

function changed(document: Dated, changes: readonly Change[] = [], at: number, now: number): Dated {
  // Nothing to change in what was deleted after the tap.
  if (document.value === undefined) return document;
  const steps = changes.map((change) => ({
    path: change[0],
    change: (field: Dated) => changeField(field, change, at, now),
  }));
  return changeAll(document, steps, at);
}

function changeField(field: Dated, change: Change, at: number, now: number): Dated {
  const value = changedValue(field.value, change, now);
  const isReplacing = change[1] === "set" || change[1] === "delete" || change[1] === "now";
  if (isReplacing) return replace(field, value, at);
  // The order of these changes does not matter, so they count even if they arrive late.
  return { value, moments: Math.max(newest(field.moments), at) };
}
