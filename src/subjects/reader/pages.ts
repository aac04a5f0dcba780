import type { SubjectPages } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  text: { fullScreen: true, load: () => import("./ReaderPage.tsx") },
};
