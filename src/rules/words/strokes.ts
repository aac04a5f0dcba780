/** A character as it is written and built. */

import { anything, list, mapOf, type Of, orNull, text, whole } from "../records/kinds.ts";
import { field, optional, record, required } from "../records/record.ts";

export const characterStrokes = record("CharacterStrokes", {
  character: required("character", text),
  /** Its components with signs for their places: "⿰女马". */
  decomposition: field("decomposition", text, ""),
  /** For each stroke the way to the component that holds it, or null. */
  matches: field("matches", list(orNull(list(whole))), []),
  pinyin: field("pinyin", list(text), []),
  radical: field("radical", text, ""),
  /**
   * JSON text {"strokes", "medians", "radStrokes"}: outlines as SVG paths and the lines that the brush follows,
   * in a square of 1024 whose y axis points up from 900 below its top edge.
   */
  strokesData: required("strokes_data", text),
  etymology: optional("etymology", mapOf(anything)),
  definition: optional("definition", text),
});
export interface CharacterStrokes extends Of<typeof characterStrokes> {}
