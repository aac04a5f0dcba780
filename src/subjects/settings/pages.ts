import type { SubjectSections } from "../../journeys/pages.ts";

export const sections = {
  settings: { load: () => import("./SettingsSection.tsx") },
} satisfies SubjectSections;
