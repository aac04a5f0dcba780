import { useEffect, useState } from "react";
import { useLearner } from "../../data/learner.ts";

/** What the phone has comes at once; without a connection the rest doesn't come at all. */
const PATIENCE = 1500;

/** Whether a screen that still lacks something should say why. For observers. */
export function useNoConnection(): boolean {
  const { online } = useLearner().cloud;
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const waiting = setTimeout(() => setLate(true), PATIENCE);
    return () => clearTimeout(waiting);
  }, []);
  return isLate && !online;
}
