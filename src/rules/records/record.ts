/**
 * Records: everything the app stores, each described by one table, its schema.
 *
 *     export const speaker = record("Speaker", {
 *       id: required(["id", "0"], text),
 *       pinyin: field(["pinyin", "2"], list(text), []),
 *       gender: optional(["gender", "4"], text),
 *     });
 *     export interface Speaker extends Of<typeof speaker> {}
 *
 * The table says for each field its name, where phones keep it shorter its number there, its kind and its default.
 * The type and the readers and writers of both forms follow from it. Records are replaced, never changed.
 *
 * What fills a document of its own also knows where that lies:
 *
 *     export const userSettings = recordAt("users/{uid}/private/data", "UserSettings", { … });
 *     const { hsk } = userSettings.in(documents, uid);
 *     cloud.write({ do: "merge", path: userSettings.at(uid), changes: [userSettings.change("hsk", "set", 3)] });
 */

import { address, type Address } from "./address.ts";
import {
  type Change,
  type Data,
  type Form,
  isData,
  type Kind,
  type ReportFault,
  tellLog,
  type Value,
} from "./kinds.ts";
import type { Shape } from "./shape.ts";

/** One name for both forms, or the cloud's and the phone's. Null: the field is not kept there. */
type Keys = string | readonly [cloud: string | null, phone: string | null];

type Need = "required" | "optional" | "defaulted";

interface Field<T, N extends Need> {
  readonly need: N;
  readonly keys: Readonly<Record<Form, string | null>>;
  readonly kind: Kind<T>;
  readonly fallback?: T;
  readonly sparse?: boolean;
  readonly isServers?: boolean;
}

const keysOf = (keys: Keys) =>
  typeof keys === "string" ? { cloud: keys, phone: keys } : { cloud: keys[0], phone: keys[1] };

/** Without this field the whole record is worthless, such as a word without its characters. */
export const required = <T>(keys: Keys, kind: Kind<T>): Field<T, "required"> => ({
  need: "required",
  keys: keysOf(keys),
  kind,
});

/** May be absent. An empty list counts as absent. */
export const optional = <T>(keys: Keys, kind: Kind<T>): Field<T, "optional"> => ({
  need: "optional",
  keys: keysOf(keys),
  kind,
});

/** Has this value when nothing or nonsense is stored. */
export const field = <T>(keys: Keys, kind: Kind<T>, fallback: NoInfer<T>): Field<T, "defaulted"> => ({
  need: "defaulted",
  keys: keysOf(keys),
  kind,
  fallback,
});

/** Like `field`, but the phone leaves the default out: for what thousands of records hardly ever have. */
export const sparse = <T>(keys: Keys, kind: Kind<T>, fallback: NoInfer<T>): Field<T, "defaulted"> => ({
  ...field(keys, kind, fallback),
  sparse: true,
});

type Fields = Readonly<Record<string, Field<unknown, Need>>>;
/** Only the server writes these: what people send for them is left out. */
export const byServer = <F extends Fields>(fields: F): F =>
  Object.fromEntries(
    Object.entries(fields).map(([property, one]) => [property, { ...one, isServers: true }]),
  ) as unknown as F;

type TypeOf<F> = F extends Field<infer T, Need> ? T : never;

type RecordOf<F extends Fields> = {
  readonly [K in keyof F as F[K]["need"] extends "optional" ? never : K]: TypeOf<F[K]>;
} & {
  readonly [K in keyof F as F[K]["need"] extends "optional" ? K : never]?: TypeOf<F[K]>;
};

/** What a spoiled record reads as: nothing, unless every field has a default. */
type Spoiled<F extends Fields> = "required" extends F[keyof F]["need"] ? undefined : never;

/** What stands in a field of the type, or behind these keys of the map in it. */
type Inside<T, Keys> = Keys extends readonly [unknown, ...infer Rest]
  ? T extends { readonly [key: string]: infer Entry }
    ? Inside<Entry, Rest>
    : never
  : T;
type At<T, Path> = Path extends keyof T
  ? NonNullable<T[Path]>
  : Path extends readonly [infer Name extends keyof T, ...infer Keys]
    ? Inside<NonNullable<T[Name]>, Keys>
    : never;
