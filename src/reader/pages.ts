/*
 * Ties `v028x` to the reader page, loaded on demand.
 */
import type { SubjectPages } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  v028x: { fullScreen: true, load: () => import("./ReaderPage.tsx") },
};
