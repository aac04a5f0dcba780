import { QUERIES } from "../../cloud/queries.ts";
import { COLLECTIONS } from "../collections/table.ts";

type Field = readonly [collection: string, field: string];

/** Only collections at the top are long: those below a person are read as they are. */
const atTheTop = COLLECTIONS.flatMap((rule) => {
  const [collection = "", ...below] = rule.of.address.split("/");
  return below.length === 1 ? [{ collection, rule }] : [];
});

/** Fields with lists, asked with "has". */
export const INDEXED_LISTS: readonly Field[] = atTheTop.flatMap(({ collection, rule: { people = [] } }) =>
  people.map((field) => [collection, field] as const),
);

/** What the app asks by. */
const asked = Object.values(QUERIES).flatMap(({ address, compares }): Field[] =>
  compares.slice(0, 1).map(([field]) => [address, field]),
);

/** What the server asks by: whose something is, and what else the table names. */
const ownIndexes = atTheTop.flatMap(({ collection, rule: { owner, indexed = [] } }) =>
  [...(owner ? [owner] : []), ...indexed].map((field) => [collection, field] as const),
);

export const isIndexed = (indexes: readonly Field[], collection: string, field: string) =>
  indexes.some((index) => index[0] === collection && index[1] === field);

/** Lists by these fields are quick, however many documents there are. Any other list reads its collection. */
export const INDEXED_FIELDS = [...ownIndexes, ...asked].filter(
  ([collection, field], index, all) =>
    !isIndexed(INDEXED_LISTS, collection, field) && !isIndexed(all.slice(0, index), collection, field),
);

/** What `countAlike` goes by: whose the documents are, and the fields in which they are alike. */
export const COUNTED_FIELDS: ReadonlyMap<string, readonly [owner: string, ...fields: string[]]> = new Map(
  atTheTop.flatMap(({ collection, rule: { owner, countedBy } }) =>
    owner && countedBy ? [[collection, [owner, ...countedBy]] as const] : [],
  ),
);
