import { useRef, type TouchEvent } from "react";

/** Less is a tap or a scroll. */
const BEGINS = 12;
/** Share of the width after which it goes when it is let go. */
const FAR = 0.35;
/** In milliseconds. */
const SLIDE = 180;

interface Swipe {
  readonly x: number;
  readonly y: number;
  /** Horizontal: the row follows. Vertical: the list scrolls. */
  way?: "row" | "list";
}

/**
 * Lets a row be swiped off its list, to the left: `<div {...useSwipeAway(onRemove)}>`. Always offer a button too: not
 * everybody can swipe.
 */
export function useSwipeAway(onAway: (() => void) | undefined) {
  const swipe = useRef<Swipe>(undefined);
  if (!onAway) return {};

  const moved = (event: TouchEvent<HTMLElement>) => {
    const { clientX, clientY } = event.changedTouches[0]!;
    const start = swipe.current;
    if (!start) return 0;
    const [across, down] = [clientX - start.x, clientY - start.y];
    if (!start.way && Math.max(Math.abs(across), Math.abs(down)) > BEGINS) {
      start.way = Math.abs(across) > Math.abs(down) ? "row" : "list";
    }
    return start.way === "row" ? Math.min(0, across) : 0;
  };
  const letGo = (event: TouchEvent<HTMLElement>) => {
    const row = event.currentTarget;
    const across = moved(event);
    swipe.current = undefined;
    const isFar = across < -row.offsetWidth * FAR;
    const end = isFar ? -1.2 * row.offsetWidth : 0;
    const slide = (from: number, to: number, delay = 0) =>
      row.animate([{ translate: `${from}px` }, { translate: `${to}px` }], {
        duration: from === to ? 0 : SLIDE,
        easing: "ease-out",
        delay,
        fill: "backwards",
      });
    const leaving = slide(across, end);
    row.style.translate = isFar ? `${end}px` : "";
    if (!isFar) return;
    const away = () => {
      onAway();
      // Some lists keep a row until that is saved.
      row.style.translate = "";
      slide(end, 0, SLIDE);
    };
    leaving.finished.then(away, away);
  };

  return {
    // The browser scrolls up and down; across is ours.
    style: { touchAction: "pan-y" },
    onTouchStart(event: TouchEvent<HTMLElement>) {
      const { clientX, clientY } = event.touches[0]!;
      // Two fingers don't swipe.
      swipe.current = event.touches.length === 1 ? { x: clientX, y: clientY } : undefined;
    },
    onTouchMove(event: TouchEvent<HTMLElement>) {
      event.currentTarget.style.translate = `${moved(event)}px`;
    },
    onTouchEnd: letGo,
    /** A call comes in, or the phone is turned. */
    onTouchCancel(event: TouchEvent<HTMLElement>) {
      swipe.current = undefined;
      letGo(event);
    },
  };
}
