import { useState } from "react";
import { HEADING, takeFocus } from "../surfaces/focus.ts";

/**
 * The `finalFocus` of a dialog: the focus goes back exactly where it was, also to a heading. Otherwise it moves on
 * to the first control of the page, and a search field there opens the keyboard.
 */
export function backTo(before: Element | null) {
  const dialog = document.querySelector(".dialog[data-open]");
  // A sheet that led to a dialog closes after it has opened.
  if (dialog && !dialog.contains(before)) return false;
  // What the dialog led to has taken it already, such as a field that wants a correction.
  const now = document.activeElement;
  if (now && now !== document.body && !now.closest("[role=dialog]")) return false;
  const isThere = before instanceof HTMLElement && before !== document.body && before.isConnected;
  if (isThere && before.tabIndex >= 0) return before;
  // Base UI would look for a control inside.
  setTimeout(() => {
    if (isThere) before.focus({ preventScroll: true });
    else if (document.activeElement === document.body) focusHeading();
  });
  return false;
}

/** What led here is gone: the page begins anew. */
function focusHeading() {
  const headings = [...document.querySelectorAll<HTMLElement>(HEADING)];
  takeFocus(headings.findLast((heading) => heading.checkVisibility()) ?? null);
}

/** The same for a dialog that is mounted when it opens. */
export function useFocusBefore() {
  const [before] = useState(() => document.activeElement);
  return () => backTo(before);
}
