import type { SubjectPages } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  course: { fullScreen: true, load: () => import("./CoursePage.tsx") },
};
