import "./chinese.css";
import type { ReactNode } from "react";
import { AnswerMark } from "../marks/AnswerMark.tsx";
import { useChineseWriting } from "./chineseWriting.ts";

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
  const { lang } = useChineseWriting();
  const judged = state === "right" || state === "wrong";
  return (
    <button
      type="button"
      className={["tile", chinese && "zh", markInCorner && "cornered", state].filter(Boolean).join(" ")}
      lang={chinese ? lang : undefined}
      disabled={state === "off" && !onClick}
      aria-pressed={state === "on"}
      onClick={onClick}
    >
      {children}
      {judged && <AnswerMark right={state === "right"} />}
    </button>
  );
}
