import { useState } from "react";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";

/** Something that the server has to do: once at a time, and a failure is said. */
export function useServer(failure: string) {
  const { surroundings } = useLearner();
  const [busy, setBusy] = useState(false);
  const run = async (work: () => Promise<void>) => {
    if (busy) return;
    setBusy(true);
    try {
      await work();
    } catch (error) {
      surroundings.reportError("class", error);
      journeys().tell(`${failure} Check your connection and try again.`);
    } finally {
      setBusy(false);
    }
  };
  return { busy, run: (work: () => Promise<void>) => void run(work) };
}
