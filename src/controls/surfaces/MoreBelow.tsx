import { useEffect, useRef } from "react";

/**
 * The end of what is drawn of a long list: more follows when it comes into view (infinite scrolling). Give it a new key
 * each time.
 */
export function MoreBelow({ onSeen }: { onSeen: () => void }) {
  const end = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const watching = new IntersectionObserver(([seen]) => seen?.isIntersecting && onSeen(), {
      rootMargin: "600px",
    });
    watching.observe(end.current!);
    return () => watching.disconnect();
  }, [onSeen]);
  return <div ref={end}>&nbsp;</div>;
}
