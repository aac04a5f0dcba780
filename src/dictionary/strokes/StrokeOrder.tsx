import { useEffect, useId, useMemo, useRef, useState } from "react";
import type { CharacterStrokes } from "../../content/strokes.ts";
import css from "./strokes.module.css";
import { lengthOf, OUTLINE_TRANSFORM, strokeDrawing, strokeTime, type Point } from "./drawing.ts";

/** Wider than any stroke: the outline cuts the brush to its shape. */
const BRUSH = 180;

interface StrokeOrderProps {
  strokes: CharacterStrokes;
  /** Writes the character as soon as it is shown. */
  autoPlay?: boolean;
}

/** A character that is written stroke by stroke; a tap writes it again. */
export function StrokeOrder({ strokes, autoPlay = false }: StrokeOrderProps) {
  const { outlines, medians } = useMemo(() => strokeDrawing(strokes), [strokes]);
  const id = useId();
  /** All strokes before this one are written. */
  const [current, setCurrent] = useState(autoPlay ? 0 : outlines.length);
  /** Counts up with each time that it is written. */
  const [turn, setTurn] = useState(autoPlay ? 1 : 0);
  const brushes = useRef<(SVGPolylineElement | null)[]>([]);
  useEffect(() => {
    if (turn === 0) return;
    const stopped = new AbortController();
    void write(medians, brushes.current, setCurrent, stopped.signal);
    return () => stopped.abort();
  }, [turn, medians]);

  return (
    <button
      type="button"
      className={css.writing}
      aria-label="Play the stroke order"
      onClick={() => setTurn(turn + 1)}
    >
      <svg viewBox="0 0 1024 1024" role="img" aria-label={strokes.character}>
        <g transform={OUTLINE_TRANSFORM}>
          {outlines.map((outline, stroke) => (
            <path key={stroke} d={outline} className={stroke < current ? css.done : css.todo} />
          ))}
        </g>
        {outlines.map((outline, stroke) => (
          <g key={stroke} visibility={stroke === current ? "visible" : "hidden"}>
            <clipPath id={`${id}${stroke}`}>
              <path d={outline} transform={OUTLINE_TRANSFORM} />
            </clipPath>
            <polyline
              ref={(element) => {
                brushes.current[stroke] = element;
              }}
              className={css.brush}
              points={(medians[stroke] ?? []).join(" ")}
              strokeWidth={BRUSH}
              clipPath={`url(#${id}${stroke})`}
            />
          </g>
        ))}
      </svg>
    </button>
  );
}

/** One stroke after the other; `reach` hears which one is being written, at the end their number. */
async function write(
  medians: readonly (readonly Point[])[],
  brushes: readonly (SVGPolylineElement | null)[],
  reach: (stroke: number) => void,
  stopped: AbortSignal,
) {
  for (const [stroke, median] of medians.entries()) {
    reach(stroke);
    const brush = brushes[stroke];
    if (!brush) continue;
    const length = lengthOf(median) + BRUSH;
    brush.style.strokeDasharray = `${length} ${length + BRUSH}`;
    const drawing = brush.animate([{ strokeDashoffset: length }, { strokeDashoffset: 0 }], {
      duration: strokeTime(median),
      easing: "cubic-bezier(0.4, 0.1, 0.5, 1)",
    });
    const cancel = () => drawing.cancel();
    stopped.addEventListener("abort", cancel);
    // Rejects when it is written anew or the page goes away meanwhile.
    await drawing.finished.catch(() => {});
    stopped.removeEventListener("abort", cancel);
    if (stopped.aborted) return;
  }
  reach(medians.length);
}
