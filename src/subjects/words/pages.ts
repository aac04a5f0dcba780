import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages = {
  words: { fullScreen: true, load: () => import("./WordsPage.tsx") },
} satisfies SubjectPages;

export const sections = {
  words: { load: () => import("./MyWordsSection.tsx") },
} satisfies SubjectSections;
