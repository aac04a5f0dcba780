import type { Change, Data, Value } from "../rules/records/kinds.ts";

/**
 * Documents: what the server keeps for the app, in the words both sides use.
 *
 * A path names collections and ids in turn: "users/u1/private/data". Ids may hold dots and blanks,
 * never a slash. A moment in time is a number: milliseconds since 1970, UTC.
 */
export type { Change, Data, FieldPath, Value } from "../rules/records/kinds.ts";

/**
 * - "set" replaces the document; "merge" lays fields over it, maps deeply, and creates what is missing;
 * - "update" is a merge that fails with "not-found" on a missing document;
 * - "delete" is content with a missing one.
 */
export interface Write {
  readonly do: "set" | "merge" | "update" | "delete";
  readonly path: string;
  readonly data?: Data;
  readonly changes?: readonly Change[];
  /** The moment of the tap. A field that was set later keeps its value, whenever this write arrives. */
  readonly at: number;
}

/** A merge as of this moment fills in what a document lacks: all that anybody has said is newer. */
export const LONG_AGO = 0;

/** A write as our own code puts it; the moment is added where it is sent or carried out. */
export type NewWrite = Omit<Write, "at"> & { readonly at?: typeof LONG_AGO };

export type Comparison = "==" | "<=" | ">" | ">=" | "has";

/** "has": the list in the field holds the value. Without an order they come by their ids. */
export interface Query {
  readonly collection: string;
  readonly where?: readonly (readonly [field: string, comparison: Comparison, value: Value])[];
  readonly order?: readonly [field: string, direction: "up" | "down"];
  readonly limit?: number;
}

export interface FoundDocument {
  readonly path: string;
  readonly data: Data;
}

export const lastSegment = (path: string) => path.slice(path.lastIndexOf("/") + 1);
