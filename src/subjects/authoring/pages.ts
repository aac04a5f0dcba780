import type { SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  newArticle: { fullScreen: true, load: () => import("./create/NewArticlePage.tsx") },
  editArticle: { fullScreen: true, load: () => import("./edit/EditArticlePage.tsx") },
  shareArticle: { fullScreen: true, load: () => import("./share/ShareArticlePage.tsx") },
} satisfies SubjectPages;
