import type { Learner } from "../../data/learner.ts";
import type { SectionName, Tab } from "../../journeys/pages.ts";
import type { RememberedSections } from "./navigation.ts";
import { sections } from "../pages.ts";
import { FIRST_SECTIONS, sectionCode, sectionsOf } from "./places.ts";

/** Where a learner's preferences keep the section that each tab showed last. */
const KEPT_IN = {
  lessons: "homeScreen",
  articles: "uploadScreen",
  practice: "treasureScreen",
  user: "userScreen",
} as const;

/** The sections that this learner left the tabs with, on whatever phone. */
export function sectionMemory(whoIsHere: () => Learner | undefined): RememberedSections {
  return {
    get(tab: Tab): SectionName {
      const kept = tab === "dictionary" ? undefined : whoIsHere()?.preferences.value[KEPT_IN[tab]];
      const wanted =
        sectionsOf(tab).find((section) => sectionCode(tab, section) === kept) ?? FIRST_SECTIONS[tab];
      // A section that is still missing is no good start.
      return sections[wanted] ? wanted : (sectionsOf(tab).find((section) => sections[section]) ?? wanted);
    },
    set(tab, section) {
      if (tab !== "dictionary")
        whoIsHere()?.preferences.change({ [KEPT_IN[tab]]: sectionCode(tab, section) });
    },
  };
}
