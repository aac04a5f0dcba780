import type { SubjectEntrances, SubjectPages } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  lessonDates: { fullScreen: true, load: () => import("./LessonDatesPage.tsx") },
  joinClass: { fullScreen: true, load: () => import("./JoinClassPage.tsx") },
};

export const entrances: SubjectEntrances = {
  teacher: { load: () => import("./TeacherPage.tsx") },
};
