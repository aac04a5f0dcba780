import { useRef, type PointerEvent } from "react";
import type { Point } from "./drawing.ts";

/** The square of the character with some room around it: strokes may begin and end there. */
const MARGIN = 70;
const SIDE = 1024 + 2 * MARGIN;
export const PAPER = `${-MARGIN} ${-MARGIN} ${SIDE} ${SIDE}`;

interface FingerLine {
  readonly finger: number;
  readonly paper: DOMRect;
  readonly points: Point[];
  path: string;
  isOnPaper: boolean;
}

function follow(line: FingerLine, { clientX, clientY }: Pick<MouseEvent, "clientX" | "clientY">) {
  const { paper, points } = line;
  const [across, down] = [(clientX - paper.left) / paper.width, (clientY - paper.top) / paper.height];
  const wasOnPaper = line.isOnPaper;
  line.isOnPaper = across >= 0 && across <= 1 && down >= 0 && down <= 1;
  if (!line.isOnPaper) return;
  const [x, y] = [across, down].map((share) => Math.round(share * SIDE - MARGIN)) as [number, number];
  points.push([x, y]);
  line.path += wasOnPaper ? `L${x} ${y}` : `M${x} ${y}L${x} ${y}`;
}

/**
 * Follows a finger over an <svg viewBox={PAPER}>. The line grows in the page itself, without a new drawing of the
 * screen, so that it keeps up on slow phones; `onStroke` hears of it when the finger lifts.
 */
export function useFinger(onStroke: (drawn: readonly Point[]) => void) {
  const path = useRef<SVGPathElement>(null);
  const underWay = useRef<FingerLine>(undefined);

  const end = () => {
    underWay.current = undefined;
    path.current?.setAttribute("d", "");
  };

  return {
    path,
    handlers: {
      onPointerDown(event: PointerEvent<SVGSVGElement>) {
        // A second finger or the ball of the hand draws nothing.
        if (underWay.current || event.button !== 0) return;
        event.currentTarget.setPointerCapture(event.pointerId);
        const paper = event.currentTarget.getBoundingClientRect();
        underWay.current = { finger: event.pointerId, paper, points: [], path: "", isOnPaper: false };
        follow(underWay.current, event);
      },
      onPointerMove({ pointerId, nativeEvent }: PointerEvent) {
        if (underWay.current?.finger !== pointerId) return;
        // Screens that feel the finger more often than they draw tell the points between.
        const between = nativeEvent.getCoalescedEvents?.() ?? [];
        for (const moment of between.length > 0 ? between : [nativeEvent]) follow(underWay.current, moment);
        path.current?.setAttribute("d", underWay.current.path);
      },
      onPointerUp({ pointerId }: PointerEvent) {
        if (underWay.current?.finger !== pointerId) return;
        const { points } = underWay.current;
        end();
        onStroke(points);
      },
      /** The phone took the finger for something else, such as a call coming in. */
      onPointerCancel({ pointerId }: PointerEvent) {
        if (underWay.current?.finger === pointerId) end();
      },
    },
  };
}
