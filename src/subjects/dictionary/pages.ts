import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages = {
  word: { load: () => import("./entry/WordPage.tsx") },
} satisfies SubjectPages;

export const sections = {
  search: { load: () => import("./search/SearchSection.tsx") },
} satisfies SubjectSections;
