import "./chinese.css";
import type { ReactNode } from "react";
import { AnswerMark } from "../marks/marks.tsx";

export type AnswerState = "rest" | "on" | "right" | "wrong" | "off";

interface TileProps {
  children: ReactNode;
  /** off: no longer to be chosen */
  state?: AnswerState;
  onClick?: () => void;
  /** Sets the answer in Kai. */
  chinese?: boolean;
  /** In a narrow tile: beside the text the mark would push its lines about. */
  markInCorner?: boolean;
}

/** One answer to choose. */
export function Tile({ children, state = "rest", onClick, chinese, markInCorner }: TileProps) {
  const judged = state === "right" || state === "wrong";
  return (
    <button
      type="button"
      className={["tile", chinese && "zh", markInCorner && "cornered", state].filter(Boolean).join(" ")}
      lang={chinese ? "zh-Hans" : undefined}
      disabled={state === "off" && !onClick}
      aria-pressed={state === "on"}
      onClick={onClick}
    >
      {children}
      {judged && <AnswerMark right={state === "right"} />}
    </button>
  );
}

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
