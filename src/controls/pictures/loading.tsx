import "./pictures.css";
import { useEffect, useState, type ReactNode } from "react";
import { Button } from "../buttons/Button.tsx";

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

/** By then a line has brought what it can. */
const PATIENCE = 10_000;

/** Below what says that something is loading: after ten seconds it offers another try. */
export function TakesLong({ onRetry }: { onRetry: () => void }) {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const late = setTimeout(() => setIsLate(true), PATIENCE);
    return () => clearTimeout(late);
  }, []);
  return (
    <div className="takes-long" role="status">
      {isLate && (
        <>
          <p>This takes longer than usual. Your connection may be weak.</p>
          <Button onClick={onRetry}>Try again</Button>
        </>
      )}
    </div>
  );
}
