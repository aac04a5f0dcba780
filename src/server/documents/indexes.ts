import { COLLECTIONS, type Rule } from "../collections/table.ts";

type Field = readonly [collection: string, field: string];

const fields = (of: (rule: Rule) => readonly string[]): readonly Field[] =>
  COLLECTIONS.flatMap((rule) => {
    const [collection = "", ...below] = rule.of.address.split("/");
    return below.length === 1 ? of(rule).map((field) => [collection, field] as const) : [];
  });

/** Lists by these fields are quick, however many documents there are. Any other list reads its collection. */
export const INDEXED_FIELDS = fields(({ owner, indexed = [] }) => [...(owner ? [owner] : []), ...indexed]);

/** Fields with lists, asked with "has". */
export const INDEXED_LISTS = fields(({ people = [] }) => people);

export const isIndexed = (indexes: readonly Field[], collection: string, field: string) =>
  indexes.some((index) => index[0] === collection && index[1] === field);
