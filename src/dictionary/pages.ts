/*
 * Maps ids to dynamic imports, so a screen's code loads once its load is called.
 */
import type { SubjectPages, SubjectSections } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  vnxd: { load: () => import("./entry/WordPage.tsx") },
};

export const sections: SubjectSections = {
  byc3: { load: () => import("./search/SearchSection.tsx") },
};
