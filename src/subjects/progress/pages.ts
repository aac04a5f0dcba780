import type { SubjectPages, SubjectSections } from "../../journeys/pages.ts";

export const pages = {
  awards: { load: () => import("./awards/AwardsPage.tsx") },
  award: { load: () => import("./awards/AwardPage.tsx") },
} satisfies SubjectPages;

export const sections = {
  statistics: { load: () => import("./statistics/StatisticsSection.tsx") },
  awards: { load: () => import("./awards/AwardsSection.tsx") },
} satisfies SubjectSections;
