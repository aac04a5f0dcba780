import { collectionOf } from "../rules/records/address.ts";
import { sameValue } from "./apply.ts";
import {
  lastSegment,
  type Comparison,
  type Data,
  type FoundDocument,
  type Query,
  type Value,
} from "./documents.ts";

const fieldOf = (path: string, data: Data, field: string): Value | undefined =>
  field === "id" ? lastSegment(path) : Object.hasOwn(data, field) ? data[field] : undefined;

/** Only two numbers or two texts have an order; otherwise null. */
function order(a: Value | undefined, b: Value | undefined): number | null {
  if ((typeof a === "number" && typeof b === "number") || (typeof a === "string" && typeof b === "string")) {
    return a < b ? -1 : a > b ? 1 : 0;
  }
  return null;
}

function holds(value: Value | undefined, comparison: Comparison, wanted: Value): boolean {
  // A missing field matches nothing, "!=" included.
  if (value === undefined) return false;
  const difference = order(value, wanted);
  switch (comparison) {
    case "==":
      return sameValue(value, wanted);
    case "!=":
      return !sameValue(value, wanted);
    case "in":
      return Array.isArray(wanted) && wanted.some((item) => sameValue(value, item));
    case "has":
      return Array.isArray(value) && value.some((item) => sameValue(item, wanted));
    case "<":
      return difference !== null && difference < 0;
    case "<=":
      return difference !== null && difference <= 0;
    case ">":
      return difference !== null && difference > 0;
    case ">=":
      return difference !== null && difference >= 0;
  }
}

export const matches = (query: Query, path: string, data: Data): boolean =>
  collectionOf(path) === query.collection &&
  (query.where ?? []).every(([field, comparison, value]) =>
    holds(fieldOf(path, data, field), comparison, value),
  );

/** Brings matching documents into the query's order and keeps no more than its limit. */
export function arranged(query: Query, documents: Iterable<FoundDocument>): FoundDocument[] {
  const [field, direction] = query.order ?? ["id", "up"];
  const sign = direction === "up" ? 1 : -1;
  return [...documents]
    .filter(({ path, data }) => fieldOf(path, data, field) !== undefined)
    .toSorted(
      (a, b) =>
        sign * (order(fieldOf(a.path, a.data, field), fieldOf(b.path, b.data, field)) ?? 0) ||
        (a.path < b.path ? -1 : 1),
    )
    .slice(0, query.limit);
}
