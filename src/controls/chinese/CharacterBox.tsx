import "./chinese.css";
import type { ReactNode } from "react";
import { useChineseWriting } from "./chineseWriting.ts";

/** So much of a side is the letter. */
const LETTER = 0.62;

/** A box of practice paper with a character, an empty place or strokes in it. */
export function CharacterBox({
  children,
  state = "rest",
  size = 100,
}: {
  children?: ReactNode;
  state?: "rest" | "now" | "right" | "wrong";
  /** In pixels, or a length of CSS. */
  size?: number | string;
}) {
  const { lang } = useChineseWriting();
  const side = typeof size === "number" ? `${size}px` : size;
  return (
    <span
      className={`grid ${state}`}
      lang={lang}
      style={{
        // The sides follow the letter: some browsers enlarge letters alone.
        fontSize: `calc(${side} * ${LETTER})`,
        width: `calc(1em / ${LETTER})`,
        height: `calc(1em / ${LETTER})`,
        borderRadius: "min(25px, 0.45em)",
      }}
    >
      {children}
    </span>
  );
}
