import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  training: { fullScreen: true, load: () => import("./session/TrainingPage.tsx") },
  trainingDone: { fullScreen: true, load: () => import("./session/DonePage.tsx") },
};

export const sections: SubjectSections = {
  review: { load: () => import("./start/TrainingSection.tsx") },
};
