import { useLayoutEffect, useState } from "react";

/**
 * `open` for what is open from its first moment, like the answer to an exercise: it comes in as all others do. Otherwise a
 * sheet covers the whole screen, and sinks from there to its place.
 */
export function useComingIn(open: boolean): boolean {
  const [isThere, setIsThere] = useState(false);
  // oxlint-disable-next-line react/set-state-in-effect -- what comes in has to be away first
  useLayoutEffect(() => setIsThere(true), []);
  return open && isThere;
}
