import type { CharacterStrokes } from "../../../rules/words/strokes.ts";

export type Point = readonly [x: number, y: number];

/** How a character is drawn, in a square of 1024 whose y axis points down. */
export interface StrokeDrawing {
  /** SVG paths, in writing order. They keep the axis of the data: draw them inside OUTLINE_TRANSFORM. */
  readonly outlines: readonly string[];
  /** The way of the brush through each stroke. */
  readonly medians: readonly (readonly Point[])[];
}

/** In the data, y points up and is zero 900 below the top edge. */
export const OUTLINE_TRANSFORM = "translate(0 900) scale(1 -1)";

const EMPTY: StrokeDrawing = { outlines: [], medians: [] };

const isPoint = (point: unknown): point is Point =>
  Array.isArray(point) && point.length >= 2 && point.every((part) => typeof part === "number");

/** Spoiled data gives no strokes: the character is then shown without them. */
export function strokeDrawing({ strokesData }: Pick<CharacterStrokes, "strokesData">): StrokeDrawing {
  try {
    const { strokes, medians = [] } = JSON.parse(strokesData.replaceAll("'", '"')) as {
      strokes: unknown;
      medians?: unknown;
    };
    if (!Array.isArray(strokes) || !strokes.every((stroke) => typeof stroke === "string")) return EMPTY;
    const lines = Array.isArray(medians) ? medians : [];
    return {
      outlines: strokes,
      medians: strokes.map((_, stroke) => {
        const line: unknown = lines[stroke];
        return Array.isArray(line) ? line.filter(isPoint).map(([x, y]): Point => [x, 900 - y]) : [];
      }),
    };
  } catch {
    return EMPTY;
  }
}

export const lineLength = (line: readonly Point[]) =>
  line.slice(1).reduce((length, [x, y], index) => {
    const [fromX, fromY] = line[index]!;
    return length + Math.hypot(x - fromX, y - fromY);
  }, 0);

/** Long strokes take longer to write, between half a second and one and a half. */
export const strokeTime = (median: readonly Point[]) =>
  Math.floor(Math.min(1.5, Math.max(0.5, lineLength(median) / 520)) * 1000);
