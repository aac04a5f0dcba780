import type { SubjectEntrances, SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  newLesson: { fullScreen: true, load: () => import("./lessons/NewLessonPage.tsx") },
  lessonDates: { fullScreen: true, load: () => import("./lessons/LessonDatesPage.tsx") },
  joinClass: { fullScreen: true, load: () => import("./joining/JoinClassPage.tsx") },
} satisfies SubjectPages;

export const entrances = {
  teacher: { load: () => import("./TeacherPage.tsx") },
} satisfies SubjectEntrances;
