import type { SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  icons: { fullScreen: true, load: () => import("./IconsPage.tsx") },
} satisfies SubjectPages;
