import { useEffect } from "react";
import { TABS } from "../../journeys/pages.ts";
import { useLearner } from "../../learner/learner.ts";
import { openUnasked } from "../overlays/unasked.ts";
import { startGuidedTour, tourTargets } from "./tours.ts";

/** What is explained once to each person, and the code under which their preferences remember it. */
const TOURS = {
  path: TABS.lessons.sections.path,
  topics: TABS.lessons.sections.list,
  ownArticles: TABS.articles.sections.own,
  search: TABS.dictionary.sections.search,
  strokes: "vnxd_1",
  components: "vnxd_2",
  article: "vv73",
  training: TABS.practice.sections.review,
  answer: "b8v2",
  ownWords: TABS.practice.sections.words,
  selectClass: "select_class",
  classHome: "home",
  classMenu: "menu_drawer",
  classStudents: "students",
  classLessons: "lessons",
} as const;

/**
 * Explains a screen once to each person who wants such guides (onboarding). Without a `tour` it is too early. `keys` are those
 * of the screen's `TourStep`s, with blanks between them.
 */
export function useGuidedTour(tour: keyof typeof TOURS | undefined, keys: string) {
  const { settings, preferences } = useLearner();
  useEffect(() => {
    if (tour === undefined) return;
    const steps = keys.split(" ");
    // The path leads through the whole app, so everybody hears of it.
    const isWanted = () =>
      (tour === "path" || settings.value.showScreenGuides) && !preferences.value.playedShowcase[TOURS[tour]];
    if (!isWanted()) return;
    return openUnasked({
      kind: "guide",
      // On a new phone nobody knows yet what was explained on the old one.
      fits: () => preferences.knowledge === "known" && isWanted() && tourTargets(steps).length > 0,
      passes: (open) => tourTargets(steps).some(({ element }) => open.contains(element)),
      open() {
        preferences.markTourPlayed(TOURS[tour]);
        return startGuidedTour(steps);
      },
    });
  }, [tour, keys, settings, preferences]);
}
