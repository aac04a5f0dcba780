import { useEffect } from "react";
import { useLearner } from "../../data/learner.ts";
import { startGuidedTour, tourTargets } from "./tours.ts";

/** The screen has settled by then. */
const AFTER = 600;

/**
 * Explains a screen once to each person who wants such guides. `tour` names it for good ("vnxd_1"); undefined:
 * not yet. `keys` are those of the screen's `TourStep`s, parted by blanks.
 */
export function useGuidedTour(tour: string | undefined, keys: string) {
  const { settings, preferences } = useLearner();
  useEffect(() => {
    if (tour === undefined) return;
    const waiting = setTimeout(() => {
      const { playedShowcase } = preferences.value;
      const steps = keys.split(" ");
      if (!settings.value.showScreenGuides || playedShowcase[tour]) return;
      // A question on the screen comes first; the tour waits for the next visit.
      const isAsked = document.querySelector(".dialog, .tour") !== null;
      if (isAsked || tourTargets(steps).length === 0) return;
      preferences.markTourPlayed(tour);
      void startGuidedTour(steps);
    }, AFTER);
    return () => clearTimeout(waiting);
  }, [tour, keys, settings, preferences]);
}
