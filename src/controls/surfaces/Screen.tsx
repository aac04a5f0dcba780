import "./screen.css";
import { useEffect, useLayoutEffect, useRef, type ReactNode, type UIEvent } from "react";
import { prefersReducedMotion } from "../look/prefersReducedMotion.ts";
import { HEADING, takeFocus } from "./focus.ts";

interface ScreenProps {
  /** Comes in from the side, as pages do that open over others. */
  opens?: boolean;
  className?: string;
  /** A `main`, to which people jump who hear the app. Not where there is one around it or in it. */
  landmark?: boolean;
  children: ReactNode;
}

/**
 * The mist under the controls at the top comes as people read on. Style sheets see to that, but not in all browsers,
 * and in Safari no longer when a page comes back.
 */
function followScrolling({ currentTarget, target }: UIEvent<HTMLElement>) {
  const { scrollTop, clientHeight } = target as HTMLElement;
  // Not a list or a field on the page.
  if (clientHeight < currentTarget.clientHeight) return;
  const room = Number.parseFloat(getComputedStyle(currentTarget).getPropertyValue("--sky-room")) || 0;
  currentTarget.toggleAttribute("data-read-on", scrollTop > room + 20);
}

const OPENING = { duration: 220, easing: "cubic-bezier(.2, .8, .2, 1)" };

/** The room of one page or section. It scrolls by itself, so it comes back where it was left. */
export function Screen({ opens = false, className = "", landmark = true, children }: ScreenProps) {
  const room = useRef<HTMLDivElement>(null);
  const hasOpened = useRef(false);
  /** The control that led to another page. */
  const left = useRef<HTMLElement>(null);
  useEffect(() => {
    const element = room.current!;
    // Keyboards and screen readers begin at the heading of the page that has just come to the front, as soon as
    // there is one, and come back to where they left it.
    const begin = () => {
      const focused = document.activeElement;
      // What the page has just covered keeps the focus for a moment longer.
      const isElsewhere =
        ![null, document.body, element].includes(focused as HTMLElement) && focused!.checkVisibility();
      const target = left.current?.isConnected ? left.current : element.querySelector<HTMLElement>(HEADING);
      if (isElsewhere || target) arriving.disconnect();
      if (!isElsewhere) takeFocus(target ?? element);
    };
    const arriving = new MutationObserver(begin);
    // After the paint, since focusing makes the browser lay out the page at once.
    const focusing = setTimeout(() => {
      arriving.observe(element, { childList: true, subtree: true });
      begin();
    });
    return () => {
      clearTimeout(focusing);
      arriving.disconnect();
    };
  }, []);
  useLayoutEffect(() => {
    if (!opens || hasOpened.current) return;
    hasOpened.current = true;
    if (prefersReducedMotion()) return;
    room.current!.animate({ opacity: [0, 1], translate: ["28px 0", "0 0"] }, OPENING);
  }, [opens]);
  const Room = landmark ? "main" : "div";
  return (
    <Room
      ref={room}
      className={`page ${className}`}
      tabIndex={-1}
      onScrollCapture={followScrolling}
      onFocus={({ target, currentTarget }) => {
        // A field would open the phone's keyboard, and sheets lie elsewhere: theirs comes here also while the page is
        // hidden, when `room` is empty.
        if (currentTarget.contains(target)) left.current = target.matches("a, button") ? target : null;
      }}
    >
      {children}
    </Room>
  );
}
