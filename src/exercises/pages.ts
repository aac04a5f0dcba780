import type { SubjectPages, SubjectSections } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  vu3c: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
  jb72: { fullScreen: true, load: () => import("./session/DonePage.tsx") },
};

export const sections: SubjectSections = {};
