import "./chinese.css";
import type { ReactNode } from "react";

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
  const side = typeof size === "number" ? `${size}px` : size;
  return (
    <span
      className={`grid ${state}`}
      lang="zh-Hans"
      style={{
        width: side,
        height: side,
        fontSize: `calc(${side} * 0.62)`,
        borderRadius: `min(25px, ${side} * 0.28)`,
      }}
    >
      {children}
    </span>
  );
}
