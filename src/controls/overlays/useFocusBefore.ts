import { useState } from "react";

/**
 * The `finalFocus` of a dialog: the focus goes back exactly where it was, also to a heading. Otherwise it moves on
 * to the first control of the page, and a search field there opens the keyboard.
 */
export function backTo(before: Element | null) {
  if (!(before instanceof HTMLElement)) return false;
  if (before.tabIndex >= 0) return before;
  // Base UI would look for a control inside.
  setTimeout(() => before.focus({ preventScroll: true }));
  return false;
}

/** The same for a dialog that is mounted when it opens. */
export function useFocusBefore() {
  const [before] = useState(() => document.activeElement);
  return () => backTo(before);
}
