import { reaction } from "mobx";
import { useEffect, useRef } from "react";
import { prefersReducedMotion, showTop } from "../../controls/index.ts";
import { isChecked } from "./flow.ts";
import type { Reader } from "./reader.ts";

const behavior = () => (prefersReducedMotion() ? ("instant" as const) : ("smooth" as const));

/**
 * How far controls and sheets reach over the text is told by the scroll margins of these words. Pages below this
 * one are hidden but still there, with words of their own, so only the text before its `end` is searched.
 */
const show = (end: HTMLElement | null, word: ".selected" | ".focused") =>
  end?.parentElement
    ?.querySelector(`.sentence ${word}`)
    ?.scrollIntoView({ behavior: behavior(), block: "nearest" });

/** The head and the controls at the foot leave so much less for the text, px. */
const AROUND = 230;
const TOUCHES = ["pointerdown", "wheel", "keydown"] as const;

/**
 * Shows the item before the `end`, and again when more of it comes, until the person does something. Of one that is
 * higher than the room the beginning shows: the question, and not its last answers.
 */
function showLatest(end: HTMLElement) {
  const item = end.previousElementSibling?.lastElementChild;
  if (!item) return undefined;
  let shown = 0;
  const growing = new ResizeObserver(() => {
    const { height } = item.getBoundingClientRect();
    if (height <= shown) return;
    shown = height;
    const isHigh = height > window.innerHeight - AROUND;
    if (isHigh) item.scrollIntoView({ behavior: behavior(), block: "start" });
    else end.scrollIntoView({ behavior: behavior(), block: "end" });
  });
  growing.observe(item);
  const stop = () => {
    growing.disconnect();
    for (const touch of TOUCHES) window.removeEventListener(touch, stop, true);
  };
  for (const touch of TOUCHES) window.addEventListener(touch, stop, true);
  return stop;
}

/** Down to the end of the text, or only so far that the answer that was chosen stays in view: screens may be low. */
function showVerdict(end: HTMLElement) {
  const chosen = end.previousElementSibling?.lastElementChild?.querySelector(".wrong, .right");
  const height = end.getBoundingClientRect().bottom - (chosen?.getBoundingClientRect().top ?? Infinity);
  const isHigh = height > window.innerHeight - AROUND;
  if (chosen && isHigh) chosen.scrollIntoView({ behavior: behavior(), block: "center" });
  else end.scrollIntoView({ behavior: behavior(), block: "nearest" });
}

/** All that moves the page. Returns where the text ends. */
export function useInView(reader: Reader) {
  const end = useRef<HTMLDivElement>(null);
  const { length } = reader.flow.items;
  const { isInteractive } = reader.style;
  const before = useRef({ length, isInteractive });
  useEffect(() => {
    const { current: was } = before;
    before.current = { length, isInteractive };
    if (isInteractive !== was.isInteractive) showTop(end.current);
    else if (length === was.length + 1 && end.current) return showLatest(end.current);
    return undefined;
  }, [length, isInteractive]);

  // What was wrong, and how it should read, come below the answer, where the controls may lie over them.
  const hasVerdict = isChecked(reader.flow);
  useEffect(() => {
    if (hasVerdict && end.current) showVerdict(end.current);
  }, [hasVerdict]);

  const { tapped } = reader;
  useEffect(() => {
    if (tapped) show(end.current, ".selected");
  }, [tapped]);

  useEffect(() => {
    const { listening } = reader;
    return reaction(
      () => (listening.isOn ? listening.spoken?.line : undefined),
      // The word is lit when the screen has been drawn.
      (line) => line !== undefined && requestAnimationFrame(() => show(end.current, ".focused")),
    );
  }, [reader]);
  return end;
}
