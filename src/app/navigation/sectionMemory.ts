import type { Tab } from "../../journeys/pages.ts";
import type { Learner } from "../../learner/learner.ts";
import type { RememberedSections } from "./navigation.ts";
import { FIRST_SECTIONS, sectionCode, sectionsOf } from "./routes.ts";

/** The sections that this learner left the tabs with on this phone, or else on another. The dictionary has but one. */
export const sectionMemory = (whoIsHere: () => Learner | undefined): RememberedSections => ({
  get(tab: Tab) {
    const lastSection = tab === "dictionary" ? undefined : whoIsHere()?.preferences.value[`${tab}Section`];
    return (
      sectionsOf(tab).find((section) => sectionCode(tab, section) === lastSection) ?? FIRST_SECTIONS[tab]
    );
  },
  set(tab, section) {
    if (tab !== "dictionary")
      whoIsHere()?.preferences.change({ [`${tab}Section`]: sectionCode(tab, section) });
  },
});
