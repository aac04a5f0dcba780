import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  words: { fullScreen: true, load: () => import("./WordsPage.tsx") },
};

export const sections: SubjectSections = {
  words: { load: () => import("./MyWordsSection.tsx") },
};
