/** Kinds of arguments. They are read strictly: whoever calls a function hears that something doesn't fit. */

import { type Data, isData, type Kind, list, type Of, textUpTo, text } from "../rules/records/kinds.ts";

type Kinds = Readonly<Record<string, Kind<unknown>>>;
type Fields<K extends Kinds> = { readonly [Name in keyof K]: Of<K[Name]> };

/** Values of this kind that pass the test. */
const onlyIf = <T>(kind: Kind<T>, isGood: (value: T) => boolean): Kind<T> => ({
  ...kind,
  read(stored, form, report) {
    const value = kind.read(stored, form, report);
    return value !== undefined && isGood(value) ? value : undefined;
  },
});

export const nothing: Kind<null> = { shape: { is: "nothing" }, read: () => null, write: () => null };

/** `example`: one that passes the test. */
export const matching = (pattern: RegExp, example: string): Kind<string> => ({
  ...onlyIf(text, (value) => pattern.test(value)),
  shape: { is: "text", most: 100, example },
});

/** It may become a part of a path. */
export const id = matching(/^[^/\p{Cc}]+$/u, "AbcdefghijKlmnopqrst");

/** Each of them once. More than a person chooses in one go would keep the server busy. */
const chosen = list(id, 200);
export const ids: Kind<readonly string[]> = {
  ...chosen,
  read(...sent) {
    const all = chosen.read(...sent);
    return all && [...new Set(all)];
  },
};

export const oneFrom = <T extends string | number>(kind: Kind<T>, values: readonly T[]): Kind<T> => ({
  ...onlyIf(kind, (value) => values.includes(value)),
  shape: { is: "code", codes: values },
});

/** What somebody typed, without the space around it. */
export const typed = (most: number): Kind<string> => ({
  ...textUpTo(2 * most),
  read(stored) {
    const value = typeof stored === "string" ? stored.trim() : "";
    return value !== "" && value.length <= most ? value : undefined;
  },
});

/** Fields of these names; the optional ones may be left out. */
export function fields<Needed extends Kinds, Optional extends Kinds = Record<never, never>>(
  needed: Needed,
  optional?: Optional,
): Kind<Fields<Needed> & Partial<Fields<Optional>>> {
  const kinds = Object.entries<Kind<unknown>>({ ...needed, ...optional });
  const shapes = kinds.map(([name, { shape }]) => [name, shape] as const);
  return {
    shape: { is: "fields", of: Object.fromEntries(shapes) },
    read(stored, form, report) {
      if (!isData(stored)) return undefined;
      const values: Record<string, unknown> = {};
      for (const [name, kind] of kinds) {
        if (stored[name] === undefined && !Object.hasOwn(needed, name)) continue;
        values[name] = kind.read(stored[name], form, report);
        if (values[name] === undefined) return undefined;
      }
      return values as Fields<Needed> & Partial<Fields<Optional>>;
    },
    write(values, form) {
      const presentKinds = kinds.filter(([name]) => values[name] !== undefined);
      return Object.fromEntries(presentKinds.map(([name, kind]) => [name, kind.write(values[name], form)]));
    },
  };
}

/** Fields that go over the wire as a list, in the order in which they stand here. */
export function inOrder<Needed extends Kinds>(needed: Needed): Kind<Fields<Needed>> {
  const names = Object.keys(needed);
  const named = fields(needed);
  return {
    shape: { is: "places", of: Object.values(needed).map(({ shape }) => shape) },
    read(stored, form, report) {
      if (!Array.isArray(stored)) return undefined;
      return named.read(Object.fromEntries(names.map((name, index) => [name, stored[index]])), form, report);
    },
    write: (values, form) => Object.values(named.write(values, form) as Data),
  };
}
