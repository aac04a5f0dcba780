import type { SubjectSections } from "../journeys/pages.ts";

export const sections: SubjectSections = {
  "87d3": { load: () => import("./SettingsSection.tsx") },
};
