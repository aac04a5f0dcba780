/** How far a learner has got with a character: plain data, and each step gives a new one. */

import { sum } from "../../../rules/lists.ts";
import { counted } from "../../../rules/wording.ts";
import { lineLength, type Point } from "./drawing.ts";
import { matchStroke } from "./matchStroke.ts";

export interface CharacterWriting {
  /** The way of the brush through each stroke. */
  readonly medians: readonly (readonly Point[])[];
  /** The strokes that were right, as the learner drew them. */
  readonly written: readonly (readonly Point[])[];
  /** For each stroke how often something else was drawn. */
  readonly mistakes: readonly number[];
  /** Strokes for which the learner wanted a hint. */
  readonly hinted: ReadonlySet<number>;
}

export const beginWriting = (medians: CharacterWriting["medians"]): CharacterWriting => ({
  medians,
  written: [],
  mistakes: medians.map(() => 0),
  hinted: new Set(),
});

export const isWritten = ({ written, medians }: CharacterWriting) => written.length === medians.length;

/** A finger that only touched the paper drew nothing. */
const TOUCH = 20;
/** After so many mistakes the stroke is shown. */
const MISTAKES_UNTIL_SHOWN = 3;

/** Judges a stroke as the finger lifts. */
export function drawStroke(writing: CharacterWriting, line: readonly Point[]): CharacterWriting {
  const { medians, written, mistakes } = writing;
  const index = written.length;
  const median = medians[index];
  if (!median) return writing;
  if (matchStroke(median, line)) return { ...writing, written: [...written, line] };
  if (lineLength(line) < TOUCH) return writing;
  return { ...writing, mistakes: mistakes.with(index, mistakes[index]! + 1) };
}

export const needsHint = ({ written, mistakes }: CharacterWriting) =>
  (mistakes[written.length] ?? 0) >= MISTAKES_UNTIL_SHOWN;

/** Looking at the same stroke again costs nothing more. */
export const takeHint = (writing: CharacterWriting): CharacterWriting => ({
  ...writing,
  hinted: new Set([...writing.hinted, writing.written.length]),
});

const mistakesIn = ({ mistakes }: CharacterWriting) => sum(mistakes);

/** Three mistakes and hints in ten strokes still pass. */
export const isGood = (writing: CharacterWriting) =>
  mistakesIn(writing) + writing.hinted.size <= Math.round(0.3 * writing.medians.length);

/** "2 mistakes + 1 hint"; empty when there was none. */
export function errorsInWords(writing: CharacterWriting) {
  const [mistakes, hints] = [mistakesIn(writing), writing.hinted.size];
  return [mistakes > 0 && counted(mistakes, "mistake"), hints > 0 && counted(hints, "hint")]
    .filter(Boolean)
    .join(" + ");
}
