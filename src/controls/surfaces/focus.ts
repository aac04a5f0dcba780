import { useLayoutEffect, useRef, type FocusEvent, type KeyboardEvent } from "react";

/** The `ref` of a heading or task that comes by itself: keyboards and screen readers go on from there. */
export function takeFocus(element: HTMLElement | null) {
  if (!element) return;
  // A heading becomes reachable by code, and a control stays so by Tab.
  if (element.tabIndex < 0) element.tabIndex = -1;
  element.focus({ preventScroll: true });
}

/** What a page begins with. */
export const HEADING = "h1, [aria-level='1']";

/** The `ref` of what goes on page by page: each begins at its top, wherever the last one was left. */
export const showTop = (element: HTMLElement | null) => element?.closest(".screen")?.scrollIntoView();

/** The `ref` of what a tap has brought: on small phones and sideways its end would lie behind the controls at the foot. */
export const showAll = (element: HTMLElement | null) => element?.scrollIntoView({ block: "nearest" });

/** Nothing was saved: what is wrong comes into view, and whoever types goes on there. Without a fault nothing happens. */
export function showFault() {
  // Once it is drawn.
  setTimeout(() => {
    // One that asked whether to save is fading out.
    const rooms = [...document.querySelectorAll("main, [role=dialog][data-open]")];
    // A sheet lies over its page, and stands behind it here.
    const room = rooms.findLast((one) => one.checkVisibility());
    const faults = room?.querySelectorAll<HTMLElement>("[aria-invalid=true], [role=alert]:not(:empty)") ?? [];
    const first = [...faults].find((fault) => fault.checkVisibility());
    takeFocus(first ?? null);
    const show = () => first?.scrollIntoView({ block: "center" });
    show();
    // Lines above that were never in view get their real height only now, and push it away.
    requestAnimationFrame(() => setTimeout(show));
  });
}

/** The last control at the foot of the page in view: "Check", "Continue", the arrow to the next question. */
export function focusMainButton() {
  const buttons = [...document.querySelectorAll<HTMLElement>(".dock :is(.btn, .filled)")];
  buttons.findLast((button) => button.checkVisibility())?.focus();
}

const STEPS: Readonly<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

const buttonsIn = (group: HTMLElement) => [...group.querySelectorAll<HTMLElement>("button:enabled")];

/**
 * Buttons that belong together lie behind one Tab, and the arrow keys lead from one to the next:
 * `<div {...useArrowKeys()}>`.
 */
export function useArrowKeys<Group extends HTMLElement>() {
  const ref = useRef<Group>(null);
  const last = useRef({ button: null as HTMLElement | null, index: 0 });
  const layTab = (buttons: readonly HTMLElement[]) => {
    const stop = buttons.find((button) => button === last.current.button) ?? buttons[0];
    for (const button of buttons) button.tabIndex = button === stop ? 0 : -1;
  };
  useLayoutEffect(() => {
    if (!ref.current) return;
    const buttons = buttonsIn(ref.current);
    const { button, index } = last.current;
    layTab(buttons);
    // A word that was put into its place is gone: the next one takes the focus, after the last one "Check".
    if (!button || button.isConnected || document.activeElement !== document.body) return;
    last.current = { button: null, index: 0 };
    if (buttons.length > 0) (buttons[index] ?? buttons[0])!.focus();
    else focusMainButton();
  });
  return {
    ref,
    onFocus({ currentTarget, target }: FocusEvent<Group, HTMLElement>) {
      const buttons = buttonsIn(currentTarget);
      last.current = { button: target, index: buttons.indexOf(target) };
      layTab(buttons);
    },
    onKeyDown(event: KeyboardEvent<Group>) {
      const step = STEPS[event.key];
      const buttons = buttonsIn(event.currentTarget);
      const index = buttons.indexOf(event.target as HTMLElement);
      if (!step || index < 0) return;
      event.preventDefault();
      buttons.at((index + step) % buttons.length)?.focus();
    },
  };
}
