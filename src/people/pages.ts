/*
 * Registers the people page; its code loads when `load` is called.
 */
import type { SubjectPages } from "../journeys/pages.ts";

export const pages: SubjectPages = {
  people: { fullScreen: true, load: () => import("./picker/PickerPage.tsx") },
};
