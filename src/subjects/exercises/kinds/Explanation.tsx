import { useEffect, useState } from "react";
import { prefersReducedMotion } from "../../../controls/index.ts";
import styles from "./Explanation.module.css";

/** Milliseconds for each letter. */
const PACE = 25;

/** Why a sentence was corrected, typed out as somebody would say it. */
export function Explanation({ text }: { text: string }) {
  const [written, setWritten] = useState(() => (prefersReducedMotion() ? text.length : 0));
  const isWhole = written >= text.length;
  useEffect(() => {
    if (isWhole) return;
    const timer = setTimeout(() => setWritten(written + 1), PACE);
    return () => clearTimeout(timer);
  }, [written, isWhole]);
  return (
    <div className={styles.box}>
      {/* Slides into its place when all is said. */}
      <span className={isWhole ? `${styles.label} ${styles.there}` : styles.label}>Explanation</span>
      <p aria-label={text}>
        {text.slice(0, written)}
        <span className={styles.unsaid}>{text.slice(written)}</span>
      </p>
    </div>
  );
}
