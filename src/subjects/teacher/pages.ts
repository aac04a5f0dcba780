import type { SubjectEntrances, SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  newLesson: { fullScreen: true, load: () => import("./NewLessonPage.tsx") },
  lessonDates: { fullScreen: true, load: () => import("./LessonDatesPage.tsx") },
  joinClass: { fullScreen: true, load: () => import("./JoinClassPage.tsx") },
} satisfies SubjectPages;

export const entrances = {
  teacher: { load: () => import("./TeacherPage.tsx") },
} satisfies SubjectEntrances;
