import type { SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  course: { fullScreen: true, load: () => import("./CoursePage.tsx") },
} satisfies SubjectPages;
