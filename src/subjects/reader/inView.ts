import { reaction } from "mobx";
import { useEffect, useRef } from "react";
import { isCalm } from "../../controls/index.ts";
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
  const before = useRef(length);
  useEffect(() => {
    // Only a new line does: reopening a text or showing all of it starts at the top.
    if (length === before.current + 1) end.current?.scrollIntoView({ behavior: behavior(), block: "end" });
    before.current = length;
  }, [length]);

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
