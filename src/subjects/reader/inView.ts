import { reaction } from "mobx";
import { useEffect, useRef } from "react";
import { isCalm, showTop } from "../../controls/index.ts";
import type { Reader } from "./reader.ts";

const behavior = () => (isCalm() ? ("instant" as const) : ("smooth" as const));

/**
 * How far controls and sheets reach over the text is told by the scroll margins of these words. Pages below this
 * one are hidden but still there, with words of their own, so only the text before its `end` is searched.
 */
const show = (end: HTMLElement | null, word: ".selected" | ".focused") =>
  end?.parentElement
    ?.querySelector(`.sentence ${word}`)
    ?.scrollIntoView({ behavior: behavior(), block: "nearest" });

/** All that moves the page. Returns where the text ends. */
export function useInView(reader: Reader) {
  const end = useRef<HTMLDivElement>(null);
  const { length } = reader.flow.items;
  const { isInteractive } = reader.style;
  const before = useRef({ length, isInteractive });
  useEffect(() => {
    if (isInteractive !== before.current.isInteractive) showTop(end.current);
    else if (length === before.current.length + 1)
      end.current?.scrollIntoView({ behavior: behavior(), block: "end" });
    before.current = { length, isInteractive };
  }, [length, isInteractive]);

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
