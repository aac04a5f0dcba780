/**
 * Last write wins, by the moment of the tap, whenever it arrives: each document remembers when its fields were set.
 *
 * Most documents are written whole, so most often this is a single number. Otherwise `fields` holds what
 * differs, `there` counts for the other fields the document has, `absent` for those it lacks: a late write
 * must not bring back what was removed.
 */

import type { Data, Value } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { isData } from "../../rules/records/kinds.ts";

export type Moments = number | MixedMoments;
interface MixedMoments {
  readonly there: number;
  readonly absent: number;
  readonly fields: Readonly<Record<string, Moments>>;
}

/** A value with its moments; undefined where there is none. */
export interface Dated {
  readonly value: Value | undefined;
  readonly moments: Moments;
}

/** Learners' answers are keys, and one of them may be "constructor". */
const fieldOf = (value: Value | undefined, name: string): Value | undefined =>
  isData(value) && Object.hasOwn(value, name) ? value[name] : undefined;

function momentsOfField({ value, moments }: Dated, name: string): Moments {
  if (typeof moments === "number") return moments;
  if (Object.hasOwn(moments.fields, name)) return moments.fields[name]!;
  const field = fieldOf(value, name);
  if (field === undefined) return moments.absent;
  return isData(field) ? simplest({ ...moments, fields: {} }) : moments.there;
}

const datedField = (dated: Dated, name: string): Dated => ({
  value: fieldOf(dated.value, name),
  moments: momentsOfField(dated, name),
});

export function newest(moments: Moments): number {
  if (typeof moments === "number") return moments;
  let last = Math.max(moments.there, moments.absent);
  for (const name in moments.fields) last = Math.max(last, newest(moments.fields[name]!));
  return last;
}

/** Puts `value` in the place of what is older than `at`; undefined removes. Newer parts stay. */
export function replace(old: Dated, value: Value | undefined, at: number): Dated {
  if (newest(old.moments) <= at) return { value, moments: at };
  if (typeof old.moments === "number") return old;
  const names = new Set([
    ...(isData(old.value) ? Object.keys(old.value) : []),
    ...Object.keys(old.moments.fields),
    ...(isData(value) ? Object.keys(value) : []),
  ]);
  const fields = [...names].map(
    (name) => [name, replace(datedField(old, name), fieldOf(value, name), at)] as const,
  );
  const { there, absent } = old.moments;
  const since = { there, absent: Math.max(absent, at), fields: {} };
  if (isData(value) || fields.some(([, field]) => field.value !== undefined)) {
    return withFields({ value: {}, moments: since }, fields, at);
  }
  const newerFields = fields.filter(([, field]) => newest(field.moments) > at);
  const moments = Object.fromEntries(newerFields.map(([name, field]) => [name, field.moments]));
  return { value, moments: simplest({ there: at, absent: since.absent, fields: moments }) };
}

/** Lays the fields of `data` over the old ones, maps deeply. */
export function merge(old: Dated, data: Data, at: number): Dated {
  const start = asMap(old, at);
  if (!start) return old;
  const fields = Object.entries(data).map(([name, value]) => {
    const field = datedField(start, name);
    return [name, isData(value) ? merge(field, value, at) : replace(field, value, at)] as const;
  });
  return withFields(start, fields, at);
}

/** Makes room for fields; null if something newer stands there, or was removed from there. */
function asMap(old: Dated, at: number): Dated | null {
  if (isData(old.value)) return old;
  const { absent, fields } =
    typeof old.moments === "number" ? { absent: old.moments, fields: {} } : old.moments;
  return absent > at ? null : { value: {}, moments: simplest({ there: at, absent, fields }) };
}

/** What becomes of one field, some steps below. */
interface FieldChange {
  readonly path: readonly string[];
  readonly change: (field: Dated) => Dated;
}

/** Changes places deep inside, in this order; maps on the way are made where they are missing. */
export function changeAll(old: Dated, changes: readonly FieldChange[], at: number): Dated {
  let document = old;
  let below = new Map<string, FieldChange[]>();
  for (const { path, change } of changes) {
    const [name, ...rest] = path;
    if (name === undefined) {
      document = change(changeFields(document, below, at));
      below = new Map();
    } else {
      const others = below.get(name) ?? [];
      others.push({ path: rest, change });
      below.set(name, others);
    }
  }
  return changeFields(document, below, at);
}

/** Copies the map once, however many of its fields change: thousands of copies would hold up everybody. */
function changeFields(old: Dated, changes: ReadonlyMap<string, readonly FieldChange[]>, at: number): Dated {
  const base = changes.size > 0 && asMap(old, at);
  if (!base) return old;
  const fields = [...changes].map(
    ([name, inside]) => [name, changeAll(datedField(base, name), inside, at)] as const,
  );
  return withFields(base, fields, at);
}

/** Of one map, with those that were deleted: their moments are kept too, and nobody sees how many there are. */
const MOST_FIELDS = 20_000;

function withFields(old: Dated, newFields: readonly (readonly [string, Dated])[], at: number): Dated {
  const value: Record<string, Value> = { ...(old.value as Data) };
  const before: MixedMoments =
    typeof old.moments === "number" ? { there: old.moments, absent: old.moments, fields: {} } : old.moments;
  // Copied once: of a map that has grown for years that takes milliseconds.
  const fields: Record<string, Moments> = { ...before.fields };
  for (const [name, field] of newFields) {
    if (field.value === undefined) delete value[name];
    else value[name] = field.value;
    fields[name] = field.moments;
  }
  const names = Object.keys(value);
  if (Math.max(names.length, Object.keys(fields).length) > MOST_FIELDS)
    throw new CloudError("resource-exhausted", "These are too many fields.");
  return { value, moments: shortest({ value, names }, { ...before, fields }, newFields, at) };
}

/** Leaves out what need not be said; `there` becomes `at` once most fields were set then. */
function shortest(
  { value, names }: { readonly value: Data; readonly names: readonly string[] },
  moments: MixedMoments & { readonly fields: Record<string, Moments> },
  changed: readonly (readonly [string, Dated])[],
  at: number,
): Moments {
  const setNow = changed.filter(([, field]) => field.value !== undefined && newest(field.moments) === at);
  const { absent } = moments;
  const there = setNow.length * 2 > names.length ? at : moments.there;
  const inherited = { value, moments: { there, absent, fields: {} } };
  const isSaid = (name: string, own: Moments) => !isSame(own, momentsOfField(inherited, name));
  if (there === moments.there) {
    // What didn't change was short already.
    for (const [name, field] of changed) if (!isSaid(name, field.moments)) delete moments.fields[name];
    return simplest(moments);
  }
  const dated = { value, moments };
  const fields: Record<string, Moments> = {};
  for (const name of [...names, ...Object.keys(moments.fields)]) {
    const own = momentsOfField(dated, name);
    if (isSaid(name, own)) fields[name] = own;
  }
  return simplest({ there, absent, fields });
}

const simplest = (moments: MixedMoments): Moments =>
  moments.there === moments.absent && Object.keys(moments.fields).length === 0 ? moments.there : moments;

const isSame = (one: Moments, other: Moments): boolean =>
  one === other ||
  (typeof one === "object" &&
    typeof other === "object" &&
    one.there === other.there &&
    one.absent === other.absent &&
    Object.keys(one.fields).length === 0 &&
    Object.keys(other.fields).length === 0);
