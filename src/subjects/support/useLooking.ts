import { useEffect } from "react";

/** Calls `look` whenever what is drawn is before the person's eyes, so not behind another page or another app. */
export function useLooking(look: () => void) {
  // After every drawing: there may be something new to see.
  useEffect(() => {
    const lookIfVisible = () => document.visibilityState === "visible" && look();
    lookIfVisible();
    document.addEventListener("visibilitychange", lookIfVisible);
    return () => document.removeEventListener("visibilitychange", lookIfVisible);
  });
}
