/**
 * Kinds of stored values: how each is read and written, in the cloud and on the phone.
 *
 * Stored data is read as if a stranger wrote it: what is no value of the kind gives undefined, and the
 * field that asked takes its default. Writing needs no care, since the types did that already.
 */

import { type KeyShape, type Shape, USUAL_ENDS } from "./shape.ts";

/** What documents and the phone's boxes can hold. */
export type Value = null | boolean | number | string | readonly Value[] | Data;
export interface Data {
  readonly [field: string]: Value;
}

/** The way to a field inside a document. A list, since ids and answers hold dots. */
export type FieldPath = readonly string[];

/** What plain data cannot say. "now" is the server's clock; "union" and "remove" treat a list as a set. */
export type Change =
  | readonly [FieldPath, "set", Value]
  | readonly [FieldPath, "delete"]
  | readonly [FieldPath, "now"]
  | readonly [FieldPath, "inc", number]
  /** A number that only grows, or a list or map of such: the higher one stays, whichever came last. */
  | readonly [FieldPath, "atLeast", Value]
  | readonly [FieldPath, "union", readonly Value[]]
  | readonly [FieldPath, "remove", readonly Value[]]
  /** Of a list in which each place has a meaning of its own, such as switches: only what differs from before is set. */
  | readonly [FieldPath, "places", readonly Value[], before: readonly Value[]];

/** The cloud names its fields, the phone numbers them. */
export type Form = "cloud" | "phone";

/** Hears of stored values that had to be left out. It gets the place, never the value: that is private. */
export type ReportFault = (fault: string) => void;

/** People can spoil documents in many ways; the log need not hear of all. */
const MOST_TOLD = 1000;
const MOST_OF_A_LIST = 20;
const told = new Set<string>();
/** The reporter of all who have none of their own: the log says each fault once. */
export const tellLog: ReportFault = (fault) => {
  if (told.size >= MOST_TOLD || told.has(fault)) return;
  told.add(fault);
  console.warn(`Left out: ${fault}`);
};

export interface Kind<T> {
  /** What people may send. */
  readonly shape: Shape;
  read(stored: unknown, form: Form, report: ReportFault): T | undefined;
  write(value: T, form: Form): Value;
}

/** The type that a kind or record reads: `interface Sentence extends Of<typeof sentence> {}`. */
export type Of<K> = K extends Kind<infer T> ? T : never;

export const isData = (stored: unknown): stored is Data =>
  typeof stored === "object" && stored !== null && !Array.isArray(stored);

export const isList = (stored: unknown): stored is readonly Value[] => Array.isArray(stored);

/** A kind that is stored as it is. */
const plain = <T extends Value>(shape: Shape, read: (stored: unknown) => T | undefined): Kind<T> => ({
  shape,
  read,
  write: (value) => value,
});

const asText = (stored: unknown) => (typeof stored === "string" ? stored : undefined);

/** A text of so many characters, where people need more than a name, or less. */
export const textUpTo = (most: number) => plain({ is: "text", most }, asText);
export const text = textUpTo(USUAL_ENDS.text);
const withAnyNumbers = (example: string) => example.replace(/\d+/g, ({ length }) => `\\d{1,${length}}`);

/** A text that looks like one of these, with any numbers of at most so many digits: `like("2027-01-31")`. */
export const like = (...examples: readonly string[]) =>
  plain(
    {
      is: "text",
      most: Math.max(...examples.map(({ length }) => length)),
      like: examples,
      pattern: new RegExp(`^(${examples.map(withAnyNumbers).join("|")})$`),
    },
    asText,
  );

export const flag = plain({ is: "flag" }, (stored) => (typeof stored === "boolean" ? stored : undefined));

export const asNumber = (stored: unknown) =>
  // Older documents hold some counters as text.
  typeof stored === "string" && /^-?\d+(\.\d+)?$/.test(stored) ? Number(stored) : stored;

export const real = plain({ is: "number" }, (stored) => {
  const number = asNumber(stored);
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
});

export const whole = plain({ is: "number" }, (stored) => {
  const number = asNumber(stored);
  return typeof number === "number" && Number.isSafeInteger(number) ? number : undefined;
});

/** Years of four digits: others make no `Day`, and people may send any number. */
const [FIRST_MOMENT, LAST_MOMENT] = [Date.UTC(1000, 0, 2), Date.UTC(9999, 11, 31)];

/** Milliseconds since 1970, UTC. Older documents hold ISO text. */
export const moment = plain({ is: "number" }, (stored) => {
  const number = typeof stored === "string" ? Date.parse(stored) : stored;
  const isDate = typeof number === "number" && number >= FIRST_MOMENT && number < LAST_MOMENT;
  return isDate ? number : undefined;
});

/** A day of the calendar, the same in every time zone: "2027-01-31". Rows of lists hold "20270131". */
export const day = plain(like("2027-01-31", "20270131").shape, (stored) => {
  const parts = typeof stored === "string" && /^(\d{4})-?(\d\d)-?(\d\d)(T.*)?$/.exec(stored);
  const written = parts ? parts.slice(1, 4).join("-") : "";
  return Number.isNaN(Date.parse(written)) ? undefined : written;
});

