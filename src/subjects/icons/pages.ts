import type { SubjectPages } from "../../journeys/pages.ts";

export const pages: SubjectPages = {
  icons: { fullScreen: true, load: () => import("./IconsPage.tsx") },
};
