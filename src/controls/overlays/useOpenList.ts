import { useState } from "react";
import { useBackStep } from "../../journeys/backStep.ts";

/** For the root of a drop-down list: the phone's back closes the list, not the page below it. */
export function useOpenList() {
  const [open, setOpen] = useState(false);
  useBackStep(open, () => setOpen(false));
  return { open, onOpenChange: (next: boolean) => setOpen(next) };
}
