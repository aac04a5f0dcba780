import { useState } from "react";
import { isCancelled } from "../cloud/errors.ts";
import { useLearner } from "../learner/learner.ts";
import { journeys } from "./journeys.ts";

/** What only people with an account do, and the server has to take: once at a time, and a failure is said. */
export function useAction(failure: string) {
  const { surroundings } = useLearner();
  const [busy, setBusy] = useState(false);
  async function act(action: () => Promise<void>) {
    if (busy) return;
    setBusy(true);
    try {
      if (await journeys().needAccount()) await action();
    } catch (error) {
      if (isCancelled(error)) return;
      surroundings.reportError("action", error);
      journeys().tell(`${failure} Please try again.`);
    } finally {
      setBusy(false);
    }
  }
  return { busy, run: (action: () => Promise<void>) => void act(action) };
}
