import type { SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  text: { fullScreen: true, load: () => import("./ReaderPage.tsx") },
} satisfies SubjectPages;
