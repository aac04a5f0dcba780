import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  awards: { load: () => import("./awards/AwardsPage.tsx") },
  award: { load: () => import("./awards/AwardPage.tsx") },
};

export const sections: SubjectSections = {
  statistics: { load: () => import("./statistics/StatisticsSection.tsx") },
  awards: { load: () => import("./awards/AwardsSection.tsx") },
};
