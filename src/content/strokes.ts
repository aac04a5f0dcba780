/** A character as it is written and built. */
import { anything, list, mapOf, type Of, orNull, text, whole } from "./kinds.ts";
import { field, optional, record, required } from "./record.ts";

export const characterStrokes = record("CharacterStrokes", {
  character: required(["character", "0"], text),
  /** Its components with signs for their places: "⿰女马". */
  decomposition: field(["decomposition", "1"], text, ""),
  /** For each stroke the way to the component that holds it, or null. */
  matches: field(["matches", "2"], list(orNull(list(whole))), []),
  pinyin: field(["pinyin", "3"], list(text), []),
  radical: field(["radical", "4"], text, ""),
  /**
   * JSON text {"strokes", "medians", "radStrokes"}: outlines as SVG paths and the lines that the brush follows,
   * in a square of 1024 whose y axis points up from 900 below its top edge.
   */
  strokesData: required(["strokes_data", "5"], text),
  etymology: optional(["etymology", "6"], mapOf(anything)),
  definition: optional(["definition", "7"], text),
});
export interface CharacterStrokes extends Of<typeof characterStrokes> {}