type How<Held> =
  | ["set", Held]
  | ["delete" | "now"]
  | ["inc", Held & number]
  | ["union" | "remove", Held & readonly unknown[]];

export interface RecordKind<T, Bad extends undefined = undefined> extends Kind<T> {
  readonly name: string;
  /** Takes no `unknown`: the compiler finds a document that was not waited for. */
  fromCloud(stored: Data | null | undefined, report?: ReportFault): T | Bad;
  fromPhone(stored: unknown, report?: ReportFault): T | Bad;
  toCloud(value: T): Data;
  toPhone(value: T): Data;
  /** What the cloud calls its fields. Other parts of the document are no business of the record. */
  readonly cloudNames: readonly string[];
  /** What the cloud calls a field, for queries. */
  nameOf(field: keyof T & string): string;
  /** Only these fields, for a merging write; an empty list stays, and replaces the old one. */
  part(values: Partial<T>): Data;
  /**
   * One change for a write: `family.change("members", "union", [uid])`. Behind the field may stand keys of the map in
   * it: `userProfile.change(["sharedArticles", id], "delete")`.
   */
  change<const Path extends (keyof T & string) | readonly [keyof T & string, ...string[]]>(
    path: Path,
    ...how: How<At<T, Path>>
  ): Change;
  /**
   * The cloud fields in which two records differ, for a merging write. Sending only these lets changes from
   * two phones stand side by side. A field that is gone becomes null, which reads as absent.
   */
  changes(before: T, after: T): Data;
  /** Its cloud fields with a list in which each place has a meaning of its own: phones change different places. */
  places(value: T): Readonly<Record<string, readonly Value[]>>;
}

/** A record that fills a document, or has its part in it. */
interface DocumentKind<T, Bad extends undefined, Pattern extends string>
  extends RecordKind<T, Bad>, Address<Pattern> {
  /** As the document says it now; from one that isn't there the same as from an empty one. */
  in(
    documents: { readonly read: (path: string) => Data | null },
    ...keys: Parameters<Address<Pattern>["at"]>
  ): T | Bad;
}

const isEmptyList = (value: unknown) => Array.isArray(value) && value.length === 0;
const isEmpty = (value: unknown) => isEmptyList(value) || (isData(value) && Object.keys(value).length === 0);

function leavesOut({ need, fallback, sparse }: Field<unknown, Need>, value: unknown, form: Form) {
  if (value === undefined) return true;
  if (need === "optional") return isEmptyList(value);
  return sparse === true && form === "phone" && (value === fallback || (isEmpty(value) && isEmpty(fallback)));
}

/** A key that stands twice would quietly lose a field. */
function refuseTwins(name: string, fields: readonly Field<unknown, Need>[]) {
  for (const form of ["cloud", "phone"] as const) {
    const keys = fields.map((field) => field.keys[form]);
    const twin = keys.find((key, index) => key !== null && keys.indexOf(key) < index);
    if (twin !== undefined) throw new Error(`${name} uses the key "${twin}" twice`);
  }
}

const NOTHING: Shape = { is: "nothing" };

