import "./pictures.css";
import { useEffect, useState } from "react";
import { Button } from "../buttons/Button.tsx";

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
