import { useEffect, useLayoutEffect, useRef, type ReactNode } from "react";

interface ScreenProps {
  /** Comes in from the side, as pages do that open over others. */
  opens?: boolean;
  className?: string;
  children: ReactNode;
}

const OPENING = { duration: 220, easing: "cubic-bezier(.2, .8, .2, 1)" };

/** The room of one page or section. It scrolls by itself, so it comes back where it was left. */
export function Screen({ opens = false, className = "", children }: ScreenProps) {
  const room = useRef<HTMLDivElement>(null);
  const shown = useRef(false);
  useEffect(() => {
    const element = room.current!;
    // Keyboards and screen readers begin on the page that has just come to the front. After the paint, since
    // focusing makes the browser lay out the page at once.
    const focusing = setTimeout(() => {
      const isElsewhere = document.activeElement === null || document.activeElement === document.body;
      if (isElsewhere) element.focus({ preventScroll: true });
    });
    return () => clearTimeout(focusing);
  }, []);
  useLayoutEffect(() => {
    if (!opens || shown.current) return;
    shown.current = true;
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
    room.current!.animate({ opacity: [0, 1], translate: ["28px 0", "0 0"] }, OPENING);
  }, [opens]);
  return (
    <div ref={room} className={`page ${className}`} tabIndex={-1}>
      {children}
    </div>
  );
}
