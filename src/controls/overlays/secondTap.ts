import { useLayoutEffect, useRef } from "react";
import { DOUBLE_TAP } from "../buttons/doubleTap.ts";

/**
 * The second tap of a double one lands beside what the first has opened, and would close it: `isSecondTap(details)` in
 * `onOpenChange`.
 */
export function useSecondTap(open: boolean) {
  const openedAt = useRef(0);
  useLayoutEffect(() => {
    if (open) openedAt.current = performance.now();
  }, [open]);
  // On a slow phone the second one may even come first: what counts is when the finger was there.
  return ({ reason, event }: { readonly reason: string; readonly event: Event }) =>
    reason === "outside-press" && event.timeStamp - openedAt.current < DOUBLE_TAP;
}
