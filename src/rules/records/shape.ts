/**
 * Shapes say what may come from outside for a kind of value (its schema): each text, list and map has an end. So the
 * largest thing that anybody can say is known for each document and each function.
 *
 * They are for what people send. What is stored already may be longer, and stays readable.
 */
export type Shape =
  | { readonly is: "flag" | "number" }
  | CodeShape
  | TextShape
  | (Ended & { readonly is: "list"; readonly of: Shape; readonly most: number })
  /** A list in which each place has a meaning of its own. */
  | { readonly is: "places"; readonly of: readonly Shape[] }
  | MapShape
  /** `others`: what stands under any other name. */
  | (Ended & {
      readonly is: "fields";
      readonly of: Readonly<Record<string, Shape>>;
      readonly others?: MapShape;
    })
  /** Nobody sends it, and whoever does isn't heard. */
  | { readonly is: "nothing" };

/** In characters of JSON, where lists stand in lists and nobody fills them all. */
interface Ended {
  readonly longest?: number;
}

export interface MapShape extends Ended {
  readonly is: "map";
  readonly keys: KeyShape;
  readonly of: Shape;
  readonly most: number;
}

export interface TextShape {
  readonly is: "text";
  /** In characters. */
  readonly most: number;
  /** It looks like one of these, with any numbers of at most so many digits: "2027-01-31". */
  readonly like?: readonly string[];
  readonly pattern?: RegExp;
  /** For texts that have to pass another test. */
  readonly example?: string;
}

/** Short, whatever it says: reading knows what to make of it. */
interface CodeShape {
  readonly is: "code";
  readonly codes?: readonly (string | number | boolean)[];
}
export type KeyShape = TextShape | CodeShape;

/** Of codes, in characters. */
export const LONGEST_CODE = 40;

/** What grows with time has room for ten years. */
export const TEN_YEARS = { days: 3660, weeks: 530, halfHours: 7320 };

/** Where nobody says anything else: names and ids, lists of them, a place for each week of a year. */
export const USUAL_ENDS = { text: 200, list: 100, map: 100 };