/** `complete` settles, after reading, what follows from other fields. */
export function record<F extends Fields>(
  name: string,
  fields: F,
  complete: (value: RecordOf<F>, stored: Data) => RecordOf<F> = (value) => value,
): RecordKind<RecordOf<F>, Spoiled<F>> {
  type T = RecordOf<F>;
  const rows = Object.entries(fields);
  const places = rows.map(([property]) => `${name}.${property}`);
  refuseTwins(name, Object.values(fields));

  function read(stored: unknown, form: Form, report: ReportFault): T | undefined {
    if (!isData(stored)) return undefined;
    const value: Record<string, unknown> = {};
    let path = "";
    // One function for all fields: thousands of records are read at a start.
    const reportHere: ReportFault = (fault) => report(`${path}: ${fault}`);
    for (const [row, [property, { need, keys, kind, fallback }]] of rows.entries()) {
      const key = keys[form];
      const raw = key === null ? undefined : stored[key];
      const isThere = raw !== undefined && raw !== null;
      path = places[row] ?? name;
      const fieldValue = isThere ? kind.read(raw, form, reportHere) : undefined;
      if (isThere && fieldValue === undefined) report(path);
      const isAbsent = fieldValue === undefined || (need === "optional" && isEmptyList(fieldValue));
      if (!isAbsent) value[property] = fieldValue;
      else if (need === "defaulted") value[property] = fallback;
      else if (need === "required") {
        if (!isThere) report(`${path} is missing`);
        return undefined;
      }
    }
    return complete(value as T, stored);
  }

  function write(value: T, form: Form): Data {
    const stored: Record<string, Value> = {};
    for (const [property, row] of rows) {
      const key = row.keys[form];
      const part = (value as Record<string, unknown>)[property];
      if (key !== null && !leavesOut(row, part, form)) stored[key] = row.kind.write(part, form);
    }
    return stored;
  }

  const from =
    (form: Form) =>
    (stored: unknown, report: ReportFault = tellLog) => {
      const isAbsent = stored === undefined || stored === null;
      if (!isAbsent && !isData(stored)) report(`${name} is no record`);
      return read(isData(stored) ? stored : {}, form, isAbsent ? () => {} : report) as T | Spoiled<F>;
    };

  const fieldShapes = Object.values(fields).flatMap(({ keys, kind, isServers }) =>
    keys.cloud === null ? [] : [[keys.cloud, isServers ? NOTHING : kind.shape] as const],
  );

  return {
    name,
    shape: { is: "fields", of: Object.fromEntries(fieldShapes) },
    read,
    write,
    fromCloud: from("cloud"),
    fromPhone: from("phone"),
    toCloud: (value) => write(value, "cloud"),
    toPhone: (value) => write(value, "phone"),
    cloudNames: Object.values(fields).flatMap(({ keys }) => keys.cloud ?? []),
    nameOf: (property) => fields[property].keys.cloud!,
    part(values) {
      const givenRows = rows.filter(([property]) => values[property as keyof T] !== undefined);
      return Object.fromEntries(
        givenRows.map(([property, { keys, kind }]) => [
          keys.cloud!,
          kind.write(values[property as keyof T], "cloud"),
        ]),
      );
    },
    change(place, how, value?: unknown) {
      const [property, ...keys] = typeof place === "string" ? [place] : place;
      const { keys: names, kind } = fields[property];
      const path = [names.cloud!, ...keys];
      if (how === "delete" || how === "now") return [path, how];
      if (how === "inc") return [path, how, value as number];
      // The kind writes the whole field: what stands deep in a map is taken out again.
      const whole = keys.reduceRight((entry, key) => ({ [key]: entry }), value);
      const cloudValue = keys.reduce((map, key) => (map as Data)[key]!, kind.write(whole, "cloud"));
      return [path, how, cloudValue] as Change;
    },
    changes(before, after) {
      const [old, now] = [write(before, "cloud"), write(after, "cloud")];
      const differing = [...new Set([...Object.keys(old), ...Object.keys(now)])].filter(
        (key) => JSON.stringify(old[key]) !== JSON.stringify(now[key]),
      );
      return Object.fromEntries(differing.map((key) => [key, now[key] ?? null]));
    },
    places(value) {
      const stored = write(value, "cloud");
      const lists = fieldShapes.filter(([key, { is }]) => is === "places" && Array.isArray(stored[key]));
      return Object.fromEntries(lists.map(([key]) => [key, stored[key] as readonly Value[]]));
    },
  };
}

/** For documents that are one map, by level or by word. */
export const kindAt = <const Pattern extends string, T>(
  pattern: Pattern,
  kind: Kind<T>,
): Kind<T> & Address<Pattern> => ({ ...kind, ...address(pattern) });

/** `record`, for what stands in documents at this address. */
export function recordAt<const Pattern extends string, F extends Fields>(
  pattern: Pattern,
  ...table: Parameters<typeof record<F>>
): DocumentKind<RecordOf<F>, Spoiled<F>, Pattern> {
  const [kind, path] = [record(...table), address(pattern)];
  return { ...kind, ...path, in: (documents, ...keys) => kind.fromCloud(documents.read(path.at(...keys))) };
}
