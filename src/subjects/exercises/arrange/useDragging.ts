import { useRef, useState, type MouseEvent, type PointerEvent, type RefObject } from "react";

/** A finger that moved less has tapped. */
const DRAG_FROM = 8;

interface Drag {
  readonly tile: number;
  readonly x: number;
  readonly y: number;
  /** Where it would go: before the tile that lies there. Null: into no line. */
  readonly at: number | null;
}

/** The place in the line that a finger points at, among the tiles that lie there. */
function placeAt(line: Element, x: number, y: number) {
  const box = line.getBoundingClientRect();
  if (x < box.left || x > box.right || y < box.top - 20 || y > box.bottom + 20) return null;
  const tiles = [...line.querySelectorAll("[data-place]")];
  const before = tiles.findIndex((tile) => {
    const { left, width, top, bottom } = tile.getBoundingClientRect();
    return y < top || (y <= bottom && x < left + width / 2);
  });
  return before < 0 ? tiles.length : before;
}

/** Tiles to tap, or to drag into a line, where each has its `data-place`. */
export function useDragging(
  line: RefObject<Element | null>,
  drop: (tile: number, at: number | null) => void,
) {
  const start = useRef({ x: 0, y: 0 });
  const wasDragged = useRef(false);
  const [drag, setDrag] = useState<Drag | null>(null);
  return {
    drag,
    moved: (tile: number) =>
      drag?.tile === tile ? { transform: `translate(${drag.x}px, ${drag.y}px)`, zIndex: 2 } : undefined,
    handlers(tile: number, tap: () => void) {
      // While a word is dragged, a thumb on another one does nothing.
      if (drag && drag.tile !== tile) return {};
      return {
        onPointerDown({ clientX: x, clientY: y, currentTarget, pointerId }: PointerEvent) {
          start.current = { x, y };
          wasDragged.current = false;
          currentTarget.setPointerCapture(pointerId);
        },
        onPointerMove({ clientX: x, clientY: y, currentTarget, pointerId }: PointerEvent) {
          if (!currentTarget.hasPointerCapture(pointerId)) return;
          const [dx, dy] = [x - start.current.x, y - start.current.y];
          if (!drag && Math.hypot(dx, dy) < DRAG_FROM) return;
          wasDragged.current = true;
          setDrag({ tile, x: dx, y: dy, at: placeAt(line.current!, x, y) });
        },
        onPointerUp() {
          if (!drag) return;
          setDrag(null);
          drop(tile, drag.at);
        },
        onPointerCancel: () => setDrag(null),
        // With a mouse a drag ends in a click as well, when the word lies there already; keyboards only click.
        onClick: ({ detail }: MouseEvent) => (detail > 0 && wasDragged.current) || tap(),
      };
    },
  };
}
