import type { SubjectPages, SubjectSections } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  vu3c: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
  jb72: { fullScreen: true, load: () => import("./session/DonePage.tsx") },
  b92s: { fullScreen: true, load: () => import("./words/WordsPage.tsx") },
};

export const sections: SubjectSections = {
  b7s2: { load: () => import("./start/TrainingSection.tsx") },
  ljo8: { load: () => import("./words/MyWordsSection.tsx") },
};
