import { useMemo, useState } from "react";
import type { CharacterStrokes } from "../../../rules/words/strokes.ts";
import { strokeDrawing } from "./drawing.ts";
import { Strokes, StrokesInOrder } from "./Strokes.tsx";
import css from "./strokes.module.css";

interface StrokeOrderProps {
  strokes: CharacterStrokes;
  /** Writes the character as soon as it is shown. */
  autoPlay?: boolean;
}

/** A character that is written stroke by stroke; a tap writes it again. */
export function StrokeOrder({ strokes, autoPlay = false }: StrokeOrderProps) {
  const drawing = useMemo(() => strokeDrawing(strokes), [strokes]);
  /** Counts up with each time that it is written. */
  const [turn, setTurn] = useState(autoPlay ? 1 : 0);
  return (
    <button
      type="button"
      className={css.order}
      aria-label="Play the stroke order"
      onClick={() => setTurn(turn + 1)}
    >
      <svg viewBox="0 0 1024 1024" role="img" aria-label={strokes.character}>
        {turn === 0 ? (
          <Strokes drawing={drawing} lookOf={() => "done"} />
        ) : (
          <StrokesInOrder key={turn} drawing={drawing} />
        )}
      </svg>
    </button>
  );
}
