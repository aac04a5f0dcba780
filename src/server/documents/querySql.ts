/** Queries as SQL. It must find exactly what `matches` finds: the number of matches is counted here. */

import type { Comparison, Query, Value } from "../../cloud/documents.ts";
import { INDEXED_FIELDS, INDEXED_LISTS, isIndexed } from "./indexes.ts";

type Bound = string | number | null;
export interface Sql {
  readonly text: string;
  readonly values: readonly Bound[];
}

const quoted = (text: string) => `'${text.replaceAll("'", "''")}'`;
/** Field names in queries are letters, digits, "_" and "-" only. An index serves only these very words. */
export const extract = (field: string) => `json_extract(data, '$."${field}"')`;
const typeOf = (field: string) => `json_type(data, '$."${field}"')`;

const NOTHING: Sql = { text: "0", values: [] };

const all = (parts: readonly Sql[]): Sql => ({
  text: parts.map(({ text }) => text).join(" AND "),
  values: parts.flatMap(({ values }) => values),
});

function equals(field: string, value: Value): Sql {
  if (typeof value === "boolean") return { text: `${typeOf(field)} = '${value}'`, values: [] };
  const sql: Sql = { text: `${extract(field)} = ?`, values: [value as Bound] };
  // SQLite takes true for 1 and false for 0, and gives lists as texts.
  if (value === 0 || value === 1)
    return { ...sql, text: `${sql.text} AND ${typeOf(field)} IN ('integer', 'real')` };
  const mayBeList = typeof value === "string" && /^[[{]/.test(value);
  return mayBeList ? { ...sql, text: `${sql.text} AND ${typeOf(field)} = 'text'` } : sql;
}

/** Only numbers and texts have an order. */
function isInOrder(field: string, comparison: Comparison, value: Value): Sql {
  if (value === null || typeof value === "boolean") return NOTHING;
  const types = typeof value === "number" ? "'integer', 'real'" : "'text'";
  return {
    text: `${extract(field)} ${comparison} ? AND ${typeOf(field)} IN (${types})`,
    values: [value as Bound],
  };
}

function holdsInList(collection: string, field: string, value: Value): Sql {
  if (!isIndexed(INDEXED_LISTS, collection, field)) throw new Error(`No index has ${field} of ${collection}`);
  return {
    text: "path IN (SELECT path FROM members WHERE coll = ? AND field = ? AND value = ?)",
    values: [collection, field, value as Bound],
  };
}

function condition(collection: string, field: string, comparison: Comparison, value: Value): Sql {
  switch (comparison) {
    case "==":
      return equals(field, value);
    case "has":
      return holdsInList(collection, field, value);
    case "<=":
    case ">":
    case ">=":
      return isInOrder(field, comparison, value);
  }
}

/**
 * The part behind "FROM docs". Collections with an index are named in the text, since SQLite uses a partial
 * index only then; all others are values, or each learner would need statements of their own.
 */
export function selection({ collection, where = [] }: Query, since?: number): Sql {
  const hasIndex = INDEXED_FIELDS.some(([name]) => name === collection);
  const isNarrowed = where.some(([field]) => isIndexed(INDEXED_FIELDS, collection, field));
  const byName = `coll = ${quoted(collection)}`;
  const inCollection: Sql = hasIndex
    ? // Otherwise SQLite takes the index of the collection, and reads a hundred thousand people to find ten.
      { text: isNarrowed ? `likely(${byName})` : byName, values: [] }
    : { text: "coll = ?", values: [collection] };
  const conditions = where.map(([field, comparison, value]) =>
    condition(collection, field, comparison, value),
  );
  const ifChanged: Sql[] = since === undefined ? [] : [{ text: "v > ?", values: [since] }];
  const parts = all([inCollection, ...conditions, ...ifChanged]);
  return { ...parts, text: `WHERE ${parts.text}` };
}

export function ordering({ order, limit }: Query): Sql {
  const limited = limit === undefined ? "" : " LIMIT ?";
  const values = limit === undefined ? [] : [limit];
  if (!order) return { text: ` ORDER BY path${limited}`, values };
  const [field, direction] = order;
  const way = direction === "up" ? "ASC" : "DESC";
  return {
    text: ` AND ${typeOf(field)} IS NOT NULL ORDER BY ${extract(field)} ${way}, path${limited}`,
    values,
  };
}
