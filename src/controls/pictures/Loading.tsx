import "./pictures.css";
import type { ReactNode } from "react";

interface BoneProps {
  width?: number | string;
  height?: number | string;
  round?: boolean;
}

/** A grey piece in the shape of what comes. */
export const Bone = ({ width = "100%", height = 17, round = false }: BoneProps) => (
  <span className="bone" style={{ width, height, borderRadius: round ? "50%" : undefined }} />
);

/** Around bones or a spinner: shows them after 300 ms, so that quick answers don't flicker, and says "Loading". */
export const Loading = ({ children }: { children: ReactNode }) => (
  <div className="late" role="status" aria-label="Loading">
    {children}
  </div>
);

export const Spinner = ({ size = 50 }: { size?: number }) => (
  <span className="spinner" role="status" aria-label="Loading" style={{ width: size, height: size }} />
);
