import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  word: { load: () => import("./entry/WordPage.tsx") },
};

export const sections: SubjectSections = {
  search: { load: () => import("./search/SearchSection.tsx") },
};
