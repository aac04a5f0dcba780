import { useEffect, useId, useRef, useState } from "react";
import { lineLength, OUTLINE_TRANSFORM, strokeTime, type StrokeDrawing } from "./drawing.ts";
import css from "./strokes.module.css";

export type StrokeLook = "done" | "todo" | "faint" | "hidden";

interface StrokesProps {
  drawing: StrokeDrawing;
  lookOf: (stroke: number) => StrokeLook;
}

/** The strokes of a character, inside an <svg>. */
export const Strokes = ({ drawing, lookOf }: StrokesProps) => (
  <g transform={OUTLINE_TRANSFORM}>
    {drawing.outlines.map((outline, stroke) => (
      <path key={stroke} d={outline} className={css[lookOf(stroke)]} />
    ))}
  </g>
);

/** Wider than any stroke: the outline cuts the brush to its shape. */
const BRUSH = 180;

interface BrushProps {
  drawing: StrokeDrawing;
  stroke: number;
  /** 3: in a third of the time. */
  speed?: number;
  onWritten?: () => void;
}

/** Writes one stroke as soon as it appears, and leaves it there. */
export function Brush({ drawing, stroke, speed = 1, onWritten }: BrushProps) {
  const id = useId();
  const line = useRef<SVGPolylineElement>(null);
  const median = drawing.medians[stroke] ?? [];
  const length = lineLength(median) + BRUSH;
  useEffect(() => {
    const writing = line.current!.animate([{ strokeDashoffset: length }, { strokeDashoffset: 0 }], {
      duration: strokeTime(median) / speed,
      easing: "cubic-bezier(0.4, 0.1, 0.5, 1)",
    });
    writing.onfinish = () => onWritten?.();
    return () => writing.cancel();
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the brush appears
  }, []);
  return (
    <>
      <clipPath id={id}>
        <path d={drawing.outlines[stroke]} transform={OUTLINE_TRANSFORM} />
      </clipPath>
      <polyline
        ref={line}
        className={css.brush}
        points={median.join(" ")}
        strokeWidth={BRUSH}
        strokeDasharray={`${length} ${length + BRUSH}`}
        clipPath={`url(#${id})`}
      />
    </>
  );
}

/** All strokes, written one after the other as soon as they appear. */
export function StrokesInOrder({ drawing }: { drawing: StrokeDrawing }) {
  const [current, setCurrent] = useState(0);
  return (
    <>
      <Strokes drawing={drawing} lookOf={(stroke) => (stroke < current ? "done" : "todo")} />
      {current < drawing.outlines.length && (
        <Brush key={current} drawing={drawing} stroke={current} onWritten={() => setCurrent(current + 1)} />
      )}
    </>
  );
}
