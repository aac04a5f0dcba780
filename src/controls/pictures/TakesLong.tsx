import "./pictures.css";
import { useEffect, useState } from "react";
import { Button } from "../buttons/Button.tsx";

/** By then a line has brought what it can. */
const LOADING_TIMEOUT = 10_000;

/** Below what says that something is loading: after ten seconds it offers another try. */
export function TakesLong({ onRetry }: { onRetry: () => void }) {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const late = setTimeout(() => setIsLate(true), LOADING_TIMEOUT);
    return () => clearTimeout(late);
  }, [isLate]);
  const retry = () => {
    // The page may look the same: this shows that another try has begun.
    setIsLate(false);
    onRetry();
  };
  return (
    <div className="takes-long" role="status">
      {isLate && (
        <>
          <p>This takes longer than usual. Your connection may be weak.</p>
          <Button onClick={retry}>Try again</Button>
        </>
      )}
    </div>
  );
}
