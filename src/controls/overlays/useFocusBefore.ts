import { useState } from "react";

/**
 * The `finalFocus` of a dialog that comes by itself: the focus goes back exactly where it was. Otherwise it
 * moves on to the first control of the page, and a search field there opens the keyboard.
 */
export function useFocusBefore() {
  const [before] = useState(() => document.activeElement);
  return () => {
    if (!(before instanceof HTMLElement)) return false;
    if (before.tabIndex >= 0) return before;
    // Base UI would look for a control inside.
    setTimeout(() => before.focus({ preventScroll: true }));
    return false;
  };
}
