import { collectionOf } from "../rules/records/address.ts";
import { sameValue } from "./apply.ts";
import { type Comparison, type Data, type FoundDocument, type Query, type Value } from "./documents.ts";

const fieldOf = (data: Data, field: string): Value | undefined =>
  Object.hasOwn(data, field) ? data[field] : undefined;

/** Only two numbers or two texts have an order; otherwise null. */
function difference(a: Value | undefined, b: Value | undefined): number | null {
  if ((typeof a === "number" && typeof b === "number") || (typeof a === "string" && typeof b === "string")) {
    return a < b ? -1 : a > b ? 1 : 0;
  }
  return null;
}

function holds(value: Value | undefined, comparison: Comparison, wanted: Value): boolean {
  // A missing field matches nothing.
  if (value === undefined) return false;
  const distance = difference(value, wanted);
  switch (comparison) {
    case "==":
      return sameValue(value, wanted);
    case "has":
      return Array.isArray(value) && value.some((item) => sameValue(item, wanted));
    case "<=":
      return distance !== null && distance <= 0;
    case ">":
      return distance !== null && distance > 0;
    case ">=":
      return distance !== null && distance >= 0;
  }
}

export const matches = (query: Query, path: string, data: Data): boolean =>
  collectionOf(path) === query.collection &&
  (query.where ?? []).every(([field, comparison, value]) => holds(fieldOf(data, field), comparison, value));

/** Brings matching documents into the query's order and keeps no more than its limit. */
export function arranged({ order, limit }: Query, documents: Iterable<FoundDocument>): FoundDocument[] {
  const byPath = [...documents].toSorted((a, b) => (a.path < b.path ? -1 : 1));
  if (!order) return byPath.slice(0, limit);
  const [field, direction] = order;
  const sign = direction === "up" ? 1 : -1;
  return byPath
    .filter(({ data }) => fieldOf(data, field) !== undefined)
    .toSorted((a, b) => sign * (difference(fieldOf(a.data, field), fieldOf(b.data, field)) ?? 0))
    .slice(0, limit);
}
