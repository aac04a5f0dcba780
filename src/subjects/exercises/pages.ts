import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages = {
  training: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
  trainingDone: { fullScreen: true, load: () => import("./session/DonePage.tsx") },
} satisfies SubjectPages;

export const sections = {
  review: { load: () => import("./start/TrainingSection.tsx") },
} satisfies SubjectSections;
