import "./pictures.css";
import type { ReactNode } from "react";
import type { Known } from "../../learner/knowledge.ts";
import { counted } from "../../rules/wording.ts";

interface BoneProps {
  width?: number | string;
  height?: number | string;
  round?: boolean;
}

/** A grey piece in the shape of what comes (a skeleton). */
export const Bone = ({ width = "100%", height = 17, round = false }: BoneProps) => (
  <span className="bone" style={{ width, height, borderRadius: round ? "50%" : undefined }} />
);

interface AmountProps {
  value: Known<number>;
  /** What there is so much of: "3 students". */
  of?: string;
}

/** A figure, or grey in its place as long as it isn't known. */
export function Amount({ value, of }: AmountProps) {
  if (value !== undefined) return of ? counted(value, of) : value.toLocaleString("en");
  return (
    <>
      <span className="bone no-figure" role="img" aria-label="Loading" />
      {of && ` ${of}s`}
    </>
  );
}

/** Around bones or a spinner: shows them after 300 ms, so that quick answers don't flicker, and says "Loading". */
export const Loading = ({ children }: { children: ReactNode }) => (
  <div className="late" role="status" aria-label="Loading">
    {children}
  </div>
);

export const Spinner = ({ size = 50 }: { size?: number }) => (
  <span className="spinner" role="status" aria-label="Loading" style={{ width: size, height: size }} />
);