/** "Asia/Shanghai". Machines know different ones, and what this one doesn't would spoil every date. */
export const timeZone = plain(text.shape, (stored) => {
  if (typeof stored !== "string") return undefined;
  try {
    Intl.DateTimeFormat("en", { timeZone: stored });
    return stored;
  } catch {
    return undefined;
  }
});

/** Whatever it is: for data that only one reader understands, and only the server writes. */
export const anything = plain({ is: "nothing" }, (stored) =>
  stored === null ? undefined : (stored as Value | undefined),
);

/**
 * For a list in which the place counts, such as one date for each level: a spoiled entry leaves its place empty.
 */
export const orNull = <T>(kind: Kind<T>): Kind<T | null> => ({
  shape: kind.shape,
  read(stored, form, report) {
    const value = stored === null ? null : kind.read(stored, form, report);
    if (value === undefined) report("a spoiled entry");
    return value ?? null;
  },
  write: (value, form) => (value === null ? null : kind.write(value, form)),
});

/** A bad entry is skipped and reported; its neighbours stay. `most`: so many entries may people send. */
export const list = <T>(kind: Kind<T>, most = USUAL_ENDS.list): Kind<readonly T[]> => ({
  shape: { is: "list", of: kind.shape, most },
  read(stored, form, report) {
    if (!Array.isArray(stored)) return undefined;
    const entries: T[] = [];
    stored.forEach((entry, index) => {
      const value = kind.read(entry, form, report);
      if (value !== undefined) entries.push(value);
      // A list of nothing but nonsense would take longer to tell of than to read.
      else if (index - entries.length < MOST_OF_A_LIST) report(`entry ${index} of a list`);
    });
    return entries;
  },
  write: (entries, form) => entries.map((entry) => kind.write(entry, form)),
});

/** Its entries are many or long, and never both: people may send so many characters of JSON. */
export const upTo = <T>(longest: number, kind: Kind<T>): Kind<T> => ({
  ...kind,
  shape: { ...kind.shape, longest } as Shape,
});

/** Switches by their place: those that are not stored are on. */
export const switches = (count: number): Kind<readonly boolean[]> => ({
  shape: { is: "places", of: Array.from({ length: count }, () => flag.shape) },
  read(stored) {
    if (!Array.isArray(stored)) return undefined;
    const indexes = Array.from({ length: Math.max(count, stored.length) }, (_, index) => index);
    return indexes.map((index) => stored[index] !== false);
  },
  write: (values) => values,
});

type MapFrom<K extends string, T> = string extends K
  ? Readonly<Record<string, T>>
  : { readonly [key in K]?: T };

/** A map whose keys are a kind of their own, such as the code of an exercise. */
export const mapFrom = <K extends string, T>(
  keys: Kind<K>,
  kind: Kind<T>,
  most = USUAL_ENDS.map,
): Kind<MapFrom<K, T>> => ({
  shape: { is: "map", keys: keys.shape as KeyShape, of: kind.shape, most },
  read(stored, form, report) {
    if (!isData(stored)) return undefined;
    // Years of days: lists of entries in between would take as long again.
    const map: Record<string, T> = {};
    for (const storedKey of Object.keys(stored)) {
      const key = keys.read(storedKey, form, report);
      const value = kind.read(stored[storedKey], form, report);
      if (key === undefined || key === "__proto__" || value === undefined) report("an entry of a map");
      else map[key] = value;
    }
    return map as MapFrom<K, T>;
  },
  write: (map, form) =>
    Object.fromEntries(
      Object.entries(map).map(([key, value]) => [
        keys.write(key as K, form) as string,
        kind.write(value as T, form),
      ]),
    ),
});

/** A map from any text, such as a word or an id. */
export const mapOf = <T>(kind: Kind<T>, most?: number) => mapFrom(text, kind, most);

interface Codes<T extends string> {
  /** The codes in the order of the names. Without them the name itself is stored. */
  readonly cloud?: readonly string[];
  readonly phone?: readonly string[];
  /** What an unknown code means. Without it the code is a bad value. */
  readonly unknown?: T;
}

/** One of a closed set of names. Reading knows the codes of both forms and the names. */
export function oneOf<const T extends string>(names: readonly T[], codes: Codes<NoInfer<T>> = {}): Kind<T> {
  const namesByCode = new Map<unknown, T>();
  const written = { cloud: new Map<T, string>(), phone: new Map<T, string>() };
  names.forEach((name, index) => {
    namesByCode.set(name, name);
    for (const form of ["cloud", "phone"] as const) {
      const code = codes[form]?.[index] ?? name;
      namesByCode.set(code, name);
      written[form].set(name, code);
    }
  });
  return {
    shape: { is: "code", codes: codes.cloud ?? names },
    read(stored, _form, report) {
      const name = namesByCode.get(typeof stored === "number" ? String(stored) : stored);
      if (name !== undefined || codes.unknown === undefined) return name;
      report(`an unknown code, taken as ${codes.unknown}`);
      return codes.unknown;
    },
    write: (name, form) => written[form].get(name) ?? name,
  };
}

/** Stored with the cloud's names on the phone too. */
export const named = <T>(kind: Kind<T>): Kind<T> => ({
  shape: kind.shape,
  read: (stored, _form, report) => kind.read(stored, "cloud", report),
  write: (value) => kind.write(value, "cloud"),
});
