/** People who tap twice out of habit do it within this time, in milliseconds, … */
export const DOUBLE_TAP = 500;
/** … and this close to the first tap, in pixels. */
const SAME_SPOT = 24;

let tappedAt = 0;

/** In milliseconds; since the page was called where nobody has tapped yet. */
export const sinceLastTap = () => performance.now() - tappedAt;

/**
 * Whoever taps twice meant the first tap: no control hears of the second one, whatever lies there by now. What people tap
 * fast on purpose, and where a tap too many does no harm, has `data-quick`.
 */
export function takeDoubleTapsAsOne(page: Window) {
  let first = { at: -Infinity, x: 0, y: 0, target: null as Element | null, seenAt: 0 };
  let isSecond = false;

  // Lists open and close as soon as they are pressed. And a label passes its click on to its field, which is no second tap:
  // only what is pressed down is a finger.
  const press = (event: MouseEvent) => {
    const { timeStamp: at, clientX: x, clientY: y } = event;
    const target = event.target as Element;
    const isSoon = at < Math.max(first.at + DOUBLE_TAP, first.seenAt);
    const isNear = Math.hypot(x - first.x, y - first.y) < SAME_SPOT;
    const isQuick = target.closest("[data-quick]")?.contains(first.target);
    isSecond = isSoon && isNear && !isQuick;
    if (!isSecond) {
      first = { at, x, y, target, seenAt: 0 };
      return;
    }
    event.stopImmediatePropagation();
    // A double click marks a word, but not one that has just come there; and what got the focus meanwhile keeps it.
    const isAsBefore = target === first.target && page.document.activeElement?.contains(target);
    if (!isAsBefore) event.preventDefault();
  };

  const click = (event: MouseEvent) => {
    tappedAt = event.timeStamp;
    // Keys press nothing down.
    if (event.detail === 0) return;
    if (isSecond) {
      // What helps people to tap may click without a press.
      isSecond = false;
      event.preventDefault();
      event.stopImmediatePropagation();
      return;
    }
    // On a slow phone people tap again because they don't see yet what the first tap did.
    const tap = first;
    tap.seenAt = Infinity;
    page.requestAnimationFrame(() => setTimeout(() => (tap.seenAt = performance.now())));
  };

  page.addEventListener("mousedown", press, { capture: true });
  page.addEventListener("click", click, { capture: true });
}
