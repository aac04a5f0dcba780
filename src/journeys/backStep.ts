import { useEffect, useId, useRef, useState } from "react";

/** Open sheets and dialogs as steps of the phone's back. The app fills it in. */
export interface BackSteps {
  /** Takes up the step of this id, or adds one. `close` runs when the person goes back. */
  add(id: string, close: () => void): void;
  /** The sheet was closed by other means. */
  remove(id: string): void;
}

let steps: BackSteps | undefined;

export function fillBackSteps(newSteps: BackSteps) {
  steps = newSteps;
}

/**
 * While `open`, the phone's back closes this sheet or dialog instead of the page below it. One that stays open
 * after all, because it asks about unsaved changes first, gets a new step.
 */
export function useBackStep(open: boolean, close: () => void) {
  const id = useId();
  const [timesLeft, setTimesLeft] = useState(0);
  const latest = useRef(close);
  useEffect(() => {
    latest.current = close;
  });
  useEffect(() => {
    if (!open) return;
    steps?.add(id, () => {
      latest.current();
      setTimesLeft((times) => times + 1);
    });
    return () => steps?.remove(id);
  }, [open, id, timesLeft]);
}
